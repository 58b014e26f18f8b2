/*
 * Holds the size of a board and answers questions about its cells: which are on it, which lie side
 * by side and how directions turn. Functions that need no size are static. CellTable keeps one
 * value per cell in a flat array, column by column, the order in which GridIndices lists the
 * cells.
 */
#pragma once
// The geometry of a board of squares.  Whoever steps from cell to cell asks here.
#include "GridIndex.h"

#include <array>
#include <optional>
#include <span>
#include <vector>

enum class RotationDirection { Clockwise, CounterClockwise };

class GridLayout {
public:
    // Counterclockwise, a quarter turn apart. GetDirectionFromAngle uses a number of quarters as
    // the index, so the order matters.
    static constexpr std::array AdjacencyDirections = {Direction::Right, Direction::Up, Direction::Left,
                                                       Direction::Down};
    static constexpr std::array AllDirections = {Direction::Right,  Direction::UpRight,  Direction::Up,
                                                 Direction::UpLeft, Direction::Left,     Direction::DownLeft,
                                                 Direction::Down,   Direction::DownRight};

    GridLayout(int width, int height) : Width(width), Height(height) {}

    int Width, Height;

    std::vector<GridIndex> GridIndices() const;  // column by column, each bottom up
    bool IsValidCoordinate(GridIndex cell) const {
        return cell.x >= 0 && cell.y >= 0 && cell.x < Width && cell.y < Height;
    }
    std::optional<GridIndex> TryGetAdjacentGridIndexInDirection(GridIndex cell, Direction direction) const;

    static CoordinateOffset GetCoordinateOffsetFromDirection(Direction direction);
    static std::optional<Direction> GetDirectionFromCoordinateOffset(CoordinateOffset offset);  // of one step
    static std::optional<Direction> GetDirectionOfGridIndex(GridIndex origin, GridIndex target);
    // Diagonal neighbours are at distance 2 and do not count, nor does the cell itself, at 0.
    static bool IsAdjacentGridIndex(GridIndex origin, GridIndex target) {
        return (target - origin).ManhattanDistance() == 1;
    }

    static float GetAngleFromDirection(Direction direction) { return int(direction) * 45.f; }
    static Direction GetDirectionFromAngle(float degrees);  // the nearest of the four
    // Opposites lie four values apart: DownRight, 7, gives 11 % 8 = 3, UpLeft.
    static Direction InverseDirection(Direction direction) { return Direction((int(direction) + 4) % 8); }
    static Direction RotateDirection(Direction direction, RotationDirection rotation,
                                     std::span<const Direction> among = AllDirections);
    static ConnectionData RotateConnectionData(ConnectionData connections, RotationDirection rotation,
                                               std::span<const Direction> among = AllDirections);
    static GridIndex RotateGridIndexAroundOrigin(GridIndex offset, RotationDirection rotation);
};

// A value for each cell of a board.  Asking for one beside the board throws.
template<class T> class CellTable {
public:
    // The height is copied, so the table does not need the layout to live on. The items start as
    // T().
    explicit CellTable(const GridLayout& layout) : height(layout.Height), items(layout.Width * layout.Height) {}
    // In a table 4 high, cell (2, 1) is item 2 * 4 + 1 = 9. T cannot be bool, as std::vector<bool>
    // has no bool& to give.
    T& operator[](GridIndex cell) { return items.at(cell.x * height + cell.y); }
    const T& operator[](GridIndex cell) const { return items.at(cell.x * height + cell.y); }

private:
    int height;
    std::vector<T> items;
};
