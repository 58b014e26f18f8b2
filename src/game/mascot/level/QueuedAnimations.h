#pragma once
#include "game/mascot/figure/ZorbelAnimationController.h"

#include <queue>

// Plays what is queued, one after the other, and then the usual animation for ever.
class QueuedAnimations : public Component {
public:
    void PlayAnimation(const ZorbelAnimationInfo& animation) { zorbel->PlayAnimation(animation); }
    void QueueAnimation(const ZorbelAnimationInfo& animation) { queue.push(animation); }
    void PlayDefaultAnimation() { PlayAnimation({defaultAnimation, true, false, 0}); }

    void Created() override;
    void Describe(Fields& fields) override;

protected:
    Ref<ZorbelAnimationController> zorbel;
    std::string defaultAnimation;

private:
    void OnAnimationComplete();
    std::queue<ZorbelAnimationInfo> queue;
};
