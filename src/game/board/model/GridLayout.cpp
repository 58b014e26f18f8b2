/*
 * Works out steps, directions and turns on a board of squares. Steps come from one table indexed
 * by direction, and the inverse lookup searches that same table, so the two agree. Turns move
 * along a counterclockwise list of directions.
 */
#include "GridLayout.h"

static constexpr CoordinateOffset offsets[] = {{1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}, {1, -1}};

std::vector<GridIndex> GridLayout::GridIndices() const {
    std::vector<GridIndex> cells;
    cells.reserve(Width * Height);
    for (int x = 0; x < Width; ++x)
        for (int y = 0; y < Height; ++y) cells.push_back({x, y});
    return cells;
}

std::optional<GridIndex> GridLayout::TryGetAdjacentGridIndexInDirection(GridIndex cell, Direction direction) const {
    GridIndex next = cell + GetCoordinateOffsetFromDirection(direction);
    return IsValidCoordinate(next) ? std::optional(next) : std::nullopt;
}

CoordinateOffset GridLayout::GetCoordinateOffsetFromDirection(Direction direction) {
    return offsets[int(direction) & 7];
}

std::optional<Direction> GridLayout::GetDirectionFromCoordinateOffset(CoordinateOffset offset) {
    auto found = std::ranges::find(offsets, offset);
    return found == std::end(offsets) ? std::nullopt : std::optional(Direction(found - offsets));
}

std::optional<Direction> GridLayout::GetDirectionOfGridIndex(GridIndex origin, GridIndex target) {
    auto [x, y] = target - origin;
    // Clamping shortens a distance to one step: from (1, 1) to (4, 2) the difference (3, 1)
    // becomes (1, 1), UpRight. Equal cells give (0, 0), which is not in the table, so there is no
    // direction.
    return GetDirectionFromCoordinateOffset({std::clamp(x, -1, 1), std::clamp(y, -1, 1)});
}

Direction GridLayout::GetDirectionFromAngle(float degrees) {
    // Adding 45 centres each quarter on its direction: 330 gives 375 / 90, so 4, which the modulo
    // wraps to Right.
    return AdjacencyDirections[int(std::floor((std::fmod(degrees + 360, 360.f) + 45) / 90)) % 4];
}

Direction GridLayout::RotateDirection(Direction direction, RotationDirection rotation,
                                      std::span<const Direction> among) {
    auto place = std::ranges::find(among, direction) - among.begin();
    // Going size - 1 places forward is one place back without a negative index. Clockwise from Up
    // is UpRight among all eight, but Right among the four.
    auto step = rotation == RotationDirection::Clockwise ? among.size() - 1 : 1;
    return among[(place + step) % among.size()];
}

ConnectionData GridLayout::RotateConnectionData(ConnectionData connections, RotationDirection rotation,
                                                std::span<const Direction> among) {
    ConnectionData rotated;
    for (Direction direction : among)
        if (connections.Get(direction)) rotated.Set(RotateDirection(direction, rotation, among));
    return rotated;
}

GridIndex GridLayout::RotateGridIndexAroundOrigin(GridIndex offset, RotationDirection rotation) {
    return rotation == RotationDirection::Clockwise ? GridIndex{offset.y, -offset.x} : GridIndex{-offset.y, offset.x};
}
