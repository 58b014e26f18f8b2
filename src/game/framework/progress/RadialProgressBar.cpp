/*
 * Moves a ring's fill to a given progress and carries the particles along its edge. Callers speak
 * of progress from 0 to 1, which RawFill maps onto the image's fill between fillLimits. MoveTo
 * starts FillTo as a routine, and the count of fills under way lets Disabled settle those that
 * were cut short.
 */
#include "RadialProgressBar.h"

#include "game/framework/utilities/CoroutineUtils.h"

float RadialProgressBar::FillAmount() const {
    // Equal limits would make the division below one by zero.
    if (fillLimits.x == fillLimits.y) return 0;
    // With limits of 0.1 and 0.9, a raw fill of 0.5 is (0.5 - 0.1) / 0.8, a progress of 0.5.
    return std::clamp((fillImage->fill - fillLimits.x) / (fillLimits.y - fillLimits.x), 0.0f, 1.0f);
}

float RadialProgressBar::RawFill(float progress) const {
    return std::lerp(fillLimits.x, fillLimits.y, std::clamp(progress, 0.0f, 1.0f));
}

void RadialProgressBar::MoveTo(float progress, float inDuration) {
    // A hidden ring starts no routine, so the answer comes from within this call.
    if (!IsActive()) return OnFillComplete.Raise();
    progress = std::clamp(progress, 0.0f, 1.0f);
    target = RawFill(progress);
    bool jumps = inDuration == 0 || fillSpeed <= 0;
    // Distance over speed: at 0.33, going from 0.25 to 0.58 takes one second.
    StartRoutine(FillTo(target, jumps ? 0 : std::abs(fillImage->fill - target) / fillSpeed));
}

Routine RadialProgressBar::FillTo(float raw, float duration) {
    ++fills;
    // A target of 0 empties the ring at once instead of running backwards, and then from equals
    // raw, so no particles are switched on.
    float from = raw == 0 ? 0 : fillImage->fill;
    ShowRaw(from);
    if (from != raw) ToggleParticleEmission(true, true);
    co_await Seconds(fillParticlesPreBurn);
    if (from != raw)
        co_await CoroutineUtils::NormalisedTimeFunction(duration,
                                                        [=, this](float time) { ShowRaw(std::lerp(from, raw, time)); });
    ShowRaw(raw);
    co_await Seconds(fillParticlesAfterBurn);
    ToggleParticleEmission(false, true);
    // Counted down before the event, so that a listener asking Animating no longer finds this
    // fill.
    --fills;
    OnFillComplete.Raise();
}

void RadialProgressBar::ShowRaw(float raw) {
    fillImage->fill = raw;
    if (fillParticlesRoot) fillParticlesRoot->PlaceAt(raw);
}

void RadialProgressBar::ToggleParticleEmission(bool isEnabled, bool keepCurrentParticles) {
    if (fillParticlesRoot) fillParticlesRoot->ToggleParticleEmission(isEnabled, keepCurrentParticles);
}

void RadialProgressBar::Disabled() {
    if (fills == 0) return;
    ShowRaw(target);
    ToggleParticleEmission(false, false);
    // The count is zeroed before listeners hear of it. Two fills cut short give two events.
    for (int left = std::exchange(fills, 0); left > 0; --left) OnFillComplete.Raise();
}

void RadialProgressBar::Describe(Fields& fields) {
    fields("fillImage", fillImage).Required();
    fields("fillLimits", fillLimits);
    fields("fillSpeed", fillSpeed);
    fields("fillParticlesRoot", fillParticlesRoot);
    fields("fillParticlesPreBurn", fillParticlesPreBurn);
    fields("fillParticlesAfterBurn", fillParticlesAfterBurn);
}
