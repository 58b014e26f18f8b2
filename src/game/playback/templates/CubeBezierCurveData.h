#pragma once
// The shape of flights.  Its control points are those of a flight straight up; for any other one they are turned.
#include "base/Easing.h"
#include "engine/Geometry.h"

struct CubeBezierCurveData {
    Vec2 controlPoint1, controlPoint2;       // from the start
    float controlPointScaling = 0;           // the length of flight that they suit
    bool shouldScaleToInGameLength = false;  // longer flights swing out further
    EaseMethod easeMethod = EaseMethod::Linear;

    void Describe(Fields& fields);
    std::pair<Vec2, Vec2> CalculateControlPoints(Vec2 start, Vec2 end, bool flipHorizontally = false) const;
};

// One flight of that shape.
class BezierFlight {
public:
    BezierFlight() = default;
    BezierFlight(Vec2 start, Vec2 controlPoint1, Vec2 controlPoint2, Vec2 end)
        : start(start),
          controlPoint1(controlPoint1),
          controlPoint2(controlPoint2),
          end(end) {}
    BezierFlight(const CubeBezierCurveData& shape, Vec2 start, Vec2 end, bool flipHorizontally = false);
    static BezierFlight Straight(Vec2 start, Vec2 end) {
        return {start, start + (end - start) * (1 / 3.0f), start + (end - start) * (2 / 3.0f), end};
    }
    Vec2 At(float part) const;  // of its time, 0 to 1

private:
    Vec2 start, controlPoint1, controlPoint2, end;
    EaseMethod easeMethod{};
};
