#include "ResolutionSteps.h"

#include "RuleInvocation.h"

void AdvanceStageIfChanged(GridResolver& resolver) {
    TryInvokeOnTransformRule(resolver);
    TryInvokeOnRemoveRule(resolver);
    if (resolver.CurrentResolutionStage().AnyEntitiesChanged()) resolver.AdvanceStage();
}

void ApplyPlayerInput(GridResolver& resolver) {
    if (!resolver.tapActionData) return;
    GridIndex cell = *std::exchange(resolver.tapActionData, std::nullopt);
    auto* tapped = resolver.CurrentResolutionStage().model.FindAt(cell, GridEntityRuleID::Tappable);
    resolver.PlayerAction = {.result = tapped ? PlayerInputResult::SuccessRegular : PlayerInputResult::FailureInvalid,
                             .Entity = tapped ? *tapped : GridEntity(),
                             .GridIndex = cell};
    if (!tapped) return;
    TryInvokeActionsForRule(resolver, *tapped, GridEntityRuleID::Tappable);
    if (!resolver.PlayerAction->RegularSucceeded()) return;
    resolver.AutoSpreadState.ShouldSpread = true;
    resolver.ShouldTriggerEndOfMatch = true;
    resolver.level.OnSuccessfulMove();
}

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
