#pragma once
#include "BuyBoostPopup.h"
#include "engine/Widgets.h"
#include "game/framework/effects/AnimatedGameComponent.h"

// A card with a boost: how many the player has, whether it is chosen, and more to buy where there are none.
class BoostButton : public AnimatedGameComponent {
public:
    enum class ButtonState { Normal, Locked, Selected, Infinite, InfiniteSelected };
    ButtonState State() const { return state; }
    virtual void SetVisualState();
    void Describe(Fields& fields) override;

protected:
    virtual bool CanBeUsed() const { return quantity > 0; }
    void ShowQuantity(int held);
    void ShowUnlockLevel(int level) { unlockLevelText->LocaliseWithKey("Heading[LevelNumber]", {level}); }
    void AnimateSelection(bool isSelected);
    // The popup that was opened; none while the one before is still open.
    Ref<BuyBoostPopup> OfferMore(int quantity, int cost, const std::string& title, const std::string& description);

    std::string currencyID;
    Ref<Image> boostImage;
    Ref<Label> quantityText;
    std::string audioEventSelected = "gameplay/boost_boostButton_select",
                audioEventDeselected = "gameplay/boost_boostButton_deselect", audioEventLocked = "gameplay/noMove";

    ButtonState state{};
    int quantity = 0;
    bool hasOpenedBuyPopup = false;

private:
    void OnPurchasePopupClosed() { hasOpenedBuyPopup = false; }
    Ref<SceneObject> unlockedPanel, lockedPanel, counterBadge, addMorePanel, selectedTick;
    Ref<Image> card;
    Ref<Label> unlockLevelText;
};
