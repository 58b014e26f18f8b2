#pragma once
#include "BuyBoostPopup.h"
#include "engine/Widgets.h"
#include "game/framework/AnimatedGameComponent.h"

// A card with a boost: how many the player has, whether it is chosen, and more to buy where there are none.
class BoostButton : public AnimatedGameComponent {
public:
    enum class ButtonState { Normal, Locked, Selected };
    ButtonState State() const { return state; }
    void Describe(Fields& fields) override;

protected:
    virtual void Select() = 0;
    virtual bool IsUnlimited() const { return false; }
    void ListenToInventory();
    void SetVisualState();
    void BuyMore(int quantity, int cost, const std::string& title, const std::string& description);

    std::string currencyID;
    Ref<Image> boostImage;
    Ref<Label> quantityText;
    ButtonState state{};
    int quantity = 0;

private:
    void OnItemChanged(const std::string& item);
    Ref<SceneObject> unlockedPanel, lockedPanel, counterBadge, addMorePanel, selectedTick;
    Ref<Image> card;
    Ref<BuyBoostPopup> buyPopup;  // while it is open
};
