/*
 * Shows how many tasks can be bought, and holds a new number back while cash is still on its way
 * to the counter. SetBadgeValue reads the controller's WaitForAnimation flag to decide whether the
 * number appears at once, after a pause or not yet.
 */
#include "CustomizationTasksBadge.h"

#include "engine/Engine.h"
#include "game/kitchen/IKitchenMode.h"
#include "game/menu/HomeServices.h"

static constexpr float delayAfterCash = 1;  // it has just landed in its counter

void CustomizationTasksBadge::Started() {
    kitchen = KitchenCustomizationController::Find();
    if (!kitchen) return Object().SetActive(false);
    // Registered before the update, so that the controller can reach this badge.
    kitchen->inScene.CustomizationTasksBadge = this;
    kitchen->UpdateTasksBadge(false);
}

void CustomizationTasksBadge::SetBadgeValue(int value, bool animate) {
    // Drops a number that is still waiting, so that an older one cannot replace this one.
    waiting.Stop();
    sparkles->SetActive(false);
    animator->SetBool("NewTaskAvailable", false);
    if (!kitchen->inScene.WaitForAnimation)
        ShowValue(value, false);
    else if (animate)
        waiting = StartRoutine(ShowLater(value));
    else
        for (auto& part : {counter, glow}) part->SetActive(false);
}

Routine CustomizationTasksBadge::ShowLater(int value) {
    co_await Seconds(delayAfterCash);
    // Cleared here so that later numbers appear at once.
    kitchen->inScene.WaitForAnimation = false;
    ShowValue(value, true);
}

void CustomizationTasksBadge::ShowValue(int value, bool isNew) {
    for (auto& part : {counter, glow}) part->SetActive(value > 0);
    sparkles->SetActive(isNew && value > 0);
    number->text = std::to_string(value);
    const bool isFirstHourOver = HomeServices::Current().RefreshFTUEState() == FTUEState::eFTUEFinished;
    animator->SetBool("NewTaskAvailable", value > 0 && isFirstHourOver);
    // Plays only when tasks appear after none: 0 to 2 sounds, 2 to 3 does not. The initial -1 lets
    // a first positive number sound too.
    if (value > 0 && lastValueSeen < 1) Engine::Current().sounds.Play("ui/taskButton_newTask");
    lastValueSeen = value;
}

void CustomizationTasksBadge::OnOpenTaskButtonPressed() {
    if (kitchen->mode) kitchen->mode->OnOpenTaskButtonPressed();  // not while a present waits to be shown
}

void CustomizationTasksBadge::Describe(Fields& fields) {
    fields("counter", counter).Required();
    fields("tasksGlow", glow).Required();
    fields("tasksSparkles", sparkles).Required();
    fields("number", number).Required();
    fields("animator", animator).Required();
    fields.Operation("OnOpenTaskButtonPressed", &CustomizationTasksBadge::OnOpenTaskButtonPressed).Required();
}
