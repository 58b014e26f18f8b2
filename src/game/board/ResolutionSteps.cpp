/*
 * Carries a move through the current stage. The tap becomes rule actions, gravity and spawners
 * file movement and spawn records, and marked entities run their Activatable rule. The steps share
 * the stage's model and records, so each sees what was filed before it. AdvanceStageIfChanged runs
 * the transform and remove rules first and then opens a new stage if entities changed.
 */
#include "ResolutionSteps.h"

#include "GravitySolver.h"
#include "MappedGridEntities.h"
#include "RuleInvocation.h"

void AdvanceStageIfChanged(GridResolver& resolver) {
    TryInvokeOnTransformRule(resolver);
    TryInvokeOnRemoveRule(resolver);
    if (resolver.CurrentResolutionStage().AnyEntitiesChanged()) resolver.AdvanceStage();
}

void ApplyPlayerInput(GridResolver& resolver) {
    if (!resolver.tapActionData) return;
    // Taking the tap out also clears it, so a later call does not play it again.
    GridIndex cell = *std::exchange(resolver.tapActionData, std::nullopt);
    auto* tapped = resolver.CurrentResolutionStage().model.FindAt(cell, GridEntityRuleID::Tappable);
    resolver.PlayerAction = {.result = tapped ? PlayerInputResult::SuccessRegular : PlayerInputResult::FailureInvalid,
                             .Entity = tapped ? *tapped : GridEntity(),
                             .GridIndex = cell};
    if (!tapped) return;
    TryInvokeActionsForRule(resolver, *tapped, GridEntityRuleID::Tappable);
    // Asked again after the actions, which get the resolver and can reach the result. Without
    // success no move is charged.
    if (!resolver.PlayerAction->RegularSucceeded()) return;
    resolver.AutoSpreadState.ShouldSpread = true;
    resolver.ShouldTriggerEndOfMatch = true;
    resolver.level.OnSuccessfulMove();
}

static void Spawn(GridResolver& resolver) {
    GridResolutionStage& stage = resolver.CurrentResolutionStage();
    MappedGridEntities blockers(resolver.Layout);
    for (const GridEntity& blocker : stage.model.EntitiesWithRule(GridEntityRuleID::BlocksMove))
        blockers.Add(blocker, blocker.BlockingIndices(resolver.Layout));
    // Blockers are mapped where the model has them, then shifted by the moves of this stage. A
    // cell that a token falls out of is thus free for a spawn, and one it falls into is taken.
    for (auto& moved : stage.All<EntityMovementData>()) blockers.Move(moved.entity, moved.offset);
    for (const GridEntity& spawner : stage.model.EntitiesWithRule(GridEntityRuleID::SpawnsEntities))
        for (GridIndex cell : spawner.GridIndices)
            if (!blockers.At(cell)) resolver.Spawners.Spawn(stage, cell, spawner);
}

void ApplyGravityAndSpawn(GridResolver& resolver) {
    GridResolutionStage& stage = resolver.CurrentResolutionStage();
    auto moves = SolveGravity(resolver.GravityModel, stage.model, stage.random);
    for (EntityMovementData& move : moves) stage.AddResolutionAction(std::move(move));
    Spawn(resolver);
    // Moving the records out left the vector's length as it was, so it still tells whether
    // anything fell.
    if (!moves.empty() || !stage.All<EntitySpawnData>().empty())
        TryInvokeRuleOnAll(resolver, GridEntityRuleID::OnGravityStep);
}

// Returns copies, so the list stays valid while the actions run over it change the model.
static std::vector<GridEntity> ActivatedEntities(const GridResolver& resolver) {
    std::vector<GridEntity> activated;
    auto& model = resolver.CurrentResolutionStage().model;
    for (const GridEntity& entity : model.EntitiesWithRule(GridEntityRuleID::Activatable))
        if (model.GetProperty(Property::Activated, entity)) activated.push_back(entity);
    return activated;
}

void ActivateEntities(GridResolver& resolver) {
    for (const GridEntity& entity : ActivatedEntities(resolver))  // those activated meanwhile wait for the next pass
        TryInvokeActionsForRule(resolver, entity, GridEntityRuleID::Activatable);
}

bool AnyEntityActivated(const GridResolver& resolver) { return !ActivatedEntities(resolver).empty(); }
