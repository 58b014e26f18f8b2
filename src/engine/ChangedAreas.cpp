/*
 * Keeps a hash for each 32-pixel tile of this picture and of the one before, and names the tiles
 * where they differ. Begin comes first, then Add for each thing in drawing order, then End. As the
 * hash depends on the order, two things that swap places also count as a change.
 */
#include "ChangedAreas.h"

void ChangedAreas::Begin(int newWidth, int newHeight) {
    std::swap(tiles, before);
    bool isResized = newWidth != width || newHeight != height;
    width = newWidth, height = newHeight;
    // Rounded up, so that a partial tile at the edge counts: 100 pixels need 4 columns.
    columns = (width + side - 1) / side, rows = (height + side - 1) / side;
    tiles.assign(std::size_t(columns * rows), 1);
    // Old hashes do not fit a new grid. Every tile is marked, and `before` only has to have the
    // right size for End.
    if (isResized) before = tiles, isChanged.assign(tiles.size(), true);
}

void ChangedAreas::Add(const Rect& pixels, std::uint64_t look) {
    Rect seen = pixels.Intersection({0, 0, float(width), float(height)});
    if (!(seen.Area() > 0)) return;
    // Something that ends at pixel 64 of a 64-pixel picture would reach column 2; the limit keeps
    // it at 1.
    int right = std::min(int(seen.Max().x) / side, columns - 1), top = std::min(int(seen.Max().y) / side, rows - 1);
    for (int y = int(seen.y) / side; y <= top; ++y)
        for (int x = int(seen.x) / side; x <= right; ++x) {
            std::uint64_t& tile = tiles[std::size_t(y * columns + x)];
            tile = MixHash(tile, look);
        }
}

// To one that is there, unless that takes in more pixels than one more area costs.  None may overlap another.
static void Join(std::vector<Rect>& areas, Rect area) {
    constexpr float costOfArea = 10'000;
    auto waste = [&](const Rect& other) {
        if (other.Intersection(area).Area() > 0) return 0.0f;
        return other.Union(area).Area() - other.Area() - area.Area();
    };
    for (;;) {
        // Overlapping areas waste nothing and so are joined first. A union may reach further ones,
        // hence the loop. Two tiles with one tile between them waste 1024 pixels and become one
        // area.
        auto nearest = std::ranges::min_element(areas, {}, waste);
        if (nearest == areas.end() || waste(*nearest) > costOfArea) return areas.push_back(area);
        area = area.Union(*nearest);
        areas.erase(nearest);
    }
}

std::vector<Rect> ChangedAreas::End(const std::vector<Rect>& within) {
    for (std::size_t i = 0; i < tiles.size(); ++i)
        if (tiles[i] != before[i]) isChanged[i] = true;
    std::vector<Rect> areas;
    for (const Rect& part : within) {
        int right = (int(part.Max().x) + side - 1) / side, top = (int(part.Max().y) + side - 1) / side;
        for (int y = int(part.y) / side; y < top; ++y)
            for (int x = int(part.x) / side; x < right; ++x) {
                int first = x;
                // Takes a whole run of changed tiles and unmarks them. Marks outside `within` stay
                // for a later call.
                while (x < right && isChanged[std::size_t(y * columns + x)])
                    isChanged[std::size_t(y * columns + x++)] = false;
                Rect run = {float(first * side), float(y * side), float((x - first) * side), side};
                if (x > first) Join(areas, run.Intersection({0, 0, float(width), float(height)}));
            }
    }
    return areas;
}
