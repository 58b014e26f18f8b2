/*
 * Starts a clip on the skeleton, remembers it as the active one, and turns the skeleton's cycle
 * ends into events for the owner. A looped clip stays active until another is played; one that
 * does not loop is forgotten at its end.
 */
#include "ZorbelAnimationController.h"

static constexpr float usualBlendTime = 0.2f;

float ZorbelAnimationController::Track::Duration() const {
    const Clip* clip = skeleton.Find(animName);
    return clip ? clip->length : 0;
}

void ZorbelAnimationController::Created() {
    if (!skeleton) skeleton = Object().Get<Animator>();
    if (!skeleton) return;
    skeleton->cycleEnded.Add(this, &ZorbelAnimationController::OnCycleEnded);
    skeleton->fired.Add(this, [this](const std::string& event) { OnSkeletonEventFired.Raise(event); });
}

void ZorbelAnimationController::PlayAnimation(const ZorbelAnimationInfo& animation) {
    // Without a skeleton nothing may count as playing, as its end would never come.
    active.reset();
    if (!skeleton) return;
    active = animation;
    skeleton->CrossFade(animation.animName, animation.blend ? animation.blendTime : usualBlendTime, animation.loop);
}

std::optional<ZorbelAnimationController::Track> ZorbelAnimationController::ActiveTrackInfo() const {
    if (!active || !skeleton) return {};
    return Track{*skeleton, active->animName, active->loop};
}

// The skeleton has other layers, too: he breathes whatever he does.
void ZorbelAnimationController::OnCycleEnded(const std::string& clip) {
    if (clip != CurrentAnimationPlaying()) return;
    if (active->loop) return OnAnimationLoopComplete.Raise();
    // Cleared before the event is raised: a listener may start the next animation at once, and
    // that must not be wiped out.
    active.reset();
    OnAnimationComplete.Raise();
}
