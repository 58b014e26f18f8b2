/*
 * Runs a curtain animation and swaps the scene behind it. PlayTransition stores the callback and
 * triggers the animator; OnCutPoint, offered as an operation, runs the callback, and the
 * "FinishOpen" event hides the cabin again.
 */
#include "SideMapTransition.h"

void SideMapTransition::Created() {
    for (auto& object : cabinObjects) object->SetActive(false);
    transitionAnimator->fired.Add(this, &SideMapTransition::OnCurtainsEvent);
}

void SideMapTransition::PlayTransition(std::function<void()> onCutPoint) {
    // Replaces a callback that has not run yet.
    cutPointCallBack = std::move(onCutPoint);
    for (auto& object : cabinObjects) object->SetActive(true);
    transitionAnimator->SetTrigger("Play");
}

void SideMapTransition::OnCutPoint() {
    OnAnimationEventFired.RaiseGuarded("a listener to the side map's curtains");
    // Emptied before the call, so it runs once and may itself start another transition without
    // losing the new callback.
    if (auto callback = std::exchange(cutPointCallBack, nullptr)) Guard("the change behind the curtains", callback);
}

void SideMapTransition::OnCurtainsEvent(const std::string& name) {
    if (name != "FinishOpen") return;
    for (auto& object : cabinObjects) object->SetActive(false);
    AnimationComplete.Raise();
}

void SideMapTransition::Describe(Fields& fields) {
    fields("transitionAnimator", transitionAnimator).Required();
    fields("cabinObjects", cabinObjects);
    fields.Operation("OnCutPoint", &SideMapTransition::OnCutPoint).Required();
}
