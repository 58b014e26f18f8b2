#pragma once
#include "engine/Scene.h"

class ScrollView;

// Sizes and positions that the anchors of a screen cannot express.
namespace UIUtils {
// The scroll position that aligns the item with the view's bottom (pivot 0), middle (0.5) or top (1).
float GetNormalizedVerticalPositionInScrollRect(const ScrollView& view, const SceneObject& item, float pivot);

Rect GetRectFromWorldCorners(const SceneObject& object);  // its place as fractions of the screen, from 0 to 1
void SetPivot(SceneObject& object, Vec2 pivot);           // without moving it
}
