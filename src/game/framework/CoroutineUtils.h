#pragma once
#include "engine/Scene.h"

// Motions that screens share.
namespace CoroutineUtils {
Routine MoveTo(Ref<SceneObject> object, Vec2 target, float duration);  // its x and y, gently at both ends
// Each frame with the time from 0 to 1; with 1 exactly once.
Routine NormalisedTimeFunction(float duration, std::function<void(float)> onUpdate);
}
