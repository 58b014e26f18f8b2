#pragma once
// Which way things fall on a board, cell by cell, and the holes that they fall through.  These are set while the
// board is built.
#include "game/board/model/GridEntity.h"
#include "game/board/model/GridLayout.h"

struct GravityData {
    Direction gravityDirection = Direction::Down;
    Few<Direction, 4> cascadeDirections = {};   // in which what cannot fall slides
    Few<Direction, 4> incomingDirections = {};  // where the neighbours are from which something may come here

    Few<Direction, 4> OutgoingDirections() const {
        Few<Direction, 4> all = {gravityDirection};
        std::ranges::for_each(cascadeDirections, [&](Direction direction) { all.push_back(direction); });
        return all;
    }
};

// A vertical run of gap cells: from the cell above it things fall to the cell below it.
struct GravityGapData {
    GridIndex SrcIndex, DstIndex;
    int GapSize() const { return SrcIndex.y - DstIndex.y; }
};

class MappedGravityGaps {
public:
    explicit MappedGravityGaps(const GridLayout& layout) : layout(layout), cells(layout) {}

    void AddGap(GridIndex cell);
    const GravityGapData* TryGetEntrance(GridIndex cell) const { return Pointer(cells[cell].entrance); }
    const GravityGapData* TryGetExit(GridIndex cell) const { return Pointer(cells[cell].exit); }
    bool IsGapAt(GridIndex cell) const { return cells[cell].kind == Kind::Gap; }  // one that things fall through

private:
    enum class Kind { Board, Gap, Edge };  // Edge: of a run that reaches the border, or an end of such a run
    struct Cell {
        Kind kind = Kind::Board;
        std::optional<GravityGapData> entrance, exit;  // the gap that begins or ends here
    };
    static const GravityGapData* Pointer(const std::optional<GravityGapData>& gap) { return gap ? &*gap : nullptr; }
    void TurnIntoEdge(GravityGapData gap);

    GridLayout layout;
    CellTable<Cell> cells;
};

class GravityModel {
public:
    explicit GravityModel(const GridLayout& layout) : Gaps(layout), AllGravityData(layout), layout(layout) {}

    void SetGravityDirectionAtGridIndex(GridIndex cell, Direction direction) { AllGravityData[cell] = {direction}; }
    void ConnectCells();  // once all directions are set
    void ConnectGaps();   // once all gaps are known, too

    // Where something comes to that goes in a direction, over gaps; nothing when it would leave the board.
    std::optional<GridIndex> TryGetGridIndexInDirection(GridIndex cell, Direction direction) const;
    // Where something comes from that arrives out of one of the cell's incoming directions.
    GridIndex GetGridIndexFromIncomingDirection(GridIndex cell, Direction incoming) const;

    MappedGravityGaps Gaps;
    CellTable<GravityData> AllGravityData;
    const GridLayout layout;

    // Large entities that have jumped a gap and were not stopped since: only a way that opens for their first cell
    // moves them.
    std::vector<NumericID> ledByOrigin;
};
