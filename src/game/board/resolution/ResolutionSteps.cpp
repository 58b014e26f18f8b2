/*
 * Carries one player's move through its steps on the resolver's current stage: the tap, falling
 * and spawning, activations, the end of the match and spreading. What happens to the board is
 * largely left as records in the stage, and AdvanceStageIfChanged closes it so that they come true
 * on the next one. A successful regular tap raises two flags on the resolver, which AutoSpread and
 * EndMatch later take back, so each tap sets them off once. An advance replaces the current stage,
 * so a reference to it must be fetched again afterwards.
 */
#include "ResolutionSteps.h"

#include "GravitySolver.h"
#include "game/board/content/InGameBoosts.h"
#include "game/board/model/MappedGridEntities.h"
#include "game/board/rules/RuleInvocation.h"

// Both rules run before the test, so what they record still belongs to the stage that is about to
// close. With nothing changed the same stage stays current.
void AdvanceStageIfChanged(GridResolver& resolver) {
    TryInvokeOnTransformRule(resolver);
    TryInvokeOnRemoveRule(resolver);
    if (resolver.CurrentResolutionStage().AnyEntitiesChanged()) resolver.AdvanceStage();
}

void ApplyPlayerInput(GridResolver& resolver) {
    if (!resolver.tapActionData) return;
    // The tap is taken out before it is judged, so even one that hits nothing is handled just
    // once.
    GridIndex cell = *std::exchange(resolver.tapActionData, std::nullopt);
    auto* tapped = resolver.CurrentResolutionStage().model.FindAt(cell, GridEntityRuleID::Tappable);
    // A tap on a cell without a tappable entity is written down too, as a failure with an empty
    // entity.
    resolver.PlayerAction = {.result = tapped ? PlayerInputResult::SuccessRegular : PlayerInputResult::FailureInvalid,
                             .Entity = tapped ? *tapped : GridEntity(),
                             .GridIndex = cell};
    if (!tapped) return;
    resolver.CurrentResolutionStage().AttemptedPlayerInput = true;
    // A selected boost takes over the tap: this function then neither raises the two flags nor
    // reports a move to the level.
    if (!resolver.CurrentSelectedInGameBoost.empty()) return ApplyInGameBoost(resolver, *tapped);
    TryInvokeActionsForRule(resolver, *tapped, GridEntityRuleID::Tappable);
    // The result started as SuccessRegular, but the actions that just ran were given the resolver
    // and can have changed it, so it is read again.
    if (!resolver.PlayerAction->RegularSucceeded()) return;
    resolver.AutoSpreadState.ShouldSpread = true;
    resolver.ShouldTriggerEndOfMatch = true;
    resolver.level.OnSuccessfulMove();
}

static void Spawn(GridResolver& resolver) {
    GridResolutionStage& stage = resolver.CurrentResolutionStage();
    // Moves are only records so far and the model still shows the old places, so the blockers are
    // mapped here as they will stand afterwards. A blocker at (2,5) with offset (0,-1) is put at
    // (2,4), which leaves (2,5) free for a spawner.
    MappedGridEntities blockers(resolver.Layout);
    for (const GridEntity& blocker : stage.model.EntitiesWithRule(GridEntityRuleID::BlocksMove))
        blockers.Add(blocker, blocker.BlockingIndices(resolver.Layout));
    for (auto& moved : stage.All<EntityMovementData>()) blockers.Move(moved.entity, moved.offset);
    for (const GridEntity& spawner : stage.model.EntitiesWithRule(GridEntityRuleID::SpawnsEntities))
        for (GridIndex cell : spawner.GridIndices)
            if (!blockers.At(cell)) resolver.Spawners.Spawn(stage, cell, spawner);
}

void ApplyGravityAndSpawn(GridResolver& resolver) {
    GridResolutionStage& stage = resolver.CurrentResolutionStage();
    auto moves = SolveGravity(resolver.GravityModel, stage.model, stage.random);
    // The moves must be recorded before Spawn, which reads them back from the stage. Moving out
    // the elements leaves the vector's size alone, so the emptiness test below still holds.
    for (EntityMovementData& move : moves) stage.AddResolutionAction(std::move(move));
    Spawn(resolver);
    // On a step where nothing falls or spawns the rule does not run, so a board at rest triggers
    // no reactions.
    if (!moves.empty() || !stage.All<EntitySpawnData>().empty())
        TryInvokeRuleOnAll(resolver, GridEntityRuleID::OnGravityStep);
}

void ActivateEntities(GridResolver& resolver) {
    std::vector<GridEntity> activated;  // those activated meanwhile wait for the next pass
    auto& model = resolver.CurrentResolutionStage().model;
    for (const GridEntity& entity : model.EntitiesWithRule(GridEntityRuleID::Activatable))
        if (model.GetProperty(Property::Activated, entity)) activated.push_back(entity);
    // These are copies, so the loop does not depend on the model's own list while actions run.
    for (const GridEntity& entity : activated) TryInvokeActionsForRule(resolver, entity, GridEntityRuleID::Activatable);
}

static bool IsSingleStageVolatile(const GridEntityModel& model, const GridEntity& entity) {
    return model.GetProperty(Property::SingleStageVolatileActivated, entity);
}

bool AnySingleStageVolatileEntity(const GridResolver& resolver) {
    auto& model = resolver.CurrentResolutionStage().model;
    // Looks at all entities, with or without the Activatable rule, unlike the function below that
    // picks one.
    for (const GridEntity& entity : model.Entities())
        if (IsSingleStageVolatile(model, entity)) return true;
    return false;
}

void ActivateSingleStageVolatileEntity(GridResolver& resolver) {
    GridResolutionStage& stage = resolver.CurrentResolutionStage();
    const GridEntity* next = nullptr;
    // Height decides first and x only breaks ties: (3,8) gives 7997, (5,8) gives 7995 and (0,7)
    // gives 7000, so (3,8) goes first. This holds as long as x stays below 1000.
    auto key = [](const GridEntity& entity) { return entity.Origin().y * 1000 - entity.Origin().x; };
    for (const GridEntity& entity : stage.model.EntitiesWithRule(GridEntityRuleID::Activatable))
        if (IsSingleStageVolatile(stage.model, entity) && (!next || key(entity) > key(*next))) next = &entity;
    // An entity can carry the property without the Activatable rule. If it were left set,
    // AnySingleStageVolatileEntity would go on answering true and a loop waiting for it would not
    // end.
    if (!next) return stage.model.UnsetProperty(Property::SingleStageVolatileActivated.number);  // none ever will

    stage.MustSyncAllRemovedEntities = true;
    stage.model.SetProperty(Property::SingleStageVolatileActivated, *next, false);  // once, even if it stays
    TryInvokeActionsForRule(resolver, *next, GridEntityRuleID::Activatable);
}

void SettleBoard(GridResolver& resolver) {
    TryInvokeRuleOnAll(resolver, GridEntityRuleID::OnBoardSettledPreMatchEnded);
}

void EndMatch(GridResolver& resolver) {
    if (resolver.PlayerAction && resolver.PlayerAction->AnySucceeded()) resolver.level.OnMatchEnded();
    // The level hears of any successful action above, but the rules and the full sync run only
    // when the flag was raised.
    if (std::exchange(resolver.ShouldTriggerEndOfMatch, false)) {
        resolver.CurrentResolutionStage().AddResolutionAction(FullBoardSyncData());
        TryInvokeRuleOnAll(resolver, GridEntityRuleID::OnMatchEnded);
    }
    // Cleared after the OnMatchEnded rules, so that NotDamagedThisTurn can still see this turn's
    // damage while they run.
    resolver.CurrentResolutionStage().model.UnsetProperty(Property::ReceivedDamageThisTurn.number);
}

// The first free cell beside the members of a kind.
static std::optional<EntitySpreadData> FindSpread(const GridResolver& resolver, std::span<const GridEntity> members,
                                                  std::span<const Direction> directions) {
    const GridEntityModel& model = resolver.CurrentResolutionStage().model;
    // The first hit wins, so chance comes only from the order of the two lists, which AutoSpread
    // shuffles beforehand.
    for (const GridEntity& member : members)
        for (GridIndex cell : member.GridIndices)
            for (Direction direction : directions) {
                auto target = resolver.Layout.TryGetAdjacentGridIndexInDirection(cell, direction);
                if (!target || model.FindAt(*target, GridEntityRuleID::BlocksSpread)) continue;
                // A token that blocks movement does not stop the spread; it is noted here and
                // removed when the stage advances.
                auto* existing = model.FindAt(*target, GridEntityRuleID::BlocksMove);
                return EntitySpreadData{.sourceEntity = member,
                                        .spreadDirection = direction,
                                        .sourceIndex = cell,
                                        .destinationIndex = *target,
                                        .existingTokenOnTarget = existing ? *existing : GridEntity()};
            }
    return {};
}

static std::vector<std::vector<GridEntity>> SpreadingEntitiesByKind(const GridResolver& resolver) {
    std::vector<std::vector<GridEntity>> kinds;
    auto& model = resolver.CurrentResolutionStage().model;
    for (const GridEntity& entity : model.EntitiesWithRule(GridEntityRuleID::AutoSpread)) {
        Name id = entity.GridEntityTemplateID;
        if (Contains(resolver.AutoSpreadState.IgnoreTemplateIDsList, id)) continue;
        // Reading members[0] is sound because a new list gets its first entity in the same pass
        // that creates it.
        auto kind = std::ranges::find(kinds, id, [](auto& members) { return members[0].GridEntityTemplateID; });
        (kind == kinds.end() ? kinds.emplace_back() : *kind).push_back(entity);
    }
    return kinds;
}

void AutoSpread(GridResolver& resolver) {
    if (std::exchange(resolver.AutoSpreadState.ShouldSpread, false)) {
        std::array directions = {Direction::Down, Direction::Left, Direction::Right, Direction::Up};
        for (auto& members : SpreadingEntitiesByKind(resolver)) {
            // Fetched anew for each kind, because the advance at the end of the previous pass may
            // have replaced the stage.
            GridResolutionStage& stage = resolver.CurrentResolutionStage();
            stage.random.ShuffleList(directions);
            stage.random.ShuffleList(members);
            if (auto spread = FindSpread(resolver, members, directions)) {
                stage.AddResolutionAction(std::move(*spread));
                // Advancing after each kind lets the next one search a board on which this spread
                // has already happened. The member lists themselves were collected before the
                // first spread.
                AdvanceStageIfChanged(resolver);
            }
        }
    }
    // Emptied even when no spread was due, so an ignored kind sits out one call at most.
    resolver.AutoSpreadState.IgnoreTemplateIDsList.clear();
}
