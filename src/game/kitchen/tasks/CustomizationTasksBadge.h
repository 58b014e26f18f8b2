#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"

// The home screen's button of the task list, with the number of tasks that the player can buy.
class CustomizationTasksBadge : public Component, public ITasksBadge {
public:
    void Started() override;
    void SetBadgeValue(int value, bool animate) override;
    void Describe(Fields& fields) override;

private:
    void OnOpenTaskButtonPressed();
    Routine ShowLater(int value);
    void ShowValue(int value, bool isNew);

    Ref<KitchenCustomizationController> kitchen;
    Ref<SceneObject> counter, glow;
    Ref<SceneObject> sparkles;  // over tasks that have just come within reach
    Ref<Label> number;
    Ref<Animator> animator;
    Routine waiting;
    int lastValueSeen = -1;
};
