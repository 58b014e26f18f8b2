/*
 * Runs the curtains through closing, holding and opening as a chain of timed routines, raising an
 * event at each stage. With the default times, closing counts as finished after 1.5 seconds,
 * opening begins at 2.5 and ends at 3.7.
 */
#include "CurtainsController.h"

#include "engine/Engine.h"

static constexpr float curtainsClosingAnimationTime = 1.5f;

void CurtainsController::CloseCurtains(const std::string& audioEvent) {
    StopAllRoutines();  // of an earlier call, which would open them too soon
    curtainsSkeleton->Object().SetActive(true);
    curtainsSkeleton->Play("Curtains_Close");
    Engine::Current().sounds.Play(audioEvent.empty() ? curtainsClosedAudioEventName : audioEvent);
    StartRoutine(HoldAndOpen());
}

Routine CurtainsController::HoldAndOpen() {
    co_await Seconds(curtainsClosingAnimationTime);
    // Guarded so that a handler that throws while the scene changes does not leave the curtains
    // closed.
    Guard("behind closed curtains", [this] { OnCurtainsFinishedClosing.Raise(); });
    // The maximum counts from the start of closing, so only the remainder is waited for: 2.5 - 1.5
    // = 1 second.
    co_await Seconds(curtainsClosedMaxTime - curtainsClosingAnimationTime);
    OnCurtainsBeginOpening.Raise();
    OpenCurtain();
}

void CurtainsController::OpenCurtain() {
    curtainsSkeleton->Play("Curtains_Open");
    Engine::Current().sounds.Play("ui/swipe");
    StartRoutine(FinishOpening());
}

Routine CurtainsController::FinishOpening() {
    co_await Seconds(curtainsOpeningMaxTime);
    // Hidden before the event, so listeners already find IsMoving false.
    Hide();
    OnCurtainsFinishedOpening.Raise();
}

void CurtainsController::Hide() {
    if (curtainsSkeleton) curtainsSkeleton->Object().SetActive(false);
}

void CurtainsController::Describe(Fields& fields) {
    fields("curtainsSkeleton", curtainsSkeleton).Required();
    fields("curtainsClosedMaxTime", curtainsClosedMaxTime);
    fields("curtainsOpeningMaxTime", curtainsOpeningMaxTime);
    fields("curtainsClosedAudioEventName", curtainsClosedAudioEventName);
}
