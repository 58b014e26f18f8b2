/*
 * Provides coroutines that wait or report progress frame by frame. They check their condition or
 * time, do their step and then yield until the next frame. SmoothStepOver only reshapes the
 * progress that NormalisedTimeFunction delivers.
 */
#include "CoroutineUtils.h"

#include "base/Easing.h"
#include "engine/Engine.h"

Routine CoroutineUtils::WaitFor(float seconds, std::function<void()> action) {
    if (seconds > 0) co_await Seconds(seconds);
    if (action) action();
}

Routine CoroutineUtils::WaitForSecondsOrCondition(float seconds, std::function<bool()> condition) {
    const double end = MainLoop::Current().time + seconds;
    while (!condition() && MainLoop::Current().time < end) co_await NextFrame();
}

Routine CoroutineUtils::NormalisedTimeFunction(float duration, std::function<void(float)> onUpdate) {
    for (float time = 0; time < duration;) {
        // The cap makes the last progress exactly 1: with a duration of 1, 0.9 plus a delta of 0.3
        // gives 1.
        time = std::min(time + Engine::Current().delta, duration);
        onUpdate(time / duration);
        co_await NextFrame();
    }
}

Routine CoroutineUtils::SmoothStepOver(float duration, std::function<void(float)> onUpdate) {
    // Slow at both ends: 0.25 becomes 0.15625, and 0.5 stays 0.5.
    return NormalisedTimeFunction(duration, [onUpdate](float t) { onUpdate(t * t * (3 - 2 * t)); });
}

Routine CoroutineUtils::MoveTo(Ref<SceneObject> object, Vec2 target, float duration) {
    Vec2 start = {object->x, object->y};
    float time = 0;
    // Checked again after each wait, as the object may be gone by then.
    while (object) {
        time += Engine::Current().delta;
        // A duration of 0 skips the division and reaches the target in the first step.
        float part = time < duration ? EasingUtil::quadEaseInOut(time / duration) : 1;
        object->x = std::lerp(start.x, target.x, part);
        object->y = std::lerp(start.y, target.y, part);
        if (time >= duration) co_return;
        co_await NextFrame();
    }
}
