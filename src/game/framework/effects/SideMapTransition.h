#pragma once
#include "engine/Animator.h"

// The curtains that close and open again on the way to and from the side map.
class SideMapTransition : public Component {
public:
    Event<> OnAnimationEventFired;  // the curtains are closed
    Event<> AnimationComplete;      // they are open again

    void PlayTransition(std::function<void()> onCutPoint);  // called once, while they are closed

    void Created() override;
    void Describe(Fields& fields) override;

private:
    void OnCutPoint();
    void OnCurtainsEvent(const std::string& name);

    Ref<Animator> transitionAnimator;
    std::vector<Ref<SceneObject>> cabinObjects;  // shown only during a transition
    std::function<void()> cutPointCallBack;
};
