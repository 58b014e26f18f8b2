#pragma once
#include "engine/Widgets.h"

// An image that tilts in perspective, like a lid or a door that opens.
class PerspectiveSprite : public Image {
public:
    float rotationX = 0, rotationY = 0;  // degrees, about the pivot
    float skewX = 0, skewY = 0;          // how far its edges slide, in widths and heights; at most 2
    float perspectiveRange = 1;
    std::optional<Anchor> lockedPosition;  // the picture keeps its own size, at that place: "Left", "Center"
    bool lockLeftSide = false, lockRightSide = false, lockTopSide = false, lockBottomSide = false;  // hinges

    void Draw(Painter& painter, const Rect& rect) override;
    void Describe(Fields& fields) override;

private:
    Rect PictureIn(const Rect& rect) const;
    Vec2 Tilted(Vec2 place, const Rect& rect) const;
};
