#pragma once
// The tray that the board lies in, as if cut out for its cells: any outline and any hole has its rim.  Each cell, and
// each gap beside one, shows the pieces that fit its neighbours.  They are cut from two pictures: "board-island", one
// cell by itself, and "board-hole", one gap with cells all round it.
#include "engine/Scene.h"
#include "game/board/model/GridIndex.h"

class FullSizeLinkedSegmentView : public Component {
public:
    // "Tile..." by the side of the cell that they border, "Gap..." by the sides of the gap that they line.  An edge has
    // a middle and two ends, which turn a corner or go straight on.
    // clang-format off
    enum class SegmentType {
        Empty,
        TileEdgeRightMid, TileEdgeRightCornerUp, TileEdgeRightStraightUp, TileEdgeRightCornerDown, TileEdgeRightStraightDown,
        TileEdgeUpMid, TileEdgeUpCornerLeft, TileEdgeUpStraightLeft, TileEdgeUpCornerRight, TileEdgeUpStraightRight,
        TileEdgeLeftMid, TileEdgeLeftCornerUp, TileEdgeLeftStraightUp, TileEdgeLeftCornerDown, TileEdgeLeftStraightDown,
        TileEdgeDownMid, TileEdgeDownCornerLeft, TileEdgeDownStraightLeft, TileEdgeDownCornerRight, TileEdgeDownStraightRight,
        TileCornerUpRight, TileCornerUpLeft, TileCornerDownLeft, TileCornerDownRight,
        GapCornerUpRight, GapCornerUpLeft, GapCornerDownLeft, GapCornerDownRight,
        GapEdgeLeftRightUp, GapEdgeLeftRightDown, GapEdgeUpDownLeft, GapEdgeUpDownRight, GapAllEdges,
        TileFill, TileInnerCornerUpRight, TileInnerCornerUpLeft, TileInnerCornerDownLeft, TileInnerCornerDownRight
    };
    // clang-format on

    void CalculateViewSegments(std::span<const GridIndex> cells);
    void AddAndRecalculateIndex(GridIndex cell);
    void RemoveAndRecalculateIndex(GridIndex cell);
    std::set<SegmentType> At(GridIndex place) const;

    void Draw(Painter& painter, const Rect& rect) override;

    struct Piece;

private:
    void Recalculate();
    std::vector<const Piece*> ChoosePieces(GridIndex place) const;

    std::set<GridIndex> boardTileGridIndices;
    std::map<GridIndex, std::vector<const Piece*>> segmentViews;
};
