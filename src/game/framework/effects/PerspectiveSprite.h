#pragma once
#include "engine/Widgets.h"

// How a flat picture turns about an edge or an axis, so that what comes nearer gets larger.
struct Perspective {
    float rotationX = 0, rotationY = 0;  // degrees, about the pivot
    float skewX = 0, skewY = 0;          // how far its edges slide, in widths and heights; at most 2
    float perspectiveRange = 1;
    bool lockLeftSide = false, lockRightSide = false, lockTopSide = false, lockBottomSide = false;  // hinges

    // Where a point of the rectangle is seen, whose pivot lies at the origin.
    Vec2 Tilted(Vec2 place, const Rect& rect) const;
    // Tilts what is drawn next with the present transform, until `bend` is emptied.
    void Tilt(Painter& painter, const Rect& rect) const;
    void Describe(Fields& fields);
};

// An image that tilts, like a lid or a door that opens.
class PerspectiveSprite : public Image {
public:
    Perspective perspective;
    std::optional<Anchor> lockedPosition;  // the picture keeps its own size, at that place: "Left", "Center"

    void Draw(Painter& painter, const Rect& rect) override;
    void Describe(Fields& fields) override;

private:
    Rect PictureIn(const Rect& rect) const;
};
