// Entities that move by other means than falling, leave the board, or feel others fall.
#include "game/board/content/BoardContent.h"
#include "game/board/objectives/SpawnerGoals.h"
#include "game/board/rules/GridAction.h"

namespace {
// Looks through the row turns recorded on the given stage. HasMoved passes the previous stage, the
// row mover the current one.
bool IsInTurningRow(const GridEntity& entity, const GridResolutionStage& stage) {
    for (auto& row : stage.All<FixedEntityGroupMovementData>())
        for (const GroupMovementData& group : row.movementGroups)
            if (Contains(group.Entities, entity)) return true;
    return false;
}

// A token leaves the board where no board is left below it.
struct GridActionCanUseTokenExitRule : IGridAction {
    Name boardTileTemplateId;
    bool checkSelfWithoutMoving = false;  // else only one that has just moved leaves
    void Describe(Fields& fields) override {
        fields("boardTileTemplateId", boardTileTemplateId);
        fields("checkSelfWithoutMoving", checkSelfWithoutMoving);
    }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // The move is looked for on the previous stage, so a token that arrived there leaves one
        // stage later.
        if (!checkSelfWithoutMoving && !HasMoved(self, resolver.PreviousResolutionStage())) return;
        // Without a cell below, the test that follows is skipped and the token leaves.
        auto below = resolver.Layout.TryGetAdjacentGridIndexInDirection(self.Origin(), Direction::Down);
        // Two things keep the token: a board tile in the cell below, or a gap entrance at its own
        // cell, through which it can go on falling.
        if (below
            && (stage.model.FindAt(*below, boardTileTemplateId)
                || resolver.GravityModel.Gaps.TryGetEntrance(self.Origin())))
            return;
        stage.AddResolutionAction(EntityRemovedData{.entity = self,
                                                    .sourceEntityID = self.ID,
                                                    .SourceIndex = self.Origin(),
                                                    .RemovalCause = EntityRemovalCause::Dropped},
                                  resolver.GetScore(self.GridEntityTemplateID, ScoreType::TokenRemoved));
    }

    static bool HasMoved(const GridEntity& self, const GridResolutionStage* previous) {
        // On the first stage nothing has moved yet, so only checkSelfWithoutMoving lets a token
        // leave there.
        if (!previous) return false;
        for (auto& moved : previous->All<EntityMovementData>())
            if (moved.entity == self) return true;
        // A turning row is recorded as groups and not as single movements, so it needs a search of
        // its own.
        return IsInTurningRow(self, *previous);
    }
};

// Reports what the last pull of gravity let land on the entity, or pass through it.
template<bool passesThrough> struct ReportFalls : IGridAction {
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // An entity that moves in this stage itself reports nothing, since its blocking cells
        // would be compared with falls while it changes place.
        for (auto& moved : stage.All<EntityMovementData>())
            if (moved.entity == self) return;

        const GridIndexList blocked = self.BlockingIndices(resolver.Layout, true);
        std::vector<GridIndex> touched;
        // A fall lands on the entity when the cell at y - 1 is one of its blocking cells: with
        // (3,4) blocked, a token coming to (3,5) is noted. Passing through needs the cell itself,
        // here (3,4). The list keeps the token's cell, and keeps it twice if two falls end there.
        auto note = [&](GridIndex cell) {
            if (Contains(blocked, passesThrough ? cell : cell + CoordinateOffset{0, -1})) touched.push_back(cell);
        };
        // The recorded entity still has its cells from before the fall, so the offset is added to
        // get where each of them ends.
        for (auto& fall : stage.All<EntityMovementData>())
            if (fall.cause == EntityMovementCause::GravityFall)
                for (GridIndex cell : fall.entity.GridIndices) note(cell + fall.offset);
        // Only the passing form looks at rows turned in the previous stage; the cells their groups
        // moved to count as touched.
        if (auto* previous = resolver.PreviousResolutionStage(); passesThrough && previous)
            for (auto& row : previous->All<FixedEntityGroupMovementData>())
                for (const GroupMovementData& group : row.movementGroups) note(group.DestinationIndex);
        // A spawn with a direction is noted by its spawner's cell, not by the cell where the token
        // appears.
        for (auto& spawn : stage.All<EntitySpawnData>())
            if (spawn.spawnDirection) note(spawn.spawner.Origin());
        if (!touched.empty()) stage.AddResolutionAction(CushionFallViewData{self, std::move(touched)});
    }
};
struct GridActionCushionFall : ReportFalls<false> {};
struct GridActionPassThrough : ReportFalls<true> {};

// An activated entity jumps onto a target drawn from the whole board.
struct GridActionLeapToTarget : IGridAction {
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // Done before the search, so the activation is cleared even when no target is found.
        ClearActivation(self, stage);
        auto candidates = Candidates(stage);
        // Without candidates the entity is its own target: a movement by (0,0) is still recorded,
        // and nothing is removed.
        SpawnTarget target = candidates.empty() ? SpawnTarget{self, {}} : DrawSpawnTarget(candidates, stage);
        GridIndex destination = target.drawn.Origin();
        // The movement holds an offset, not a cell: from (1,4) to (5,2) it is (4,-2).
        stage.AddResolutionAction(EntityMovementData{self, destination - self.Origin(), EntityMovementCause::LeapTo});
        if (target.replaced)
            stage.AddResolutionAction(EntityRemovedData{.entity = target.replaced,
                                                        .sourceEntityID = target.replaced.ID,
                                                        .SourceIndex = destination,
                                                        .RemovalCause = EntityRemovalCause::DestroyedByLeap});
    }

    static std::vector<GridEntity> Candidates(const GridResolutionStage& stage) {
        std::vector<GridEntity> candidates;
        // Left out are entities that this stage already removes or spawns upon, and those whose
        // origin is among its LeapTargets.
        for (const GridEntity& entity : stage.model.EntitiesWithRule(GridEntityRuleID::ValidTokenSpawnTarget))
            if (!stage.WillEntityBeRemoved(entity) && !IsSpawnedUpon(entity, stage)
                && !Contains(stage.LeapTargets, entity.Origin()))
                candidates.push_back(entity);
        return candidates;
    }
};

// Turns the entity's whole row by one cell, like a belt, or bumps against what holds the row.
struct GridActionMoveAllTokensInRow : IGridAction {
    // Only Turn reads this list, so an entity named here can still hold the row through HoldsRow.
    std::vector<Name> entityIDsToIgnore;  // stay where they are
    std::vector<Name> forbiddenIDs;       // hold the row
    std::vector<Name> conflictingIDs;     // hold it when they face the other way
    Name gapEntityID;                     // on cells that the row leaps over
    void Describe(Fields& fields) override {
        fields("entityIDsToIgnore", entityIDsToIgnore);
        fields("forbiddenIDs", forbiddenIDs);
        fields("conflictingIDs", conflictingIDs);
        fields("gapEntityID", gapEntityID);
    }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // With two movers in one row, the first turn carries the second along in its groups. The
        // second finds itself there and stops, so the row doesn't turn twice.
        if (IsInTurningRow(self, stage)) return;
        // Any direction but Right, or none at all, turns the row to the left.
        int step = stage.model.TryGetProperty(Property::Direction, self) == Direction::Right ? 1 : -1;
        if (auto chain = Chain(self, step, resolver))
            stage.AddResolutionAction(FixedEntityGroupMovementData{Turn(*chain, step, stage.model), self});
        else
            stage.AddResolutionAction(RowMoverBumpData{self});
    }

    // The cells of the row from the entity's own on, or nothing when something holds the row.
    std::optional<std::vector<GridIndex>> Chain(const GridEntity& self, int step, const GridResolver& resolver) const {
        auto& model = resolver.CurrentResolutionStage().model;
        const int width = resolver.Layout.Width;
        // The own cell goes in unchecked: neither a gap nor an entity on it can hold the row.
        std::vector<GridIndex> chain = {self.Origin()};
        for (int i = 1; i < width; ++i) {
            // Adding width keeps the left operand of % from going negative. In a row of 9, from x
            // = 1 with step -1, i = 3 gives (1 - 3 + 9) % 9 = 7.
            GridIndex cell{(self.Origin().x + i * step + width) % width, self.Origin().y};
            // Tested before HoldsRow, so whatever stands on a gap cell can't hold the row.
            if (model.FindAt(cell, gapEntityID)) continue;
            for (const GridEntity& entity : model.At(cell))
                if (HoldsRow(entity, self, model)) return {};
            chain.push_back(cell);
        }
        return chain;
    }

    bool HoldsRow(const GridEntity& entity, const GridEntity& self, const GridEntityModel& model) const {
        // Board tiles may cover several cells without holding the row; other multi-cell entities
        // can't be turned cell by cell.
        static const Name boardTile = "BoardTile";
        if (entity.MultiCell() && entity.GridEntityTemplateID != boardTile) return true;
        if (Contains(forbiddenIDs, entity.GridEntityTemplateID)) return true;
        return Contains(conflictingIDs, entity.GridEntityTemplateID) && model.HasProperty(Property::Direction, entity)
               && model.GetProperty(Property::Direction, entity) != model.GetProperty(Property::Direction, self);
    }

    std::vector<GroupMovementData> Turn(const std::vector<GridIndex>& chain, int step,
                                        const GridEntityModel& model) const {
        std::vector<GroupMovementData> groups;
        // Each cell passes its entities to the next one in the chain and the last to the first. In
        // a row of 5, from x = 3 to the right, the chain is 3, 4, 0, 1, 2, and 2 moves to 3.
        for (std::size_t i = 0; i < chain.size(); ++i) {
            GroupMovementData group{{}, chain[i], chain[(i + 1) % chain.size()]};
            // True where the way to the next cell runs against the step, as at the edge: from 4 to
            // 0 with step 1 gives -4. A leap over a gap from 2 to 4 gives 2 and is an ordinary
            // move.
            group.IsTeleporting = (group.DestinationIndex.x - group.StartIndex.x) * step < 0;
            for (const GridEntity& entity : model.At(chain[i]))
                if (!Contains(entityIDsToIgnore, entity.GridEntityTemplateID)) group.Entities.push_back(entity);
            // Cells with nothing to move add no group, so an empty cell still serves as a
            // destination only.
            if (!group.Entities.empty()) groups.push_back(std::move(group));
        }
        return groups;
    }
};
}

void AddMovementActions(GridActionTypes& types) {
    types.Add<GridActionCanUseTokenExitRule>(GridEntityActionType::CanUseTokenExitRule);
    types.Add<GridActionCushionFall>(GridEntityActionType::CushionFall);
    types.Add<GridActionPassThrough>(GridEntityActionType::PassThrough);
    types.Add<GridActionLeapToTarget>(GridEntityActionType::LeapToTarget);
    types.Add<GridActionMoveAllTokensInRow>(GridEntityActionType::MoveAllTokensInRow);
}
