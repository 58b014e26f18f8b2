#pragma once
#include "engine/Touches.h"

// Lets a tester drag a floating panel.  Let go, it glides to the nearest edge of its parent.  The panel is anchored in
// the parent's middle; one that has no position of its own begins in the top left corner.
class DebugPositionableModel : public TouchTarget {
public:
    void Started() override;
    bool WantsDrag(Vec2 distance) const override { return distance.Length() > 10; }
    void TouchMoved(Vec2 point) override;
    void TouchEnded(Vec2) override { TouchCancelled(); }
    void TouchCancelled() override { StartRoutine(GlideTo(NearestEdge(Place()))); }
    void Describe(Fields& fields) override { fields("movementSpeed", movementSpeed); }

private:
    Vec2 Place() const { return {Object().x, Object().y}; }
    void MoveTo(Vec2 place);
    Vec2 NearestEdge(Vec2 from) const;
    Routine GlideTo(Vec2 target);
    float movementSpeed = 4;  // whole ways in a second
};
