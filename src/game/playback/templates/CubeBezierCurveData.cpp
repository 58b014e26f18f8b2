/*
 * Turns, scales and mirrors the control points of a flight shape to suit a given start and end.
 * BezierFlight does this once, when it is made, and then At only evaluates the curve.
 */
#include "CubeBezierCurveData.h"

#include <numbers>

void CubeBezierCurveData::Describe(Fields& fields) {
    fields("controlPoint1", controlPoint1);
    fields("controlPoint2", controlPoint2);
    fields("controlPointScaling", controlPointScaling);
    fields("shouldScaleToInGameLength", shouldScaleToInGameLength);
    fields("easeMethod", easeMethod);
}

// They always turn to the left, so that a swarm that sets off to both sides leans one way.
std::pair<Vec2, Vec2> CubeBezierCurveData::CalculateControlPoints(Vec2 start, Vec2 end, bool flipHorizontally) const {
    Vec2 way = end - start;
    float length = way.Length();
    // The angle from the y axis is 0 to 180 and ignores the sign of x: ways of (3, 0) and (-3, 0)
    // both give 90. The clamp keeps rounding errors out of acos, and a flight of no length is not
    // turned.
    float degrees =
        length > 1e-5f ? std::acos(std::clamp(way.y / length, -1.0f, 1.0f)) * 180 / std::numbers::pi_v<float> : 0;
    // With a scaling of 200, a flight of 300 swings out 1.5 times as far.
    float scale = shouldScaleToInGameLength && controlPointScaling > 0 ? length / controlPointScaling : 1;
    auto place = Transform::Of(start, degrees, {scale, scale});
    Vec2 mirror = {flipHorizontally ? -1.0f : 1.0f, 1};
    return {place * (controlPoint1 * mirror), place * (controlPoint2 * mirror)};
}

BezierFlight::BezierFlight(const CubeBezierCurveData& shape, Vec2 start, Vec2 end, bool flipHorizontally)
    : start(start),
      end(end),
      easeMethod(shape.easeMethod) {
    std::tie(controlPoint1, controlPoint2) = shape.CalculateControlPoints(start, end, flipHorizontally);
}

Vec2 BezierFlight::At(float part) const {
    // A part before 0 or after 1 counts as that end.
    float eased = Ease(easeMethod, std::clamp(part, 0.0f, 1.0f));
    auto at = [&](float Vec2::* axis) {
        return EasingUtil::BezierLocation(start.*axis, controlPoint1.*axis, controlPoint2.*axis, end.*axis, eased);
    };
    return {at(&Vec2::x), at(&Vec2::y)};
}
