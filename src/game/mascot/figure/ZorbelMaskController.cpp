/*
 * Runs the leader's current animation on a second figure as well, from the same moment, and shows
 * or hides that figure by its alpha at the times listed for this animation. An animation without a
 * list switches the figure off.
 */
#include "ZorbelMaskController.h"

#include "engine/Widgets.h"

void ZorbelMaskController::Started() {
    for (auto& picture : mask->Object().GetAll<Image>(true))
        if (std::ranges::find(slotsToKeep, picture->Object().name) == slotsToKeep.end()) picture->SetEnabled(false);
    // UpdateMaskingAnimation may have come first, and its choice then stands.
    if (!followed) mask->Object().SetActive(false);
}

void ZorbelMaskController::UpdateMaskingAnimation(Ref<ZorbelAnimationController> controller) {
    followed = controller;
    std::string animation = followed ? followed->CurrentAnimationPlaying() : "";
    auto group = std::ranges::find(maskControls, animation, &MaskControlGroup::animationName);
    mask->Object().SetActive(group != maskControls.end());
    if (group == maskControls.end()) return;
    mask->Object().alpha = 0;
    StartRoutine(Mask(group->controlSteps));
}

// The steps are taken by value, as the routine outlives the call and its conditions refer to them.
Routine ZorbelMaskController::Mask(std::vector<MaskControlStep> steps) {
    co_await Seconds(1 / 60.0);
    auto leader = followed ? followed->ActiveTrackInfo() : std::nullopt;
    if (!leader) co_return;
    mask->PlayAnimation(leader->animName, false, false, 0);
    if (auto track = mask->ActiveTrackInfo()) track->SetTime(leader->Time());
    for (const MaskControlStep& step : steps) {
        // A mask that plays nothing ends the wait, or the routine would hang. Steps have to be
        // sorted by time: with 0.5 on and 1.2 off, the limbs show from 0.5 to 1.2 seconds.
        co_await Until([this, &step] {
            auto track = mask->ActiveTrackInfo();
            return !track || track->Time() >= step.activationTime;
        });
        mask->Object().alpha = step.state ? 1 : 0;
    }
}

void ZorbelMaskController::MaskControlStep::Describe(Fields& fields) {
    fields("activationTime", activationTime);
    fields("state", state);
}

void ZorbelMaskController::MaskControlGroup::Describe(Fields& fields) {
    fields("animationName", animationName);
    fields("controlSteps", controlSteps);
}

void ZorbelMaskController::Describe(Fields& fields) {
    fields("mask", mask).Required();
    fields("slotsToKeep", slotsToKeep);
    fields("maskControls", maskControls);
}
