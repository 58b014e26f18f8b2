/*
 * Draws an image as if it were turned in space, though it stays flat. The image is first drawn
 * into a painter of its own, then Tilted moves each vertex, and the result goes to the real
 * painter.
 */
#include "PerspectiveSprite.h"

#include <numbers>

void PerspectiveSprite::SetSlicedSize(Vec2 size) {
    // The size is a factor: a sprite of 200 by 100 with {1.5, 2} becomes 300 by 200.
    Vec2 natural = Shown()->size;
    Object().Resize({natural.x * size.x, natural.y * size.y});
}

Vec2 PerspectiveSprite::Tilted(Vec2 place, const Rect& rect) const {
    constexpr float degree = std::numbers::pi_v<float> / 180;
    // From 0 to 1 across the rectangle; Draw has already turned away empty ones, which would
    // divide by zero.
    Vec2 part = {(place.x - rect.x) / rect.width, (place.y - rect.y) / rect.height};
    // One edge comes nearer and grows, the other one shrinks.
    Vec2 growth = Vec2{rect.width * std::sin(rotationX * degree), rect.height * std::sin(rotationY * degree)}
                  * (0.05f * perspectiveRange);
    // With only the left side locked this is 0 at the left edge and 1 at the right.
    float free = std::lerp(lockLeftSide ? 0.0f : 1.0f, lockRightSide ? 0.0f : 1.0f, part.x)
                 * std::lerp(lockBottomSide ? 0.0f : 1.0f, lockTopSide ? 0.0f : 1.0f, part.y);
    Vec2 fromMiddle = {2 * part.x - 1, 2 * part.y - 1};
    // Width 200, rotationX 30 and range 1 give a growth.x of 5: without locks, the edge at part.y
    // = 1 loses 5 at each end, the opposite one gains 5.
    Vec2 shift = Vec2{-growth.x, growth.y} * (fromMiddle.x * fromMiddle.y * free);
    shift += {skewX * rect.width * (part.y - Object().pivot.y), skewY * rect.height * (part.x - Object().pivot.x)};
    return place * Vec2{std::cos(rotationY * degree), std::cos(rotationX * degree)} + shift;
}

void PerspectiveSprite::Draw(Painter& painter, const Rect& rect) {
    if (rect.width <= 0 || rect.height <= 0) return;
    Painter flat;
    Image::Draw(flat, rect);
    for (Vertex& corner : flat.vertices) corner = {Tilted(corner.position, rect), corner.uv, color};
    std::size_t first = 0;
    for (const Painter::Command& command : flat.commands) {
        // Commands share one index list, and each begins where the last one ended.
        auto triangles = std::span(flat.indices).subspan(first, command.end - first);
        painter.Draw(command.texture, flat.vertices, triangles, blend);
        first = command.end;
    }
}

void PerspectiveSprite::Describe(Fields& fields) {
    Image::Describe(fields);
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
