/*
 * Finds places along a bar by a share of its width, either as an anchor for a child or as a screen
 * point.
 */
#include "SliderController.h"

void SliderController::AttachObjectAtPercentage(float percent, SceneObject& object) {
    object.SetParent(Object());
    // Equal anchors make a point, not a span: 0.7 lies seven tenths along.
    object.anchor.min.x = object.anchor.max.x = percent;
    object.x = object.y = 0;
}

Vec2 SliderController::GetIconWorldPosition(float progression) const {
    const Rect bar = Object().LocalRect();
    return Object().ToScreen() * Vec2(bar.x + bar.width * progression, bar.height * 0.5f);
}
