/*
 * Moves its object along a cubic Bezier curve, from Initialise until the duration has passed, then
 * destroys it.
 */
#include "ArcingSelfDestructor.h"

void ArcingSelfDestructor::Initialise(Vec2 start, Vec2 end, Vec2 controlPoint1, Vec2 controlPoint2, float duration) {
    points[0] = start, points[1] = controlPoint1, points[2] = controlPoint2, points[3] = end;
    elapsed = 0;
    this->duration = duration;
    Object().SetPosition(start);
}

void ArcingSelfDestructor::Update(float seconds) {
    // Tests whether a duration was set, not whether it is zero. With zero, the next check destroys
    // the object before anything is divided by it.
    if (!duration) return;
    elapsed += seconds;
    if (elapsed >= *duration) return Object().Destroy();
    float part = EasingUtil::tweenTo(elapsed / *duration, easingMethod);
    auto location = [&](float Vec2::* axis) {
        return EasingUtil::BezierLocation(points[0].*axis, points[1].*axis, points[2].*axis, points[3].*axis, part);
    };
    Object().SetPosition({location(&Vec2::x), location(&Vec2::y)});
}
