#pragma once
#include "engine/Animator.h"

// Base of every animated view.  It sets triggers of its animator, and calls back when the triggered clip is done.
// Several callbacks for one trigger are called one at a time, and the clip plays once for each.
class AnimatedGameComponent : public Component {
public:
    using Callback = std::move_only_function<void()>;

    void TriggerAnimation(const std::string& trigger, Callback callback = nullptr);
    void QueueAnimationCallback(const std::string& trigger, Callback callback);
    void ResetTrigger(const std::string& trigger);
    void DropAnimationCallbacks(const std::string& trigger) { animationCallbacks.erase(trigger); }
    void ExecuteAnimationCallback(std::string key);  // a clip may call this to report early

    void Created() final;
    virtual void OnAwake() {}
    void Describe(Fields& fields) override;

protected:
    void CacheComponents();
    Ref<class Animator> Animator;

private:
    std::map<std::string, std::vector<Callback>> animationCallbacks;
};
