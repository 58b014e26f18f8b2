/*
 * Reads the patterns for matches and makes turned versions of them. Points are stored sorted, with
 * their connections to neighbours within the shape, so that two patterns can be compared point by
 * point. The constructor numbers the patterns and groups them by category. For a quarter turn,
 * CreateRotatedPattern comes first, and the corner it returns then goes to
 * CreateRotatedPatternMoves, so that shape and moves are shifted alike.
 */
#include "GridPatterns.h"

static int Extent(const Pattern& pattern, int CoordinateOffset::* axis) {
    int extent = 0;
    // Counts from 0 to the largest offset, so it is the true size only for a shape whose corner is
    // at (0, 0): x from 0 to 2 gives 3. Without points it is 0.
    for (const ConnectedPoint& point : pattern.Points) extent = std::max(extent, point.offset.*axis + 1);
    return extent;
}
int Pattern::Width() const { return Extent(*this, &CoordinateOffset::x); }
int Pattern::Height() const { return Extent(*this, &CoordinateOffset::y); }

std::vector<ConnectedPoint> GenerateInterconnectedPoints(std::vector<CoordinateOffset> offsets) {
    // The same shape listed in another order must give equal points, since Pattern compares them
    // one after the other.
    std::ranges::sort(offsets);
    std::vector<ConnectedPoint> points;
    for (CoordinateOffset offset : offsets) {
        ConnectedPoint& point = points.emplace_back(offset);
        for (Direction direction : GridLayout::AdjacencyDirections)
            if (Contains(offsets, offset + GridLayout::GetCoordinateOffsetFromDirection(direction)))
                point.connections.Set(direction);
    }
    return points;
}

// ---- Data ----

namespace {
struct RawPattern {
    int priority = 0;
    std::string name;
    std::vector<CoordinateOffset> points;
    void Describe(Fields& fields) {
        fields("priority", priority);
        fields("name", name);
        fields("points", points).Required();
    }
};
struct RawPatternGroup {
    std::vector<Name> categories;
    std::vector<RawPattern> patterns;
    void Describe(Fields& fields) {
        fields("categories", categories);
        fields("patterns", patterns);
    }
};
}

GridPatternData::GridPatternData(const Json& json, Complaints& complaints) {
    std::vector<RawPatternGroup> raw;
    complaints.Collect("GridPatterns", [&] { FromJson(json, raw, complaints.Style("GridPatterns")); });
    int id = 0;
    for (RawPatternGroup& group : raw) {
        // Runs before the group is added, so it sees only earlier groups. The later group is still
        // added, but the lookup goes on giving the first.
        for (Name category : group.categories)
            if (TryGetPatternGroupForCategory(category))
                complaints.Add("GridPatterns", "two groups are for " + category.ToText());
        PatternGroup& added = PatternGroups.emplace_back(group.categories);
        // The number runs on across groups: with two patterns in the first and three in the
        // second, they get 1 and 2, then 3 to 5. GetPatternByID can therefore do without the
        // group.
        for (RawPattern& pattern : group.patterns)
            added.Patterns.push_back(
                {++id, pattern.name, pattern.priority, GenerateInterconnectedPoints(pattern.points)});
    }
}

const Pattern* GridPatternData::GetPatternByID(int id) const {
    for (const PatternGroup& group : PatternGroups)
        for (const Pattern& pattern : group.Patterns)
            if (pattern.ID == id) return &pattern;
    return nullptr;
}

const PatternGroup* GridPatternData::TryGetPatternGroupForCategory(Name category) const {
    auto found = std::ranges::find_if(PatternGroups, [&](auto& group) { return Contains(group.Categories, category); });
    return found == PatternGroups.end() ? nullptr : &*found;
}

// ---- Turning ----

static CoordinateOffset Turn(CoordinateOffset offset) {
    // Taking away the origin cell turns the rotated cell back into an offset.
    return GridLayout::RotateGridIndexAroundOrigin({offset.x, offset.y}, RotationDirection::Clockwise) - GridIndex();
}

RotatedPattern CreateRotatedPattern(const Pattern& pattern, int id) {
    // The corner starts at the largest values so that the first point replaces it, whatever its
    // sign; turned offsets can be negative.
    RotatedPattern result{pattern, {INT_MAX, INT_MAX}};
    result.pattern.ID = id;
    for (ConnectedPoint& point : result.pattern.Points) {
        point.offset = Turn(point.offset);
        // Connections turn along with the offsets, or they would point to cells outside the turned
        // shape.
        point.connections = GridLayout::RotateConnectionData(point.connections, RotationDirection::Clockwise,
                                                             GridLayout::AdjacencyDirections);
        result.corner = {std::min(result.corner.x, point.offset.x), std::min(result.corner.y, point.offset.y)};
    }
    // The corner is final only after all points are turned, hence the second loop. If they came to
    // lie at (0, 0), (0, -1) and (0, -2), the corner is (0, -2) and they move to (0, 2), (0, 1)
    // and (0, 0).
    for (ConnectedPoint& point : result.pattern.Points) point.offset = point.offset + -result.corner;
    // Turning upsets the order, which comparing patterns relies on.
    std::ranges::sort(result.pattern.Points, std::less());
    return result;
}

std::vector<PatternMoveOption> CreateRotatedPatternMoves(std::vector<PatternMoveOption> moves,
                                                         CoordinateOffset corner) {
    for (PatternMoveOption& move : moves) {
        // Takes the corner of the same turn of the shape. With a corner of (0, -2), a point turned
        // to (1, -1) becomes (1, 1).
        move.point = Turn(move.point) + -corner;
        move.direction =
            GridLayout::RotateDirection(move.direction, RotationDirection::Clockwise, GridLayout::AdjacencyDirections);
    }
    return moves;
}

const WeightedRandomItemProvider<int>* PatternSizeDistributionSet::Get(int moves) const {
    for (const Entry& entry : Entries)
        if (moves >= entry.min && moves <= entry.max) return &entry.Distribution;
    return nullptr;
}
