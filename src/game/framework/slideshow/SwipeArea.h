#pragma once
#include "engine/Touches.h"

// Tells of swipes sideways on its rectangle.
class SwipeArea : public TouchTarget {
public:
    Event<int> swiped;  // 1: the finger moved left, to the next page; -1: back

    void TouchBegan(Vec2 point) override { startX = point.x; }
    void TouchEnded(Vec2 point) override {
        if (std::abs(point.x - startX) > swipeSensitivity) swiped.Raise(point.x < startX ? 1 : -1);
    }
    bool WantsDrag(Vec2 distance) const override { return std::abs(distance.x) > std::abs(distance.y); }
    void Describe(Fields& fields) override { fields("swipeSensitivity", swipeSensitivity); }

private:
    float swipeSensitivity = 60;  // pixels; a shorter way is no swipe
    float startX = 0;
};
