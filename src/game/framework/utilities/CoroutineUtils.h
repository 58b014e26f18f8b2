#pragma once
#include "engine/Scene.h"

// Waits and motions that screens share.
namespace CoroutineUtils {
Routine WaitFor(float seconds, std::function<void()> action);                       // 0 seconds: at once
Routine WaitForSecondsOrCondition(float seconds, std::function<bool()> condition);  // whichever comes first
Routine MoveTo(Ref<SceneObject> object, Vec2 target, float duration);               // eases in and out
// Calls the function each frame with the progress from 0 to 1, and with 1 exactly once.
Routine NormalisedTimeFunction(float duration, std::function<void(float)> onUpdate);
Routine SmoothStepOver(float duration, std::function<void(float)> onUpdate);  // the same, with an eased progress
}
