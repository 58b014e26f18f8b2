#include "AbstractPopupController.h"

#include "Costly.h"
#include "engine/Engine.h"
#include "engine/Widgets.h"

void AbstractPopupController::OnCloseButtonPressed() {
    if (std::exchange(isClosing, true)) return;
    Ref<AbstractPopupController> self = this;
    OnPopupCloseButtonPressed.Raise();
    if (self) OnPopupClosingBegins.Raise();
    if (!self) return;
    if (visibility == Visibility::Shown) TriggerAnimation("Exit", [this] { OnExitPlayed(); });
    if (visibility == Visibility::Hidden) OnExitPlayed();  // it has left already
}

void AbstractPopupController::Close(bool instant) {
    if (!instant) return OnCloseButtonPressed();
    if (std::exchange(isClosed, true)) return;
    Ref<AbstractPopupController> self = this;
    if (!std::exchange(isClosing, true)) OnPopupClosingBegins.Raise();
    if (self) OnPopupClosed.Raise();
    if (self) Object().Destroy();
}

void AbstractPopupController::Hide(Callback onHidden) {
    if (onHidden) afterHiding.push_back(std::move(onHidden));
    if (visibility == Visibility::Hidden) return FinishHiding();
    bool isLeaving = std::exchange(visibility, Visibility::Hiding) == Visibility::Hiding || isClosing;
    if (!isLeaving) TriggerAnimation("Exit", [this] { OnExitPlayed(); });
}

// One run of the clip serves hiding and closing alike, in whatever order they were asked for.
void AbstractPopupController::OnExitPlayed() {
    Ref<AbstractPopupController> self = this;
    if (visibility == Visibility::Hiding) FinishHiding();
    if (!self || !isClosing) return;
    isExitAnimationFinished = true;
    Close(true);
}

void AbstractPopupController::FinishHiding() {
    Ref<AbstractPopupController> self = this;
    visibility = Visibility::Hidden;
    for (Callback& callback : std::exchange(afterHiding, {})) callback();
    if (self) OnHiddenFinished.Raise();
}

// Somebody who plays quickly taps six times a second, and whoever thinks between his taps, every half second.  A late
// tap of the second may close a popup, but must not cost him anything: so a costly popup waits for a longer pause.
bool AbstractPopupController::TakesPresses() const {
    static constexpr float pause = 0.3f;
    if (takesEarlyPresses) return true;
    if (!isAtRest || secondsWithoutTouch < pause) return false;
    return secondsWithoutTouch >= pauseBeforeCosts || !Object().GetInChildren<Costly>();
}

static void SetInteractable(SceneObject& popup, bool takesPresses, bool takesCostlyPresses) {
    popup.isInteractable = takesPresses;
    for (auto& costly : popup.GetAll<Costly>(/*inactiveToo=*/true))
        costly->Object().isInteractable = takesCostlyPresses;
}

Routine AbstractPopupController::WaitUntilItTakesPresses(float secondsAtRest) {
    while (!TakesPresses()) {
        co_await NextFrame();
        const float seconds = Engine::Current().delta;
        secondsAtRest = isAtRest ? secondsAtRest + seconds : 0;
        secondsWithoutTouch = Engine::Current().input.touches.empty() ? secondsWithoutTouch + seconds : 0;
        SetInteractable(Object(), TakesPresses() || secondsAtRest >= longestWait, TakesPresses());
    }
}

void AbstractPopupController::WaitBeforeCosts() {
    secondsWithoutTouch = 0;
    if (!wait.IsEnded()) return;
    SetInteractable(Object(), true, TakesPresses());
    wait = StartRoutine(WaitUntilItTakesPresses(longestWait));
}

void AbstractPopupController::Show() {
    Object().SetActive(true);
    if (!Animator) return;
    afterHiding.clear();  // callbacks of an unfinished Hide must not deactivate it now
    if (std::exchange(visibility, Visibility::Shown) != Visibility::Shown && !isClosing) {
        DropAnimationCallbacks("Exit");
        Animator->ResetTrigger("Exit");
        Animator->Play("Entry");
    }
    SetAtRest(!Animator->Find("Entry") || !Animator->IsPlaying("Entry"));  // a missing clip "plays" too, for a moment
    if (std::exchange(hasAppeared, true) && isAtRest) WaitBeforeCosts();   // it was covered
    if (wait.IsEnded()) wait = StartRoutine(WaitUntilItTakesPresses());
    for (Event<std::string>* event : {&Animator->done, &Animator->left}) {
        event->Remove(this, &AbstractPopupController::OnClipEnded);
        event->Add(this, &AbstractPopupController::OnClipEnded);
    }
    Animator->Evaluate();
}

void AbstractPopupController::SetAtRest(bool value) {
    if (std::exchange(isAtRest, value) && value) return;  // its clip tells of the end of the motion, and of its own
    SetInteractable(Object(), TakesPresses(), TakesPresses());
}

// Covers entry clips that never call OnIntroAnimationFinished, or that another clip cuts short.
void AbstractPopupController::OnClipEnded(const std::string& clip) {
    if (clip == "Entry") SetAtRest(true);
}

void AbstractPopupController::InvokeOnIntroFinished() {
    SetAtRest(true);
    OnIntroFinished.Raise();
}

Task<> AbstractPopupController::WhenClosed() {
    if (!closed) {
        closed.emplace();
        OnPopupClosed.Add(this, [this] { closed->Finish(); });
    }
    return closed->task;
}

void AbstractPopupController::Escape() {
    const bool canPress = escapeButton && escapeButton->Object().IsActiveSelf() && !isClosing;
    if (canPress) escapeButton->click.Raise();
}

void AbstractPopupController::PlaySoundEffect(std::string name) {
    if (!name.empty()) Engine::Current().sounds.Play(name);
}

void AbstractPopupController::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("escapeButton", escapeButton);
    fields("popupOpenSoundEffect", popupOpenSoundEffect);
    fields("popupCloseSoundEffect", popupCloseSoundEffect);
    fields("takesEarlyPresses", takesEarlyPresses);
    fields("AllowAutoClose", AllowAutoClose);
    fields.Operation("OnCloseButtonPressed", &AbstractPopupController::OnCloseButtonPressed);
    fields.Operation("OnIntroAnimationStarted", &AbstractPopupController::OnIntroAnimationStarted);
    fields.Operation("OnIntroAnimationFinished", &AbstractPopupController::OnIntroAnimationFinished);
    fields.Operation("PlayPopupOpenSoundEffect", &AbstractPopupController::PlayPopupOpenSoundEffect);
    fields.Operation("PlayPopupCloseSoundEffect", &AbstractPopupController::PlayPopupCloseSoundEffect);
    fields.Operation("PlaySoundEffect", &AbstractPopupController::PlaySoundEffect);
}
