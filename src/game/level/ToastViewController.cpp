/*
 * Passes on the toast's moments as events and destroys its object at the end; a skip takes effect
 * only once.
 */
#include "ToastViewController.h"

void ToastViewController::SetSkipToast() {
    if (!std::exchange(isSkipped, true)) TriggerAnimation("SkipToast");
}

void ToastViewController::OnAnimationComplete() {
    // Listeners are told before the object is destroyed.
    onCeremonyFinishedDelegate.Raise();
    Object().Destroy();
}

void ToastViewController::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields.Operation("OnToastPresented", &ToastViewController::OnToastPresented);
    fields.Operation("OnAnimationComplete", &ToastViewController::OnAnimationComplete);
}
