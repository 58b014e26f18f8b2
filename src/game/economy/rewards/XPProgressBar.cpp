/*
 * Draws the claimed experience as a partly filled bar and animates the step towards the unclaimed
 * total. An award is worked out in full when it starts; a routine then moves the fill, and Finish
 * sets the end state and calls the completion, whether the routine got there or was cut short. The
 * bar only reads the XPManager, so claiming the experience is left to others.
 */
#include "XPProgressBar.h"

#include "XPManager.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/utilities/CoroutineUtils.h"
#include "game/hub/MetaGameHandler.h"

static Ref<XPManager> ExperienceOfPlayer() {
    return Project().RewardServices ? RewardServices::Current().experience : nullptr;
}

// How far `experience` lies in the level in which `shown` lies, from 0 to 1.
static float PartOfPlayerLevel(const XPManager& manager, int shown, int experience) {
    const int last = manager.GetExperienceRequiredForLastLevel(shown);
    // Both thresholds are capped at the largest int and can be equal there, hence a span of at
    // least 1. With the default curve, 150 measured in the level of 120 gives (150 - 110) / 70 =
    // 0.57, and 200 is clamped to 1.
    const int span = std::max(manager.GetExperienceRequiredForNextLevel(shown) - last, 1);
    return std::clamp(float(experience - last) / float(span), 0.0f, 1.0f);
}

void XPProgressBar::UpdateExpBar() {
    Ref<XPManager> manager = ExperienceOfPlayer();
    // While an award is under way, the animation owns the fill and the label.
    if (!manager || award) return;
    const int shown = manager->GetXP(false);
    userLevelLabel->text = std::to_string(manager->GetLevelFromExperience(shown));
    ShowFill(PartOfPlayerLevel(*manager, shown, shown));
}

void XPProgressBar::OnStartAwardingExperience(Completion onComplete, bool audio) {
    // The old routine is stopped before Finish empties the `award` it reads, and the old caller
    // gets its answer before the new award begins.
    running.Stop();
    Finish();
    Ref<XPManager> manager = ExperienceOfPlayer();
    if (!manager) return onComplete(false);
    const int shown = manager->GetXP(false), target = manager->GetXP(true);
    const bool didLevelUp = target >= manager->GetExperienceRequiredForNextLevel(shown);
    // Adding the bool raises the level by one at most, even if the total has passed several
    // thresholds.
    award = {PartOfPlayerLevel(*manager, shown, shown), PartOfPlayerLevel(*manager, shown, target),
             manager->GetLevelFromExperience(shown) + didLevelUp, didLevelUp, std::move(onComplete)};
    if (!IsActive()) return Finish();
    if (audio && !levelUpBarAudioEventName.empty()) Engine::Current().sounds.Play(levelUpBarAudioEventName);
    running = StartRoutine(ProgressBarUpdate());
}

Routine XPProgressBar::ProgressBarUpdate() {
    co_await Seconds(startDelay);
    EmitTrail(true);
    co_await CoroutineUtils::NormalisedTimeFunction(
        timeToFillBar, [this](float time) { ShowFill(std::lerp(award->from, award->to, time)); });
    EmitTrail(false);
    if (award->didLevelUp) {
        if (animator) animator->Play(levelUpAnimID);
        userLevelLabel->text = std::to_string(award->level);
        co_await Seconds(pauseTimeOnLevelUp);
    }
    co_await Seconds(endDelay);
    running = {};  // the completion may start the next award
    Finish();
}

void XPProgressBar::Finish() {
    if (!award) return;
    // `award` is emptied first, because the completion may start another award, which calls Finish
    // again. The completion comes last so that this call doesn't draw over the new award.
    const Award finished = *std::exchange(award, {});
    EmitTrail(false);
    ShowFill(finished.to);
    userLevelLabel->text = std::to_string(finished.level);
    if (finished.onComplete) finished.onComplete(finished.didLevelUp);
}

void XPProgressBar::ShowFill(float part) {
    fillImage->fill = std::lerp(fillLimits.x, fillLimits.y, part);
    if (fillParticlesRoot) fillParticlesRoot->PlaceAt(fillImage->fill);
}

void XPProgressBar::EmitTrail(bool isEnabled) {
    if (fillParticlesRoot) fillParticlesRoot->ToggleParticleEmission(isEnabled, true);
}

void XPProgressBar::Describe(Fields& fields) {
    // Label and image are required, so they are used without a check, unlike the optional animator
    // and trail.
    fields("userLevelLabel", userLevelLabel).Required();
    fields("fillImage", fillImage).Required();
    fields("fillLimits", fillLimits);
    fields("animator", animator);
    fields("levelUpAnimID", levelUpAnimID);
    fields("levelUpBarAudioEventName", levelUpBarAudioEventName);
    fields("xpVfxTarget", xpVfxTarget);
    fields("fillParticlesRoot", fillParticlesRoot);
    fields("timeToFillBar", timeToFillBar);
    fields("pauseTimeOnLevelUp", pauseTimeOnLevelUp);
    fields("startDelay", startDelay);
    fields("endDelay", endDelay);
}
