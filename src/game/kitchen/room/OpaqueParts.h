#pragma once
#include "engine/Painter.h"

// Where a picture is opaque, from the smallest version of its texture.  One that cannot be read, or that repeats,
// counts as opaque everywhere.
class OpaqueParts {
public:
    explicit OpaqueParts(const Picture& picture);
    float AlphaAt(Vec2 place) const;  // from 0 to 1 each, from the lower left corner

private:
    std::vector<std::uint32_t> pixels;  // of that part of the texture alone, first row on top
    int width = 0, height = 0;
};
