/*
 * Tilts a flat image by bending the points it is drawn at. Draw installs the bend for its
 * rectangle, lets Image draw and removes the bend again. Tilted does the geometry in the object's
 * own coordinates, where the pivot is the origin.
 */
#include "PerspectiveSprite.h"

#include <numbers>

Vec2 Perspective::Tilted(Vec2 place, const Rect& rect) const {
    constexpr float degree = std::numbers::pi_v<float> / 180;
    // From 0 at the left and bottom to 1 at the right and top; the rectangle must not be empty.
    Vec2 part = {(place.x - rect.x) / rect.width, (place.y - rect.y) / rect.height};
    // One edge comes nearer and grows, the other one shrinks.
    Vec2 growth = Vec2{rect.width * std::sin(rotationX * degree), rect.height * std::sin(rotationY * degree)}
                  * (0.05f * perspectiveRange);
    // The pull on one corner: opposite corners agree and neighbours differ in sign. A locked side
    // holds both its corners at 0.
    auto pull = [&](bool isRight, bool isTop) {
        bool isLocked = (isRight ? lockRightSide : lockLeftSide) || (isTop ? lockTopSide : lockBottomSide);
        return isLocked ? 0 : isRight == isTop ? 1.0f : -1.0f;
    };
    // Blends the four pulls across the rectangle. At width 100, rotationX 30 and range 1, growth.x
    // is 2.5: the top corners move 2.5 inwards and the bottom ones 2.5 outwards.
    Vec2 shift = Vec2{-growth.x, growth.y}
                 * std::lerp(std::lerp(pull(false, false), pull(true, false), part.x),
                             std::lerp(pull(false, true), pull(true, true), part.x), part.y);
    Vec2 skew = Vec2{std::clamp(skewX, -2.0f, 2.0f), std::clamp(skewY, -2.0f, 2.0f)} * rect.Size();
    // The origin as a part of the rectangle, so that skew leaves the pivot in place: x -50 and
    // width 100 give 0.5.
    Vec2 pivot = {-rect.x / rect.width, -rect.y / rect.height};
    shift += skew * Vec2{part.y - pivot.y, part.x - pivot.x};
    return place * Vec2{std::cos(rotationY * degree), std::cos(rotationX * degree)} + shift;
}

void Perspective::Tilt(Painter& painter, const Rect& rect) const {
    // Everything is captured by value, so later changes to the painter's transform or to this
    // struct don't alter the bend.
    painter.bend = [*this, rect, there = painter.transform, back = painter.transform.Inverse()](Vec2 onCanvas) {
        return there * Tilted(back * onCanvas, rect);
    };
}

void Perspective::Describe(Fields& fields) {
    fields("rotationX", rotationX);
    fields("rotationY", rotationY);
    fields("skewX", skewX);
    fields("skewY", skewY);
    fields("perspectiveRange", perspectiveRange);
    fields("lockLeftSide", lockLeftSide);
    fields("lockRightSide", lockRightSide);
    fields("lockTopSide", lockTopSide);
    fields("lockBottomSide", lockBottomSide);
}

Rect PerspectiveSprite::PictureIn(const Rect& rect) const {
    if (!lockedPosition) return rect;
    // The spare room is split by the anchor: 100 wide in a rectangle of 200 with min.x 0.5 starts
    // 50 from the left.
    Vec2 natural = Shown()->size, corner = rect.Min() + (rect.Size() - natural) * lockedPosition->min;
    return Rect::Between(corner, corner + natural);
}

void PerspectiveSprite::Draw(Painter& painter, const Rect& rect) {
    // Tilted divides by both sizes.
    if (rect.width <= 0 || rect.height <= 0) return;
    // Tilts by the full rectangle, even if the picture fills only a part of it.
    perspective.Tilt(painter, rect);
    Image::Draw(painter, PictureIn(rect));
    painter.bend = nullptr;
}

void PerspectiveSprite::Describe(Fields& fields) {
    Image::Describe(fields);
    perspective.Describe(fields);
    fields("lockedPosition", lockedPosition);
}
