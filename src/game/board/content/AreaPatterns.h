#pragma once
// Named shapes of cells, read from "AreaPatterns": what an area damage covers around its origin.
#include "Complaints.h"
#include "base/Name.h"
#include "game/board/model/GridLayout.h"

struct AreaPatternEntry {
    CoordinateOffset offset;
    std::vector<Direction> directions;  // in each, a ray of cells up to the edge of the board
    void Describe(Fields& fields) {
        fields("offset", offset);
        fields("directions", directions);
    }
};
struct AreaPattern {
    ::Name Name;
    std::vector<AreaPatternEntry> Pattern;
    void Describe(Fields& fields) {
        fields("Name", Name);
        fields("Pattern", Pattern);
    }
};

class AreaPatternData {
public:
    AreaPatternData() = default;
    AreaPatternData(const Json& json, Complaints& complaints);
    const AreaPattern* TryGet(Name name) const;

    std::vector<AreaPattern> Patterns;  // in the order of the file
};
