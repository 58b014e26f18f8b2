#pragma once
#include "ZorbelAnimationInfo.h"
#include "engine/Animator.h"

// Plays Zorbel's animations, one at a time, and tells when they end.  What comes next is its owner's choice.
class ZorbelAnimationController : public Component {
public:
    // What it plays, until that has ended.
    struct Track {
        Animator& skeleton;
        std::string animName;
        bool loop;
        float Duration() const;
        float Time() const { return skeleton.Time(); }
        void SetTime(float seconds) const { skeleton.SetTime(seconds); }
    };

    Event<> OnAnimationComplete;      // of one that does not loop
    Event<> OnAnimationLoopComplete;  // a round of one that does
    Event<std::string> OnSkeletonEventFired;

    void PlayAnimation(const ZorbelAnimationInfo& animation);
    void PlayAnimation(std::string animName, bool loop, bool blend, float blendTime) {
        PlayAnimation({std::move(animName), loop, blend, blendTime});
    }

    bool IsPlayingAnimation() const { return active.has_value(); }
    bool IsPlayingLoopedAnimation() const { return active && active->loop; }
    std::string CurrentAnimationPlaying() const { return active ? active->animName : ""; }
    std::optional<Track> ActiveTrackInfo() const;

    void Created() override;
    void Describe(Fields& fields) override { fields("skeleton", skeleton); }

private:
    void OnCycleEnded(const std::string& clip);
    Ref<Animator> skeleton;  // without a name, that of its own object
    std::optional<ZorbelAnimationInfo> active;
};
