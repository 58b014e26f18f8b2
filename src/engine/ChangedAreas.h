#pragma once
#include "Geometry.h"

#include <vector>

// Finds where a picture differs from the one before it, from a list of what each of them shows.  It may name too much,
// never too little.
class ChangedAreas {
public:
    void Begin(int width, int height);
    // The next thing in the order of drawing: the pixels that it may touch, and a number for how it looks.
    void Add(const Rect& pixels, std::uint64_t look);
    // A few, in whole pixels, none over another.  What has changed elsewhere is named when it is asked for there.
    std::vector<Rect> End(const std::vector<Rect>& within);
    std::vector<Rect> End() { return End({{0, 0, float(width), float(height)}}); }

private:
    static constexpr int side = 32;  // of a tile
    int width = 0, height = 0, columns = 0, rows = 0;
    std::vector<std::uint64_t> tiles, before;  // for each, a hash of all that it shows
    std::vector<bool> isChanged;               // since it was last named
};

inline std::uint64_t MixHash(std::uint64_t hash, std::uint64_t value) {
    hash = (hash ^ value) * 0x9E3779B97F4A7C15;
    return hash ^ hash >> 29;
}
