#include "Moves.h"

static bool HasChanges(const GridResolver& resolver) { return resolver.CurrentResolutionStage().AnyEntitiesChanged(); }

static void ChainActivations(GridResolver& resolver) {
    while (HasChanges(resolver)) {
        AdvanceStageIfChanged(resolver);
        ActivateEntities(resolver);
    }
}

void PlayTap(GridResolver& resolver, GridIndex cell) {
    resolver.DiscardResolutionHistory();
    resolver.tapActionData = cell;
    ApplyPlayerInput(resolver);
    ActivateEntities(resolver);
    ChainActivations(resolver);
}

void Settle(GridResolver& resolver) {
    for (bool isSettled = false; !isSettled;) {
        do {
            AdvanceStageIfChanged(resolver);
            ApplyGravityAndSpawn(resolver);
        } while (HasChanges(resolver));
        ActivateEntities(resolver);
        isSettled = !HasChanges(resolver);
        ChainActivations(resolver);
    }
}
