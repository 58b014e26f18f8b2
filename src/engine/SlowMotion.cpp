/*
 * Compares each new frame with the one shown before and puts the old vertices back wherever a
 * shape has hardly changed. Shapes are paired first by a hash of texture, vertex count and texture
 * coordinates, then by the distance of their corners and colors. The result becomes the shown
 * frame against which the next call compares, so calls must come once a frame and in order.
 */
#include "SlowMotion.h"

#include "ChangedAreas.h"

static constexpr int framesHeld = 3;
static constexpr float mostPixels = 0.3f;
static constexpr int mostOfColor = 6;  // of 255

// The same for a shape of the next frame only if that shows the same part of the same texture.
std::vector<std::uint64_t> SlowMotion::KindsOf(const Painter& painter) {
    std::vector<std::uint64_t> kinds;
    kinds.reserve(painter.shapes.size());
    for (const Painter::Command& command : painter.commands)
        for (const Painter::Shape& shape : painter.ShapesOf(command)) {
            std::uint64_t kind = MixHash(std::bit_cast<std::uintptr_t>(command.texture.get()), shape.vertexCount);
            for (const Vertex& corner : std::span(painter.vertices).subspan(shape.firstVertex, shape.vertexCount))
                kind = MixHash(kind, std::bit_cast<std::uint64_t>(corner.uv));
            kinds.push_back(kind);
        }
    return kinds;
}

// The first shape belongs to the next frame, the other to the shown one. Both must have the same
// number of vertices, since only the first one's count bounds the comparison; Hold compares the
// kinds beforehand for that reason.
bool SlowMotion::IsNear(const Painter::Shape& shape, const Painter::Shape& before, float distance) const {
    auto isNear = [&](const Vertex& a, const Vertex& b) {
        auto differ = [](int one, int other) { return std::abs(one - other) > mostOfColor; };
        return std::abs(a.position.x - b.position.x) <= distance && std::abs(a.position.y - b.position.y) <= distance
               && !differ(a.color.red, b.color.red) && !differ(a.color.green, b.color.green)
               && !differ(a.color.blue, b.color.blue) && !differ(a.color.alpha, b.color.alpha);
    };
    return std::equal(&next.vertices[shape.firstVertex], &next.vertices[shape.firstVertex] + shape.vertexCount,
                      &shown.vertices[before.firstVertex], isNear);
}

const Painter& SlowMotion::Hold(const Painter& exact, float pixelsOfUnit) {
    next = exact;
    std::vector<std::uint64_t> nextKinds = KindsOf(next);
    frame = (frame + 1) % framesHeld;
    std::size_t expected = 0;  // both frames show nearly the same, in the same order
    // In every third call frame is 0 and the loop is skipped, so the exact frame goes through and
    // small differences cannot stay for long.
    for (std::size_t i = 0; frame != 0 && i < next.shapes.size(); ++i) {
        constexpr std::size_t farthest = 50;
        Painter::Shape& shape = next.shapes[i];
        std::size_t found = expected;
        const std::size_t end = std::min(expected + farthest, kinds.size());
        while (found < end
               && !(kinds[found] == nextKinds[i] && IsNear(shape, shown.shapes[found], mostPixels / pixelsOfUnit)))
            ++found;
        // A new shape leaves expected where it was, so the shapes after it still find their
        // partners. The limit keeps such a miss from searching the whole frame.
        if (found == end) continue;
        const Painter::Shape& before = shown.shapes[found];
        // Since the held vertices are compared next time, small steps add up: after 0.2 pixels a
        // shape is held, after another 0.2 it is 0.4 away, more than mostPixels, and moves.
        std::copy_n(&shown.vertices[before.firstVertex], before.vertexCount, &next.vertices[shape.firstVertex]);
        shape.bounds = before.bounds;
        expected = found + 1;
    }
    std::swap(shown, next);
    kinds = std::move(nextKinds);
    return shown;
}
