/*
 * Defines the coordinates that board code computes with: cells are points, offsets are the steps
 * between them, and subtracting two cells gives the step that leads from the second to the first.
 * Directions are numbered so that tables and bit sets can be indexed by them.
 */
#pragma once
// Cells of a board, the steps between them and the eight directions.  x grows to the right, y grows upwards.
#include "base/Few.h"
#include "base/Fields.h"

// Counterclockwise from Right in steps of 45 degrees, as 0 to 7. The offset tables, the angles and
// the bits of ConnectionData rely on this order.
ENUM(Direction, Right, UpRight, Up, UpLeft, Left, DownLeft, Down, DownRight);

struct CoordinateOffset {
    int x = 0, y = 0;

    auto operator<=>(const CoordinateOffset&) const = default;
    CoordinateOffset operator-() const { return {-x, -y}; }
    CoordinateOffset operator+(CoordinateOffset other) const { return {x + other.x, y + other.y}; }
    CoordinateOffset operator*(int times) const { return {x * times, y * times}; }
    int ManhattanDistance() const { return std::abs(x) + std::abs(y); }
    void Describe(Fields& fields) {
        fields("x", x);
        fields("y", y);
    }
};

struct GridIndex {
    int x = 0, y = 0;

    // x is compared first, so (0, 5) comes before (1, 0).
    auto operator<=>(const GridIndex&) const = default;  // column by column, bottom up
    GridIndex operator+(CoordinateOffset offset) const { return {x + offset.x, y + offset.y}; }
    GridIndex operator-(CoordinateOffset offset) const { return *this + -offset; }
    CoordinateOffset operator-(GridIndex from) const { return {x - from.x, y - from.y}; }
    std::string ToString() const { return fmt::format("({}, {})", x, y); }
    void Describe(Fields& fields) {
        fields("x", x);
        fields("y", y);
    }
};

using GridIndexList = Few<GridIndex, 4>;

template<class List, class Item> bool Contains(const List& list, const Item& item) {
    return std::find(std::begin(list), std::end(list), item) != std::end(list);
}
// Removes one match at most; further equal items stay. False means that the list is unchanged.
template<class List, class Item> bool EraseFirst(List& list, const Item& item) {
    auto found = std::find(list.begin(), list.end(), item);
    if (found == list.end()) return false;
    list.erase(found);
    return true;
}

// A set of directions.
class ConnectionData {
public:
    ConnectionData() = default;
    ConnectionData(std::initializer_list<Direction> directions) {
        for (Direction direction : directions) Set(direction);
    }
    bool Get(Direction direction) const { return data >> int(direction) & 1; }
    // Bit n stands for the direction with value n: Right and Up give 1 | 4 = 5. Setting a
    // direction twice changes nothing.
    void Set(Direction direction) { data |= 1 << int(direction); }
    void Unset(Direction direction) { data &= ~(1 << int(direction)); }
    int Data() const { return data; }
    bool operator==(const ConnectionData&) const = default;

private:
    int data = 0;
};
