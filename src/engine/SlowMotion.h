#pragma once
#include "Painter.h"

// What moves by less than a pixel in several frames, as somebody who breathes, is shown in every third frame only:
// nobody sees the difference, and in the others nothing of it has to be painted.
class SlowMotion {
public:
    // The frame as it is to be shown, until the next call.
    const Painter& Hold(const Painter& exact, float pixelsOfUnit);

private:
    static std::vector<std::uint64_t> KindsOf(const Painter& painter);
    bool IsNear(const Painter::Shape& shape, const Painter::Shape& before, float distance) const;

    Painter shown, next;
    std::vector<std::uint64_t> kinds;  // of the shown shapes
    int frame = 0;
};
