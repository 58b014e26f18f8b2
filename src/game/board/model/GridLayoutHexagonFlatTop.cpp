/*
 * Does the geometry of hexagonal cells, where each column stands half a cell higher than the one
 * to its left. Going straight sideways therefore takes two columns and one y the other way. Steps
 * and angles are looked up by the value of the direction.
 */
#include "GridLayoutHexagonFlatTop.h"

// Both by the value of a Direction.
static constexpr CoordinateOffset hexagonOffsets[] = {{2, -1}, {1, 0},  {0, 1},  {-1, 1},
                                                      {-2, 1}, {-1, 0}, {0, -1}, {1, -1}};
static constexpr float hexagonAngles[] = {0, 30, 90, 150, 180, 210, 270, 330};

std::optional<GridIndex> GridLayoutHexagonFlatTop::TryGetGridIndexAtPosition(float x, float y) const {
    float column = std::floor(x);
    // Takes off the shift of the column: at (2.3, 4.5) column 2 is raised by 1, and 4.5 - 1 = 3.5
    // gives cell (2, 3). Using the floored column keeps the shift equal across its whole width.
    GridIndex cell = {int(column), int(std::floor(y - 0.5f * column))};
    return IsValidCoordinate(cell) ? std::optional(cell) : std::nullopt;
}

std::optional<GridIndex> GridLayoutHexagonFlatTop::TryGetAdjacentGridIndexInDirection(GridIndex cell,
                                                                                      Direction direction) const {
    GridIndex next = cell + GetCoordinateOffsetFromDirection(direction);
    return IsValidCoordinate(next) ? std::optional(next) : std::nullopt;
}

CoordinateOffset GridLayoutHexagonFlatTop::GetCoordinateOffsetFromDirection(Direction direction) {
    return hexagonOffsets[int(direction) & 7];
}

std::optional<Direction> GridLayoutHexagonFlatTop::GetDirectionFromCoordinateOffset(CoordinateOffset offset) {
    auto found = std::ranges::find(hexagonOffsets, offset);
    return found == std::end(hexagonOffsets) ? std::nullopt : std::optional(Direction(found - hexagonOffsets));
}

std::optional<Direction> GridLayoutHexagonFlatTop::GetDirectionOfGridIndex(GridIndex origin, GridIndex target) {
    auto [x, y] = target - origin;
    return GetDirectionFromCoordinateOffset({std::clamp(x, -1, 1), std::clamp(y, -1, 1)});
}

float GridLayoutHexagonFlatTop::GetAngleFromDirection(Direction direction) { return hexagonAngles[int(direction) & 7]; }

Direction GridLayoutHexagonFlatTop::GetDirectionFromAngle(float degrees) {
    // Adding 360 after fmod lifts negative angles: -30 becomes 330, and 330 / 60 gives index 5.
    // Sectors begin at multiples of 60, so 30 is the middle of the first.
    return AdjacencyDirections[int((std::fmod(degrees, 360.f) + 360) / 60) % 6];
}

GridIndex GridLayoutHexagonFlatTop::RotateGridIndexAroundOrigin(GridIndex offset, RotationDirection rotation) {
    auto [x, y] = offset;
    // A turn by 60 degrees: clockwise, Up (0, 1) becomes UpRight (1, 0), and the other formula
    // takes it back.
    return rotation == RotationDirection::Clockwise ? GridIndex{x + y, -x} : GridIndex{-y, x + y};
}
