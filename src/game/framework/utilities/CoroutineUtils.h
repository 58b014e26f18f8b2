#pragma once
#include "engine/Scene.h"

// Waits and motions that screens share.
namespace CoroutineUtils {
Routine WaitFor(float seconds, std::function<void()> action);                       // without seconds: at once
Routine WaitForSecondsOrCondition(float seconds, std::function<bool()> condition);  // whichever comes first
Routine MoveTo(Ref<SceneObject> object, Vec2 target, float duration);               // its x and y, gently at both ends
// Each frame with the time from 0 to 1; with 1 exactly once.
Routine NormalisedTimeFunction(float duration, std::function<void(float)> onUpdate);
}
