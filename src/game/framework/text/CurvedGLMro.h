#pragma once
#include "engine/Widgets.h"

// A cubic Bezier curve.  Its baked points lie at equal distances along it.
class BezierCurve : public Component {
public:
    Vec2 PointA, PointB, PointC, PointD;  // start, two control points, end
    int BakingAccuracy = 100;

    void BakeCurvePoints();  // after each change of the points
    Vec2 GetLineCoordinatesAtPosition(float position) const;
    Vec2 GetBakedBalancedApproximateCoordinates(float t) const;  // beyond 0 and 1 it goes straight on
    Vec2 GetBakedApproximateLineNormal(float t) const;           // its direction there, of length 1 or 0
    void Created() override { BakeCurvePoints(); }
    void Describe(Fields& fields) override;

private:
    float BakedCurveLength = 0;
    std::vector<Vec2> bakedPoints;
};

// Bends the label on the same object along a curve, which is given in that object's coordinates.
class CurvedGLMro : public TextEffect {
public:
    Ref<BezierCurve> Curve, ScaleCurve;
    bool FitInCurve = false;  // from end to end; otherwise each letter keeps its place in the width of the object
    bool RotateChars = true;
    bool UseScaleCurve = false;  // letters grow with the height of that curve
    float MinScaleValue = 0, MaxScaleValue = 1, MaxCurveYPosition = 100;

    void Change(ShapedText& text, Vec2 upperLeft) override;
    void Describe(Fields& fields) override;

private:
    float GetScaleMultiplier(float t) const;
};
