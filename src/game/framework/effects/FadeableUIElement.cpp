/*
 * Fades an object's alpha to a target, by a routine while it is active and at once otherwise. Both
 * ways finish in End, as does being disabled halfway.
 */
#include "FadeableUIElement.h"

#include "game/framework/utilities/CoroutineUtils.h"

void FadeableUIElement::Fade(bool fadeIn) {
    Object().isInteractable = Object().takesTouches = fadeIn;
    FadeTo(fadeIn ? 1 : 0, DelayedFade);
}

void FadeableUIElement::Fade(SceneObject& object, bool fadeIn) {
    Ref<FadeableUIElement> fader = object.Get<FadeableUIElement>();
    (fader ? *fader : object.Add<FadeableUIElement>()).Fade(fadeIn);
}

void FadeableUIElement::FadeTo(float alpha, float delay) {
    running.Stop();
    target = alpha;
    if (IsActive())
        running = StartRoutine(Run(delay));
    else
        End();
}

Routine FadeableUIElement::Run(float delay) {
    if (delay > 0) co_await Seconds(delay);
    // Read after the delay, so a fade that replaces another at alpha 0.4 starts from 0.4. It still
    // takes the full duration.
    float start = Object().alpha;
    co_await CoroutineUtils::NormalisedTimeFunction(
        FadeDuration, [=, this](float part) { Object().alpha = std::lerp(start, *target, part); });
    End();
}

void FadeableUIElement::End() {
    if (!target) return;
    // Emptying the target makes a further End do nothing, so OnFadeEnded runs once for a completed
    // fade.
    Object().alpha = *std::exchange(target, std::nullopt);
    OnFadeEnded(Object().alpha > 0);
}

void FadeableUIElement::Describe(Fields& fields) {
    fields("DelayedFade", DelayedFade);
    fields("FadeDuration", FadeDuration);
}
