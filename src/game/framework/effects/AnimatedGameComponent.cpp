/*
 * Ties callbacks to animator triggers by name. TriggerAnimation queues a callback and sets the
 * trigger; the animator's `done` event then brings the name to ExecuteAnimationCallback, which
 * runs the oldest callback waiting under it.
 */
#include "AnimatedGameComponent.h"

void AnimatedGameComponent::Created() {
    CacheComponents();
    OnAwake();
}

void AnimatedGameComponent::CacheComponents() {
    // Also prevents a second subscription to `done`, which would use up two callbacks for one
    // clip.
    if (Animator) return;
    Animator = Object().Get<::Animator>();
    if (!Animator) Animator = &Object().Add<::Animator>();
    Animator->done.Add(this, &AnimatedGameComponent::ExecuteAnimationCallback);
}

void AnimatedGameComponent::TriggerAnimation(const std::string& trigger, Callback callback) {
    // A trigger may be set before Created has run.
    CacheComponents();
    if (callback) QueueAnimationCallback(trigger, std::move(callback));
    Animator->SetTrigger(trigger);
}

void AnimatedGameComponent::ResetTrigger(const std::string& trigger) {
    if (Animator) Animator->ResetTrigger(trigger);
}

void AnimatedGameComponent::QueueAnimationCallback(const std::string& trigger, Callback callback) {
    animationCallbacks[trigger].push_back(std::move(callback));
}

void AnimatedGameComponent::ExecuteAnimationCallback(std::string key) {
    auto found = animationCallbacks.find(key);
    if (found == animationCallbacks.end()) return;
    Callback callback = std::move(found->second.front());
    found->second.erase(found->second.begin());
    // An entry never stays behind empty, because front() above needs an element. Removal comes
    // before the call, so the callback may queue or drop callbacks for the same trigger.
    if (found->second.empty()) animationCallbacks.erase(found);
    callback();
}

void AnimatedGameComponent::Describe(Fields& fields) {
    fields.Operation("ExecuteAnimationCallback", &AnimatedGameComponent::ExecuteAnimationCallback);
}
