/*
 * Bakes a Bezier curve into points at equal distances and sets the letters of a label along them.
 * BakeCurvePoints must run before the baked lookups, which otherwise give PointA and no direction.
 * For each letter, Change turns its horizontal place into a t from 0 to 1, and takes position,
 * angle and scale from the curves at that t.
 */
#include "CurvedGLMro.h"

static Vec2 Between(Vec2 from, Vec2 to, float part) { return from + (to - from) * part; }

Vec2 BezierCurve::GetLineCoordinatesAtPosition(float t) const {
    Vec2 ab = Between(PointA, PointB, t), bc = Between(PointB, PointC, t), cd = Between(PointC, PointD, t);
    return Between(Between(ab, bc, t), Between(bc, cd, t), t);
}

// Equal steps of t are not equal distances, so the first loop adds up the lengths of the chords,
// and the second finds the t at which each equal share of the total is reached.
void BezierCurve::BakeCurvePoints() {
    int steps = std::max(BakingAccuracy, 1);
    std::vector<float> reached = {0};  // the length up to each step
    for (int i = 1; i <= steps; ++i) {
        Vec2 from = GetLineCoordinatesAtPosition(float(i - 1) / float(steps));
        reached.push_back(reached.back() + (GetLineCoordinatesAtPosition(float(i) / float(steps)) - from).Length());
    }
    BakedCurveLength = reached.back();
    bakedPoints = {PointA};
    for (int i = 1, step = 1; i < steps; ++i) {
        float wanted = BakedCurveLength * float(i) / float(steps);
        while (step < steps && reached[std::size_t(step)] < wanted) ++step;
        float before = reached[std::size_t(step) - 1], length = reached[std::size_t(step)] - before;
        // For lengths 0, 1, 3, 6, 10 and i = 2, wanted is 5, in step 3: part is (5 - 3) / 3, and t
        // is 2.67 / 4. A step without length would divide by zero.
        float part = length > 0 ? (wanted - before) / length : 0;
        bakedPoints.push_back(GetLineCoordinatesAtPosition((float(step - 1) + part) / float(steps)));
    }
    bakedPoints.push_back(PointD);
}

Vec2 BezierCurve::GetBakedBalancedApproximateCoordinates(float t) const {
    if (bakedPoints.size() < 2) return PointA;
    float place = t * float(bakedPoints.size() - 1);
    // Only the segment is clamped, not the place, so the last segment is extended: with 101
    // points, t = 1.05 gives segment 99 and part 6.
    auto segment = std::size_t(std::clamp(place, 0.0f, float(bakedPoints.size() - 2)));
    return Between(bakedPoints[segment], bakedPoints[segment + 1], place - float(segment));
}

Vec2 BezierCurve::GetBakedApproximateLineNormal(float t) const {
    Vec2 way = GetBakedBalancedApproximateCoordinates(t + 0.05f) - GetBakedBalancedApproximateCoordinates(t - 0.05f);
    float length = way.Length();
    return length < 0.00001f ? Vec2() : way * (1 / length);
}

void BezierCurve::Describe(Fields& fields) {
    fields("PointA", PointA);
    fields("PointB", PointB);
    fields("PointC", PointC);
    fields("PointD", PointD);
    fields("BakingAccuracy", BakingAccuracy);
}

float CurvedGLMro::GetScaleMultiplier(float t) const {
    if (!UseScaleCurve || !ScaleCurve) return 1;
    float height = ScaleCurve->GetBakedBalancedApproximateCoordinates(t).y / MaxCurveYPosition;
    return MinScaleValue + height * (MaxScaleValue - MinScaleValue);
}

void CurvedGLMro::Change(ShapedText& text, Vec2 upperLeft) {
    if (!Curve) return;
    // Only x and width of this are used. A letter centred at 100 in a text 200 wide gets t = 0.5
    // when fitted.
    Rect room = FitInCurve ? Rect{upperLeft.x, 0, text.size.x, 0} : Object().LocalRect();
    for (ShapedText::Glyph& glyph : text.glyphs) {
        Vec2 middle = {glyph.cell.Center().x, -text.size.y / 2};
        float t = (upperLeft.x + middle.x - room.x) / std::max(room.width, 1.0f), scale = GetScaleMultiplier(t);
        Vec2 way = Curve->GetBakedApproximateLineNormal(t);
        float degrees = RotateChars ? std::atan2(way.y, way.x) * 180 / float(M_PI) : 0;
        // The curve is in the object's coordinates, the glyphs count from the text's upper left
        // corner.
        Vec2 place = Curve->GetBakedBalancedApproximateCoordinates(t) - upperLeft;
        // Applied from right to left: the pivot goes to the origin, so that turning and scaling
        // happen around it, and then to the curve. Its height is the middle of the whole text,
        // which keeps the letters' heights relative to each other.
        glyph.move = Transform::Of(place, degrees, {scale, scale}) * Transform::Of(middle * -1) * glyph.move;
    }
}

void CurvedGLMro::Describe(Fields& fields) {
    fields("Curve", Curve);
    fields("ScaleCurve", ScaleCurve);
    fields("FitInCurve", FitInCurve);
    fields("RotateChars", RotateChars);
    fields("UseScaleCurve", UseScaleCurve);
    fields("MinScaleValue", MinScaleValue);
    fields("MaxScaleValue", MaxScaleValue);
    fields("MaxCurveYPosition", MaxCurveYPosition);
}
