/*
 * Checks the hexagonal layout's directions, angles and rotations against one another, then its
 * mapping from positions to cells.
 */
#include "game/board/model/GridLayoutHexagonFlatTop.h"

#include <gtest/gtest.h>

using Hexagons = GridLayoutHexagonFlatTop;

TEST(HexagonalLayout, AgreesOnOffsetsAnglesAndRotations) {
    GridIndex neighbour = {1, 0};
    for (Direction direction : Hexagons::AdjacencyDirections) {
        EXPECT_EQ(Hexagons::GetDirectionOfGridIndex({0, 0}, neighbour), direction);
        float angle = Hexagons::GetAngleFromDirection(direction);
        // Neighbours lie 60 degrees apart, so 29 stays just within half a sector; the full turn
        // back tests wrapping.
        for (float turn : {-360 - 29, 0, 29}) EXPECT_EQ(Hexagons::GetDirectionFromAngle(angle + turn), direction);
        GridIndex next = Hexagons::RotateGridIndexAroundOrigin(neighbour, RotationDirection::CounterClockwise);
        EXPECT_EQ(Hexagons::RotateGridIndexAroundOrigin(next, RotationDirection::Clockwise), neighbour);
        neighbour = next;
    }
    EXPECT_FALSE(Hexagons::IsAdjacentGridIndex({0, 0}, {1, 1}));
}

TEST(HexagonalLayout, RaisesEachColumnByHalfACell) {
    Hexagons layout(3, 2);
    // Column 2 starts at height 1, so 2.9 falls into its row 1; column 1 starts at 0.5, above 0.4.
    EXPECT_EQ(layout.TryGetGridIndexAtPosition(2.9f, 2.9f), (GridIndex{2, 1}));
    EXPECT_FALSE(layout.TryGetGridIndexAtPosition(1.5f, 0.4f));
    EXPECT_FALSE(layout.TryGetAdjacentGridIndexInDirection({0, 0}, Direction::DownRight));
    EXPECT_EQ(layout.GetDimensions(), std::pair(3.0f, 3.0f));
}
