/*
 * Builds the map of gaps and the links between cells, and answers where a way leads to or comes
 * from. Gap cells are added one at a time and joined into runs; a run is stored at the cells above
 * and below it, so that crossing it takes a single lookup.
 */
#include "GravityModel.h"

static constexpr CoordinateOffset up{0, 1}, down{0, -1};

void MappedGravityGaps::AddGap(GridIndex cell) {
    auto isInner = [&](GridIndex neighbour) {
        return layout.IsValidCoordinate(neighbour) && cells[neighbour].kind != Kind::Edge;
    };
    // The cell may have been the lower end of one run and the upper end of another. With a gap at
    // y 3 stored as 4 to 2, adding y 2 gives 4 to 1, a GapSize of 3.
    auto above = std::exchange(cells[cell].exit, {}), below = std::exchange(cells[cell].entrance, {});
    if (isInner(cell + up) && isInner(cell + down)) {
        GravityGapData gap{above ? above->SrcIndex : cell + up, below ? below->DstIndex : cell + down};
        cells[gap.SrcIndex].entrance = cells[gap.DstIndex].exit = gap;
        cells[cell].kind = Kind::Gap;
    } else {
        cells[cell].kind = Kind::Edge;
        // A run that has become joined to the border is no longer crossed, so its cells and ends
        // change with it.
        if (above) TurnIntoEdge(*above);
        if (below) TurnIntoEdge(*below);
    }
}

void MappedGravityGaps::TurnIntoEdge(GravityGapData gap) {
    for (GridIndex cell = gap.DstIndex; cell <= gap.SrcIndex; cell = cell + up) cells[cell].kind = Kind::Edge;
    cells[gap.SrcIndex].entrance.reset();
    cells[gap.DstIndex].exit.reset();
}

void GravityModel::ConnectCells() {
    // Each call appends, so a second one would list directions twice.
    for (GridIndex cell : layout.GridIndices())
        for (Direction direction : AllGravityData[cell].OutgoingDirections())
            if (auto next = layout.TryGetAdjacentGridIndexInDirection(cell, direction))
                AllGravityData[*next].incomingDirections.push_back(GridLayout::InverseDirection(direction));
}

void GravityModel::ConnectGaps() {
    // Nothing stops in a gap on its way down. This has to follow ConnectCells, which puts the
    // direction in.
    for (GridIndex cell : layout.GridIndices())
        if (Gaps.IsGapAt(cell)) EraseFirst(AllGravityData[cell].incomingDirections, Direction::Up);
}

std::optional<GridIndex> GravityModel::TryGetGridIndexInDirection(GridIndex cell, Direction direction) const {
    auto* gap = direction == Direction::Down ? Gaps.TryGetEntrance(cell) : nullptr;
    return gap ? gap->DstIndex : layout.TryGetAdjacentGridIndexInDirection(cell, direction);
}

GridIndex GravityModel::GetGridIndexFromIncomingDirection(GridIndex cell, Direction incoming) const {
    // The reverse of the jump down: with a gap from 4 to 2, arriving at 2 from above means coming
    // from 4.
    auto* gap = incoming == Direction::Up ? Gaps.TryGetExit(cell) : nullptr;
    return gap ? gap->SrcIndex : cell + GridLayout::GetCoordinateOffsetFromDirection(incoming);
}
