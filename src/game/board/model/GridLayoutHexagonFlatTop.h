#pragma once
#include "GridLayout.h"

// The geometry of a board of flat-topped hexagons in axial coordinates: each column stands half a cell higher than the
// one to its left.  No level uses it; the rules and the views work on the squares of GridLayout.
class GridLayoutHexagonFlatTop {
public:
    static constexpr std::array AdjacencyDirections = {Direction::UpRight,  Direction::Up,   Direction::UpLeft,
                                                       Direction::DownLeft, Direction::Down, Direction::DownRight};
    static constexpr std::array AllDirections = AdjacencyDirections;

    GridLayoutHexagonFlatTop(int width, int height) : Width(width), Height(height) {}

    int Width, Height;

    std::vector<GridIndex> GridIndices() const { return GridLayout(Width, Height).GridIndices(); }
    bool IsValidCoordinate(GridIndex cell) const { return GridLayout(Width, Height).IsValidCoordinate(cell); }
    std::optional<GridIndex> TryGetGridIndexAtPosition(float x, float y) const;
    std::optional<GridIndex> TryGetAdjacentGridIndexInDirection(GridIndex cell, Direction direction) const;
    std::pair<float, float> GetDimensions() const { return {Width, (Width - 1) * 0.5f + Height}; }

    // Right and Left lead to the nearest cell at the same height, two columns away, which counts as adjacent.
    static CoordinateOffset GetCoordinateOffsetFromDirection(Direction direction);
    static std::optional<Direction> GetDirectionFromCoordinateOffset(CoordinateOffset offset);
    static std::optional<Direction> GetDirectionOfGridIndex(GridIndex origin, GridIndex target);
    static bool IsAdjacentGridIndex(GridIndex origin, GridIndex target) {
        return GetDirectionFromCoordinateOffset(target - origin).has_value();
    }

    static float GetAngleFromDirection(Direction direction);
    static Direction GetDirectionFromAngle(float degrees);  // the nearest of the six
    static GridIndex RotateGridIndexAroundOrigin(GridIndex offset, RotationDirection rotation);  // by 60 degrees
};
