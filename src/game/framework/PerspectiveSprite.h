#pragma once
#include "engine/Widgets.h"

// An image that tilts: turned about its width or height it looks like a lid or a door that opens.
class PerspectiveSprite : public Image {
public:
    float rotationX = 0, rotationY = 0;  // degrees, about the pivot
    float skewX = 0, skewY = 0;          // how far its edges slide, in widths and heights
    float perspectiveRange = 1;
    bool lockLeftSide = false, lockRightSide = false, lockTopSide = false, lockBottomSide = false;  // hinges

    void SetSlicedSize(Vec2 size);  // in sizes of the picture

    void Draw(Painter& painter, const Rect& rect) override;
    void Describe(Fields& fields) override;

private:
    Vec2 Tilted(Vec2 place, const Rect& rect) const;
};
