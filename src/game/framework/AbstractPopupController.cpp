/*
 * Runs the life of a popup: shown, hidden for a while, and closed for good. Hiding and closing
 * share the "Exit" animation, but only closing destroys the object. An ordinary close goes from
 * Close(false) to OnCloseButtonPressed, plays the animation, and ends in Close(true).
 */
#include "AbstractPopupController.h"

#include "engine/Engine.h"
#include "engine/Widgets.h"

void AbstractPopupController::OnCloseButtonPressed() {
    // A second press during the exit animation does nothing, so the events are raised once.
    if (std::exchange(isClosing, true)) return;
    isExitAnimationFinished = false;
    OnPopupCloseButtonPressed.Raise();
    OnPopupClosingBegins.Raise();
    TriggerAnimation("Exit", [this] {
        isExitAnimationFinished = true;
        Close(true);
    });
}

void AbstractPopupController::Close(bool instant) {
    if (!instant) return OnCloseButtonPressed();
    // Handlers of the events below may destroy the popup, so self is tested again before each
    // further step.
    Ref<AbstractPopupController> self = this;
    // After the exit animation isClosing is already true, and the beginning is not announced
    // twice; a direct Close(true) announces it here.
    if (!std::exchange(isClosing, true)) OnPopupClosingBegins.Raise();
    if (self) OnPopupClosed.Raise();
    if (self) Object().Destroy();
}

void AbstractPopupController::Hide(Callback onHidden) {
    isHidden = true;
    Animator->ResetTrigger("Exit");
    TriggerAnimation("Exit", [this, onHidden = std::move(onHidden)]() mutable {
        if (onHidden) onHidden();
        OnHiddenFinished.Raise();
    });
}

void AbstractPopupController::Show() {
    bool wasHidden = std::exchange(isHidden, false);
    if (wasHidden) {  // what waits for its end must not hide it now
        DropAnimationCallbacks("Exit");
        Animator->ResetTrigger("Exit");
    }
    Object().SetActive(true);
    if (!Animator) return;
    if (wasHidden) Animator->Play("Entry");
    Animator->Evaluate();
}

Task<> AbstractPopupController::WhenClosed() {
    // Those who wait share one task, and the handler is added only with the first call.
    if (!closed) {
        closed.emplace();
        OnPopupClosed.Add(this, [this] { closed->Finish(); });
    }
    return closed->task;
}

void AbstractPopupController::Escape() {
    // Without a button IsEscaping stays as it was; with one, only the first call gets through.
    if (!escapeButton || std::exchange(IsEscaping, true)) return;
    escapeButton->click.Raise();
}

void AbstractPopupController::PlaySoundEffect(std::string name) {
    if (!name.empty()) Engine::Current().sounds.Play(name);
}

void AbstractPopupController::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("escapeButton", escapeButton);
    fields("popupOpenSoundEffect", popupOpenSoundEffect);
    fields("popupCloseSoundEffect", popupCloseSoundEffect);
    fields("AllowAutoClose", AllowAutoClose);
    // Operations are registered by name, so renaming one here breaks data that refers to it.
    fields.Operation("OnCloseButtonPressed", &AbstractPopupController::OnCloseButtonPressed);
    fields.Operation("OnIntroAnimationStarted", &AbstractPopupController::OnIntroAnimationStarted);
    fields.Operation("OnIntroAnimationFinished", &AbstractPopupController::OnIntroAnimationFinished);
    fields.Operation("PlayPopupOpenSoundEffect", &AbstractPopupController::PlayPopupOpenSoundEffect);
    fields.Operation("PlayPopupCloseSoundEffect", &AbstractPopupController::PlayPopupCloseSoundEffect);
    fields.Operation("PlaySoundEffect", &AbstractPopupController::PlaySoundEffect);
}
