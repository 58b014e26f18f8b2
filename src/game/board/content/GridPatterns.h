#pragma once
// Shapes of cells that matches can take, by the colours that they are for: read from "GridPatterns".
#include "Complaints.h"
#include "base/Name.h"
#include "base/WeightedRandomItemProvider.h"
#include "game/board/model/GridLayout.h"

struct ConnectedPoint {
    CoordinateOffset offset;
    ConnectionData connections;  // to the neighbours within the shape

    bool operator==(const ConnectedPoint&) const = default;
    bool operator<(const ConnectedPoint& other) const {
        return std::pair(offset, connections.Data()) < std::pair(other.offset, other.connections.Data());
    }
};

struct Pattern {
    int ID = 0;  // from 1 on
    std::string Name;
    int Priority = 0;
    std::vector<ConnectedPoint> Points;  // sorted; the corner of the shape is at (0, 0)

    int Width() const;
    int Height() const;
    int Length() const { return (int)Points.size(); }
    bool operator==(const Pattern& other) const { return Priority == other.Priority && Points == other.Points; }
};

struct PatternPlacement {
    Pattern pattern;
    GridIndex gridIndex;  // of its corner
};

struct PatternGroup {
    std::vector<Name> Categories;
    std::vector<Pattern> Patterns;
};

class GridPatternData {
public:
    GridPatternData() = default;
    GridPatternData(const Json& json, Complaints& complaints);
    const Pattern* GetPatternByID(int id) const;
    const PatternGroup* TryGetPatternGroupForCategory(Name category) const;

    std::vector<PatternGroup> PatternGroups;
};

std::vector<ConnectedPoint> GenerateInterconnectedPoints(std::vector<CoordinateOffset> offsets);

// Turned clockwise by a quarter.  The corner is where the shape's own came to lie before it was moved back to (0, 0).
struct RotatedPattern {
    Pattern pattern;
    CoordinateOffset corner;
};
RotatedPattern CreateRotatedPattern(const Pattern& pattern, int id);

struct PatternMoveOption {  // a move that would complete a pattern
    CoordinateOffset point;
    ::Direction direction;
    bool operator==(const PatternMoveOption&) const = default;
};
std::vector<PatternMoveOption> CreateRotatedPatternMoves(std::vector<PatternMoveOption> moves, CoordinateOffset corner);

// How large patterns should be, by the moves that a level has left.
struct PatternSizeDistributionSet {
    struct Entry {
        int min = 0, max = 0;
        WeightedRandomItemProvider<int> Distribution;
    };
    std::vector<Entry> Entries;
    const WeightedRandomItemProvider<int>* Get(int moves) const;  // null when no entry is for so many
};
