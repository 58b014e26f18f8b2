/*
 * Shows progress as the fill of one image and moves an indicator by the same share, so both change
 * together in SetProgress. Highlights and indicator fades run over time in Change, which writes
 * straight into an alpha or a scale. They are routines of this component, and Stop therefore ends
 * both kinds.
 */
#include "LinearProgressMeter.h"

#include "game/framework/utilities/CoroutineUtils.h"

static constexpr float highlightFadeTime = 0.25f, highlightInstantFadeTime = 0.01f, highlightScale = 1.25f;

void LinearProgressMeter::Created() {
    fullImage->fills = Fill::Right;
    SetProgress(0);
}

void LinearProgressMeter::SetPosition(Vec2 position) {
    Object().x = position.x;
    Object().y = position.y;
}

void LinearProgressMeter::SetProgress(float progress) {
    fullImage->fill = std::clamp(progress, 0.0f, 1.0f);
    SceneObject& indicator = progressIndicatorImage->Object();
    Rect rect = indicator.LocalRect();
    // With a rect that begins at -100 and is 200 wide, a progress of 0.25 puts the indicator at
    // -50.
    indicator.x = rect.x + rect.width * fullImage->fill;
    indicator.y = 0;
}

void LinearProgressMeter::SetHighlighted(bool isHighlighted, bool isInstant) {
    float duration = isInstant ? highlightInstantFadeTime : highlightFadeTime;
    // The flag serves as 0 or 1: highlighting takes the alpha from 0 to 1, the reverse from 1 to
    // 0. The scale starts from its present value instead.
    StartRoutine(Change(&backgroundImage->Object().alpha, !isHighlighted, isHighlighted, duration));
    StartRoutine(Change(&Object().scale, Object().scale, isHighlighted ? highlightScale : 1, duration));
}

void LinearProgressMeter::FadeInProgressIndicator(float duration, Callback onComplete) {
    ShowProgressIndicator();
    StartRoutine(Change(&progressIndicatorImage->Object().alpha, 0, 1, duration, std::move(onComplete)));
}

void LinearProgressMeter::FadeOutProgressIndicator(float duration, Callback onComplete) {
    ShowProgressIndicator();
    StartRoutine(Change(&progressIndicatorImage->Object().alpha, 1, 0, duration, [this, onComplete] {
        // Hidden before the caller is told, so that a callback which shows the indicator again is
        // not undone.
        HideProgressIndicator();
        if (onComplete) onComplete();
    }));
}

void LinearProgressMeter::Stop() {
    StopAllRoutines();
    HideProgressIndicator();
}

// The pointer must stay valid until the routine ends, since each step writes through it.
Routine LinearProgressMeter::Change(float* value, float from, float to, float duration, Callback onComplete) {
    co_await CoroutineUtils::NormalisedTimeFunction(duration, [=](float time) { *value = std::lerp(from, to, time); });
    *value = to;
    if (onComplete) onComplete();
}

void LinearProgressMeter::Describe(Fields& fields) {
    fields("backgroundImage", backgroundImage).Required();
    fields("fullImage", fullImage).Required();
    fields("progressIndicatorImage", progressIndicatorImage).Required();
}
