/*
 * Drives a resolver through one move: PlayTap applies a tap and repeats activations until a round
 * changes nothing, and Settle then lets things fall, spawn and go off until the board rests.
 */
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

static void Fill(GridResolver& resolver) {
    do {
        AdvanceStageIfChanged(resolver);
        ApplyGravityAndSpawn(resolver);
    } while (HasChanges(resolver));
}

void Settle(GridResolver& resolver) {
    for (bool isSettled = false; !isSettled;) {
        Fill(resolver);
        ActivateEntities(resolver);
        if (HasChanges(resolver)) {
            ChainActivations(resolver);
            continue;
        }
        resolver.AdvanceStage();
        SettleBoard(resolver);
        // EndMatch gets its turn only when SettleBoard changed nothing; a change by either sends
        // the loop back to Fill.
        if (!HasChanges(resolver)) EndMatch(resolver);
        isSettled = !HasChanges(resolver);
    }
    AutoSpread(resolver);
    resolver.AdvanceStage();
}
