/*
 * Moves what falls on a board by one step. It first works out which ways are open from each cell,
 * offers these as moves, and then carries out one after another until none is left. Falls go
 * before slides, and each move opens cells that it leaves to those behind and closes those that it
 * takes. The model is only read; the moves are returned with the entities as they stood before.
 * What carries over to the next step is the gravity model's list of large entities that have
 * jumped.
 */
#include "GravitySolver.h"

#include "game/board/model/MappedGridEntities.h"

namespace {
// Which cells may be moved to, in the order in which they were first offered, and from where.
class MoveCandidates {
public:
    explicit MoveCandidates(const GridLayout& layout) : mappedIndices(layout) {}

    bool Any() const { return !orderedCandidates.empty(); }
    GridIndex First() const { return orderedCandidates.front(); }
    const GridIndexList& SourcesOf(GridIndex destination) const { return mappedIndices[destination]; }

    void Add(GridIndex source, GridIndex destination) {
        GridIndexList& sources = mappedIndices[destination];
        // The order holds a destination at most once. After a removal by source, the sources left
        // over keep it out of the order, even when another is added.
        if (sources.empty()) orderedCandidates.push_back(destination);
        if (!Contains(sources, source)) sources.push_back(source);
    }
    void Remove(GridIndex source, GridIndex destination) {  // then its other sources wait for the next step, too
        if (EraseFirst(mappedIndices[destination], source)) EraseFirst(orderedCandidates, destination);
    }
    void Remove(GridIndex destination) {
        mappedIndices[destination].clear();
        EraseFirst(orderedCandidates, destination);
    }

private:
    CellTable<GridIndexList> mappedIndices;
    std::vector<GridIndex> orderedCandidates;
};

class GravitySolver {
public:
    GravitySolver(GravityModel& gravity, const GridEntityModel& model)
        : gravity(gravity),
          layout(gravity.layout),
          model(model),
          ledByOriginBefore(gravity.ledByOrigin),
          cells(layout),
          movers(layout),
          moved(layout),
          falling(layout),
          cascading(layout) {}

    // A stack falls together within one call: with entities that block each other at y 3, 2 and 1
    // above an empty cell, only 1 to 0 is offered at first. That move opens 1 for the one at 2,
    // and the next opens 2 for the one at 3.
    std::vector<EntityMovementData> Solve(RandomNumberProvider& random) {
        // The order matters: the two steps after this one take away from the directions that it
        // fills in, and CloseSlides needs to know which cells are blocked. Candidates come last,
        // from what is still open.
        PopulateOpenDirections();
        CloseHoles();
        EvaluateMovementBlockers();
        if (anySlides) CloseSlides();
        PopulateMovementCandidates();
        moved = movers;
        std::vector<EntityMovementData> moves;
        while (falling.Any() || cascading.Any()) {
            // Asked anew in each round, so a fall that a slide has opened goes before the next
            // slide.
            bool falls = falling.Any();
            MoveCandidates& candidates = falls ? falling : cascading;
            GridIndex destination = candidates.First();
            auto& sources = candidates.SourcesOf(destination);
            // Copied, because removing the destination clears the list that sources refers to. A
            // random number is drawn only when there is a choice.
            GridIndex source = sources[sources.size() > 1 ? random.Next(sources.size()) : 0];
            candidates.Remove(destination);
            auto* mover = movers.At(source);
            auto offset = mover ? FindOffset(*mover, source, destination) : std::nullopt;
            // The destination is already struck off, so it is not tried again unless a later move
            // offers it.
            if (!offset) continue;
            // This must come before UpdateConnections, which may offer cells that the mover has
            // just left; removing its way afterwards would take those offers back.
            if (mover->MultiCell()) RemoveWay(*mover, *offset, candidates);
            UpdateConnections(*mover, *offset);
            moves.push_back(
                {*mover, *offset, falls ? EntityMovementCause::GravityFall : EntityMovementCause::GravityCascade});
        }
        return moves;
    }

private:
    struct Cell {
        // No value means that nothing which falls holds the cell; an empty list means that what is
        // there cannot move.
        std::optional<Few<Direction, 4>> openDirections;  // in which that may still move which falls from here
        bool isBlocked = false;                           // by something that does not fall
        bool isFallPath = false;
        bool isTouched = false;  // something came or went: nothing leaves any more in this step
    };

    bool IsOpen(GridIndex cell) const { return cells[cell].openDirections && !cells[cell].openDirections->empty(); }
    bool IsOpen(GridIndex cell, Direction direction) const {
        return cells[cell].openDirections && Contains(*cells[cell].openDirections, direction);
    }
    void CloseDirection(GridIndex cell, Direction direction) {
        if (auto& open = cells[cell].openDirections) EraseFirst(*open, direction);
    }
    bool IsSlide(GridIndex cell, Direction direction) const {
        return Contains(gravity.AllGravityData[cell].cascadeDirections, direction);
    }
    template<class Visit> void ForEachWayTo(GridIndex cell, Visit visit) const {  // (from where, in which direction)
        for (Direction incoming : gravity.AllGravityData[cell].incomingDirections) {
            GridIndex source = cell + GridLayout::GetCoordinateOffsetFromDirection(incoming);
            // Something large may stand in the gap itself and is then the next to arrive. Only
            // when the neighbouring cell holds no mover does the way start above the gap.
            if (!movers.At(source)) source = gravity.GetGridIndexFromIncomingDirection(cell, incoming);
            visit(source, GridLayout::InverseDirection(incoming));
        }
    }

    // ---- Which moves are open ----

    void PopulateOpenDirections() {
        for (const GridEntity& mover : model.EntitiesWithRule(GridEntityRuleID::FallsWithGravity)) {
            movers.Add(mover, mover.GridIndices);
            for (GridIndex cell : mover.BlockingIndices(layout)) {
                auto& open = cells[cell].openDirections.emplace();
                // Ways that leave the board are not listed, so an open direction can be followed
                // later without asking again whether it leads anywhere.
                for (Direction direction : gravity.AllGravityData[cell].OutgoingDirections())
                    if (gravity.TryGetGridIndexInDirection(cell, direction)) open.push_back(direction);
                anySlides |= !gravity.AllGravityData[cell].cascadeDirections.empty();
            }
        }
    }

    // While a large entity stands in a hole, nothing follows it.
    void CloseHoles() {
        for (const GridEntity& mover : model.EntitiesWithRule(GridEntityRuleID::FallsWithGravity))
            for (GridIndex cell : mover.GridIndices) {
                // With a gap at y 3 and 2 and a mover's cell at 2, the climb ends at 4, and
                // whatever falls from there is held. The climb stays on the board, as a gap has a
                // board cell above it. The mover's own cells above the gap keep their directions.
                if (!gravity.Gaps.IsGapAt(cell)) continue;
                while (gravity.Gaps.IsGapAt(cell)) cell = cell - down;
                if (movers.At(cell) != &mover) cells[cell].openDirections.reset();
            }
    }

    void EvaluateMovementBlockers() {
        for (const GridEntity& blocker : model.EntitiesWithRule(GridEntityRuleID::BlocksMove)) {
            bool falls = model.HasRule(blocker, GridEntityRuleID::FallsWithGravity);
            for (GridIndex cell : blocker.BlockingIndices(layout)) {
                cells[cell].isBlocked |= !falls;
                // Blockers that fall close their cells as well; UpdateConnections opens these
                // again once they have left. Only the others mark the cell as blocked for the
                // whole step.
                ForEachWayTo(cell, [&](GridIndex source, Direction direction) { CloseDirection(source, direction); });
            }
        }
    }

    // Nothing slides into the path of a fall, nor away from something that comes after it.
    void CloseSlides() {
        // Spawners count too, since what they bring in will fall along the same path.
        for (auto rule : {GridEntityRuleID::FallsWithGravity, GridEntityRuleID::SpawnsEntities})
            for (const GridEntity& entity : model.EntitiesWithRule(rule))
                std::ranges::for_each(entity.GridIndices, [&](GridIndex cell) { MarkFallPath(cell); });
        for (GridIndex cell : layout.GridIndices())
            if (cells[cell].isFallPath)
                ForEachWayTo(cell, [&](GridIndex source, Direction direction) {
                    if (IsSlide(source, direction)) CloseDirection(source, direction);
                });

        // Gathered first and closed afterwards: closing a slide at once could make a cell look
        // stuck and change the answer for the cells tested after it.
        std::vector<GridIndex> followed;
        for (GridIndex cell : layout.GridIndices()) {
            bool isFollowed = false;
            ForEachWayTo(cell, [&](GridIndex source, Direction) {
                auto* mover = movers.At(source);
                isFollowed |=
                    mover && IsOpen(source) && CanMoveInAnyDirection(*mover) && !Contains(mover->GridIndices, cell);
            });
            if (isFollowed) followed.push_back(cell);
        }
        for (GridIndex cell : followed)
            for (Direction slide : gravity.AllGravityData[cell].cascadeDirections) CloseDirection(cell, slide);
    }

    void MarkFallPath(GridIndex start) {
        // A marked cell ends the walk, as the rest of its path was walked before; this also stops
        // it where directions lead in a circle. Gaps are jumped.
        for (std::optional cell = start; cell && !cells[*cell].isFallPath && !cells[*cell].isBlocked;
             cell = gravity.TryGetGridIndexInDirection(*cell, gravity.AllGravityData[*cell].gravityDirection))
            cells[*cell].isFallPath = true;
    }

    bool CanMoveInAnyDirection(const GridEntity& entity) const {  // as a whole
        // The cells are compared in pairs, and each pair needs a direction that is open to both. A
        // single cell has no pair and passes.
        for (GridIndex a : entity.GridIndices)
            for (GridIndex b : entity.GridIndices)
                if (a < b
                    && std::ranges::none_of(
                        GridLayout::AllDirections,
                        [&](Direction direction) { return IsOpen(a, direction) && IsOpen(b, direction); }))
                    return false;
        return true;
    }

    void PopulateMovementCandidates() {
        // The cells' order on the layout sets the order of the first offers, and so which
        // destination is served first.
        for (GridIndex cell : layout.GridIndices())
            for (Direction direction : gravity.AllGravityData[cell].OutgoingDirections())
                if (IsOpen(cell, direction))
                    (direction == gravity.AllGravityData[cell].gravityDirection ? falling : cascading)
                        .Add(cell, *gravity.TryGetGridIndexInDirection(cell, direction));
    }

    // ---- Moving ----

    std::optional<CoordinateOffset> FindOffset(const GridEntity& mover, GridIndex source, GridIndex destination) {
        Direction direction = *GridLayout::GetDirectionOfGridIndex(source, destination);
        // Over a gap this is the whole jump: from y 4 to 2 the step is -2.
        CoordinateOffset step = destination - source;
        if (!mover.MultiCell()) return IsOpen(mover.Origin(), direction) ? std::optional(step) : std::nullopt;
        if (cells[mover.Origin()].isTouched) return {};  // it has moved
        GridIndexList front = FrontOf(mover, direction);
        // The list from before the step is asked, because the current one changes as entities
        // move. A way that opened for another cell is passed over here without touching the list,
        // so the mover still waits for its first cell.
        if (Contains(ledByOriginBefore, mover.ID) && Contains(front, mover.Origin()) && source != mover.Origin())
            return {};

        int gapSize = direction == Direction::Down ? LargestStepDown(front) : 1;
        auto offset = FindOffsetOfLarge(mover, front, direction, step, gapSize);
        // Erased before it is added again, so an id stands in the list once. An entity that was
        // stopped is dropped from it, and one that moves on by a plain step keeps its place.
        if (!offset || gapSize > 1) EraseFirst(gravity.ledByOrigin, mover.ID);
        if (offset && gapSize > 1) gravity.ledByOrigin.push_back(mover.ID);
        return offset;
    }

    GridIndexList FrontOf(const GridEntity& entity, Direction direction) const {
        GridIndexList front;
        for (GridIndex cell : entity.GridIndices) {
            auto next = gravity.TryGetGridIndexInDirection(cell, direction);
            // For an entity at y 5 and 4 that goes down, the front is its cells at 4. Those at 5
            // lead to its own cells and need no open way.
            if (!next || !Contains(entity.GridIndices, *next)) front.push_back(cell);
        }
        return front;
    }

    // A large entity goes when all of its front can.  Over a gap it jumps as a whole, which lengthens the offset.  The
    // last of several rows then still stands in the gap, and follows in the next step:
    //
    //     L L      . .      . .
    //     L L      . .      . .
    //     - -  ->  L L  ->  - -    the gap
    //     . .      L L      L L
    //     . .      . .      L L
    std::optional<CoordinateOffset> FindOffsetOfLarge(const GridEntity& mover, const GridIndexList& front,
                                                      Direction direction, CoordinateOffset offset, int gapSize) const {
        if (!std::ranges::all_of(front, [&](GridIndex cell) { return IsOpen(cell, direction); })) return {};
        if (gapSize > 1) {
            auto [lowest, highest] = std::ranges::minmax(mover.GridIndices, {}, &GridIndex::y);
            int rows = highest.y - lowest.y + 1;
            // In the picture, let the rows be at y 5 and 4 and the gap at 3. GapSize is 2, so the
            // length starts at 2 - 1 + 2 = 3, and the offset becomes 1 - 3 = -2: the rows land on
            // 3 and 2.
            auto length = FindJumpLength(mover, rows - 1 + gapSize);
            if (!length || !WasRoomBelow(mover, front, rows, *length) || !IsRoomReachable(mover, front, rows, *length))
                return {};
            offset.y = 1 - *length;
        }
        auto canGo = [&](GridIndex cell) {
            return IsFree(cell + offset, mover) && OvertakesNobody(cell, offset, mover);
        };
        return std::ranges::all_of(mover.GridIndices, canGo) ? std::optional(offset) : std::nullopt;
    }

    // On its way down, where it jumps.
    bool OvertakesNobody(GridIndex cell, CoordinateOffset offset, const GridEntity& entity) const {
        // Only the cells between start and end are looked at, so a step of one row or a move to
        // the side has none. With an offset of -2 it is the one cell below.
        for (int way = 1; way < -offset.y; ++way)
            if (auto* other = moved.At(cell + down * way); other && other != &entity) return false;
        return true;
    }

    // Nobody else is there, or came there in this step.
    bool IsFree(GridIndex cell, const GridEntity& entity) const {
        if (!layout.IsValidCoordinate(cell)) return false;
        auto* other = moved.At(cell);
        // Even a blocked gap cell will do, because the top row of a jump may have to stand there
        // for a step.
        return (!other || other == &entity) && (!cells[cell].isBlocked || gravity.Gaps.IsGapAt(cell));
    }

    int StepDownFrom(GridIndex cell) const {
        auto* gap = gravity.Gaps.TryGetEntrance(cell);
        return gap ? gap->GapSize() : 1;
    }

    int LargestStepDown(const GridIndexList& front) const {
        // Columns may differ: when one stands above a gap with a step of 2 and the other has a
        // step of 1, the whole entity goes by 2.
        int largest = 1;
        for (GridIndex cell : front) largest = std::max(largest, StepDownFrom(cell));
        return largest;
    }

    // How far to go until none of its cells is in a gap; nothing when that is beside the board.
    std::optional<int> FindJumpLength(const GridEntity& entity, int length) const {
        // A cell that would end in a gap goes on to the far side and lengthens the way for all, so
        // the rounds repeat until one changes nothing. Rows at y 9 and 8 with gaps at 7 and 5
        // start with 3 and end with 5.
        for (int before = 0; before != length;) {
            before = length;
            for (GridIndex cell : entity.GridIndices) {
                int way = 0;
                while (way < length) {
                    way += StepDownFrom(cell + down * way);
                    if (!layout.IsValidCoordinate(cell + down * way)) return {};
                }
                length = way;
            }
        }
        return length;
    }

    // Whether, when this step began, as many cells were free below each cell of the front as the entity has rows.  What
    // falls within the gap's height needs a place, too.
    bool WasRoomBelow(const GridEntity& entity, const GridIndexList& front, int rows, int length) const {
        for (GridIndex start : front)
            for (auto [cell, free] = std::pair(start, 0); free < rows; cell = cell + down * StepDownFrom(cell)) {
                if (!layout.IsValidCoordinate(cell)) return false;
                auto* other = movers.At(cell);
                // Only the last cells of the way count as room; an occupied one is not counted,
                // and the search goes on below it. With a length of 3, two rows and a start at y
                // 4, the cells at 2 and 1 count if nothing is there.
                if (start.y - cell.y > length - rows)
                    free += !other && !cells[cell].isBlocked;
                else if (other && other != &entity)
                    --free;
            }
        return true;
    }

    // Whether that room is still there and can be reached: else the entity would be left hanging in the gap.
    bool IsRoomReachable(const GridEntity& entity, const GridIndexList& front, int rows, int length) const {
        for (GridIndex start : front)
            for (auto [cell, free] = std::pair(start, 0); free < rows; cell = cell + down) {
                if (!layout.IsValidCoordinate(cell)) return false;
                auto* other = moved.At(cell);
                if (other == &entity) continue;
                // Another large entity in the way ends the search, whereas a small one only costs
                // a cell in the count.
                if (other && other->MultiCell()) return false;
                if (gravity.Gaps.IsGapAt(cell)) continue;
                auto& data = gravity.AllGravityData[cell];
                // Where something may come in from another side, or things fall another way, the
                // room counted here could be taken by others, so the jump is not made.
                bool isPassedFromSide = data.gravityDirection != Direction::Down || data.incomingDirections.size() > 1;
                if (cells[cell].isBlocked || isPassedFromSide) return false;
                if (start.y - cell.y > length - rows)
                    free += !other;
                else if (other)
                    --free;
            }
        return true;
    }

    static void RemoveWay(const GridEntity& mover, CoordinateOffset offset, MoveCandidates& candidates) {
        // Just the sign of each part, to walk the way cell by cell. An offset of -2 strikes the
        // cells one and two below each of the mover's own; a level slide strikes none.
        CoordinateOffset step{std::clamp(offset.x, -1, 1), std::clamp(offset.y, -1, 1)};
        for (GridIndex cell : mover.GridIndices)
            for (int i = 1; i <= std::abs(offset.y); ++i) candidates.Remove(cell + step * i);
    }

    // What the mover leaves is open to those behind it, but not what it takes.
    void UpdateConnections(const GridEntity& mover, CoordinateOffset offset) {
        // Only the table moves on. The mover keeps its old cells, which the loop below still reads
        // as those it leaves.
        moved.Move(mover, offset);
        for (GridIndex left : mover.GridIndices) {
            GridIndex taken = left + offset;
            cells[left].isTouched = cells[taken].isTouched = true;
            // Its other slides must go as well, or the cell that it has left would be drawn as a
            // source again.
            if (cells[left].openDirections)
                for (Direction direction : *cells[left].openDirections)
                    cascading.Remove(left, *gravity.TryGetGridIndexInDirection(left, direction));
            // A cell that another part of the mover comes into stays closed. With rows at 5 and 4
            // and an offset of -1, only 5 becomes free, as the upper row takes 4. Gap cells are
            // not opened either, since nothing is to stop there.
            if (!Contains(mover.GridIndices, left - offset) && !gravity.Gaps.IsGapAt(left))
                ForEachWayTo(left,
                             [&](GridIndex source, Direction direction) { AddConnections(source, left, direction); });
            ForEachWayTo(taken,
                         [&](GridIndex source, Direction direction) { RemoveConnections(source, taken, direction); });
        }
    }

    void AddConnections(GridIndex from, GridIndex to, Direction direction) {
        // What has moved does not go twice in a step, and a cell without a mover has nothing to
        // send.
        if (cells[from].isTouched || !cells[from].openDirections) return;
        cells[from].openDirections->push_back(direction);
        // Only falls are offered. A slide that opens during the step is noted as open but does not
        // become a candidate, and neither does a way between two cells of one entity.
        if (movers.At(from) != movers.At(to) && direction == gravity.AllGravityData[from].gravityDirection)
            falling.Add(from, to);
    }

    void RemoveConnections(GridIndex from, GridIndex to, Direction direction) {
        if (!cells[from].openDirections) return;
        EraseFirst(*cells[from].openDirections, direction);
        // Ways inside one entity were never offered, so there is nothing to take back.
        if (movers.At(from) == movers.At(to)) return;
        if (direction == gravity.AllGravityData[from].gravityDirection) falling.Remove(from, to);
        if (IsSlide(from, direction)) cascading.Remove(from, to);
    }

    static constexpr CoordinateOffset down{0, -1};

    GravityModel& gravity;
    const GridLayout& layout;
    const GridEntityModel& model;
    const std::vector<NumericID> ledByOriginBefore;  // when this step began
    CellTable<Cell> cells;
    // The first stays as it was when the step began and tells who a source cell belongs to; the
    // second tells which cells are taken now.
    MappedGridEntities movers, moved;  // before and after the moves so far
    MoveCandidates falling, cascading;
    bool anySlides = false;
};
}

std::vector<EntityMovementData> SolveGravity(GravityModel& gravity, const GridEntityModel& model,
                                             RandomNumberProvider& random) {
    // A solver serves for one step, as its tables describe the board at the start of that step.
    return GravitySolver(gravity, model).Solve(random);
}
