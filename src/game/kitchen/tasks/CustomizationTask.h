/*
 * Declares a row that keeps its own copy of a task and reports a press instead of buying anything.
 * The event carries the row itself, so the listener can read the price from TaskData and call
 * ShowAsUnlocked if the purchase goes through.
 */
#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "game/kitchen/sets/KitchenPicture.h"
#include "game/records/CustomizationTaskModel.h"

// A row of the task list: what the task brings, and its price.
class CustomizationTask : public Component {
public:
    Event<Ref<CustomizationTask>> unlockPressed;

    void Initialize(const CustomizationTaskModel& taskModel, const std::string& optionID, bool asNew);
    void ShowAsUnlocked();
    // Refers into the row; copy it if it has to outlive the row.
    const CustomizationTaskModel& TaskData() const { return taskData; }

    void PlayButtonAttractAnimation() { buttonAnimator->Play("ButtonAttract"); }
    void StopButtonAttractAnimation() { buttonAnimator->Play("Normal"); }
    void Describe(Fields& fields) override;

private:
    void UnlockItem() { unlockPressed.Raise(this); }

    CustomizationTaskModel taskData;
    Ref<KitchenPicture> thumbnail;
    Ref<Label> itemName, cashPriceLabel;
    Ref<SceneObject> unlockButton, unlockedButton, newLabel;
    Ref<Animator> buttonAnimator;
};
