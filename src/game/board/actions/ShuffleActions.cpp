// An entity that has the board shuffled, and is gone with that.
#include "game/board/resolution/ShuffleSolver.h"
#include "game/board/rules/GridAction.h"

namespace {
struct GridActionForceShuffleCeremony : IGridAction {
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        // A shuffle that leaves a move is tried first, and any other shuffle is taken only when
        // that gives nothing. If both come back empty, no ceremony is recorded and the entity has
        // no effect here.
        auto shuffled = TryGetShuffledGridEntitiesWithAtLeastOneMove(resolver);
        if (shuffled.empty()) shuffled = TryGetShuffledGridEntities(resolver);
        if (!shuffled.empty())
            resolver.CurrentResolutionStage().AddResolutionAction(EntityShuffleCeremonyData{self, std::move(shuffled)});
    }
};
}

void AddShuffleActions(GridActionTypes& types) {
    types.Add<GridActionForceShuffleCeremony>(GridEntityActionType::ForceShuffleCeremony);
}
