#pragma once
#include "engine/Widgets.h"
#include "game/framework/AnimatedGameComponent.h"

struct PreGameBoostEntityData;

// A boost to take into the next level.  The choice stands in the level's configuration.
class PreGameBoostButton : public AnimatedGameComponent {
public:
    enum class ButtonState { Normal, Locked, Selected };
    void OnPressed();
    void Started() override;
    void Describe(Fields& fields) override;

private:
    void OnItemChanged(const std::string& item);
    void SetSelected(bool isSelected);
    void BuyMore();
    void SetVisualState();

    std::string currencyID;
    Ref<SceneObject> unlockedPanel, lockedPanel, counterBadge, addMorePanel, selectedTick;
    Ref<Label> quantityText;
    Ref<Image> boostImage, card;

    const PreGameBoostEntityData* boost = nullptr;
    ButtonState state{};
    int quantity = 0;
    bool hasOpenedBuyPopup = false;
};
