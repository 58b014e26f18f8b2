#pragma once
#include "BoostButton.h"
#include "game/framework/text/LocalizationManager.h"

struct PreGameBoostEntityData;

// A boost to take into the next level.  The choice stands in the level's configuration.  While the player has the
// boost without limit it is chosen by itself, and shows for how long.
class PreGameBoostButton : public BoostButton {
public:
    static bool AreUnlocked();  // for the level that is chosen

    void OnPressed();
    void SetVisualState() override;

    void Started() override;
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    ButtonState StateByItself();
    void OnItemChanged(const std::string& item);
    void UpdateQuantityShown();
    Duration InfiniteTimeRemaining() const;
    void UpdateInfiniteBoostTimer(TimeFormatType format);
    void Select();
    void Deselect();
    void Buy();
    void OnBought();
    void ExplainInfiniteBoost();

    std::string unlimitedResourceID;  // the item whose quantity is the time at which that ends
    std::string unlimitedResourceTooltipKey;
    Ref<SceneObject> infinitySymbol, infinityLabel, infiniteBoostTooltip;
    Ref<Label> infinityLabelText, infiniteBoostTooltipText;

    const PreGameBoostEntityData* boostData = nullptr;
    float sinceTimerUpdate = 0;
};
