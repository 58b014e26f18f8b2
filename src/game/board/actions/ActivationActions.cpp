// Activation, containment and switching rules off.
#include "game/board/model/BoardQueries.h"
#include "game/board/rules/GridAction.h"
#include "game/board/rules/Selectors.h"

namespace {
// Marks the entity: its Activatable rule runs in the next pass.
struct GridActionInvokeActivate : IGridAction {
    bool checkHealthFinalHP = false;
    void Describe(Fields& fields) override { fields("checkHealthFinalHP", checkHealthFinalHP); }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // With checkHealthFinalHP set, an entity at Health 2 is left alone, while one at 1 or 0 is
        // marked.
        if (checkHealthFinalHP && stage.model.GetProperty(Property::Health, self) > 1) return;
        // Kept beside the mark so that the actions which run later can tell what set the entity
        // off; the chain spawner takes its reach from it.
        stage.model.SetProperty(Property::ActivatedBy, self, FindActivator(self, resolver));
        stage.model.SetProperty(Property::Activated, self, true);
    }

    // Goes through this stage's damage records for those that hit the entity. Without a boost the
    // last one wins, with a boost the first: hits by A and then B give B after an ordinary tap and
    // A after a boost. If nothing hit it, the name stays empty.
    static Name FindActivator(const GridEntity& self, const GridResolver& resolver) {
        bool isBoost = resolver.PlayerAction && resolver.PlayerAction->BoostSucceeded();
        Name activator;
        for (auto& damage : resolver.CurrentResolutionStage().All<EntityDamageData>()) {
            if (damage.entity != self) continue;
            activator = damage.sourceEntityTemplateId;
            if (isBoost) break;  // the boost itself, not what it set off
        }
        return activator;
    }
};

// Hides or shows what stands in a container.
template<bool isVisible> struct ChangeContainedVisibility : IGridAction {
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        auto* inner = TryGetContainedEntity(stage.model, self);
        // Nothing is filed for an empty container or for a state that already holds. An unset
        // HideEntityView equals neither true nor false, so the first change goes through whichever
        // way it is.
        if (!inner || stage.model.TryGetProperty(Property::HideEntityView, *inner) == !isVisible) return;
        stage.AddResolutionAction(ChangeEntityVisibilityData{*inner, isVisible});
        // The two flags are kept opposite: showing sets EntityContainer to true on the container
        // and HideEntityView to false on what it holds.
        stage.model.SetProperty(Property::EntityContainer, self, isVisible);
        stage.model.SetProperty(Property::HideEntityView, *inner, !isVisible);
    }
};
struct GridActionHideContainedEntity : ChangeContainedVisibility<false> {};
struct GridActionShowContainedEntity : ChangeContainedVisibility<true> {};

struct GridActionCopyEntityViewToContainer : IGridAction {
    // The model is not touched here. The record names the container and what stands in it, and an
    // empty container files none.
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        if (auto* inner = TryGetContainedEntity(stage.model, self))
            stage.AddResolutionAction(CopyEntityViewToContainerData{self, *inner});
    }
};

// Until the next stage opens, so a DisablesRules rule keeps them off while its entity stands there.
struct GridActionDisableRules : IGridAction {
    Name selector = "Intersecting";
    std::vector<GridEntityRuleID> rules;
    void Describe(Fields& fields) override {
        fields("selector", selector);
        fields("rules", rules);
    }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        auto selected = TryGetGridEntityListFromSelector(resolver, selector, self);
        if (!selected) return;
        GridEntityModel& model = resolver.CurrentResolutionStage().model;
        // Immunity is asked of the entity, not of a single rule, and spares it from the whole
        // list.
        for (const GridEntity& entity : *selected)
            if (!model.HasRule(entity, GridEntityRuleID::DisableRulesImmune))
                for (GridEntityRuleID rule : rules) model.DisableRule(entity, rule);
    }
};
}

// The structs sit in an unnamed namespace, so this function is how other sources get them into the
// table.
void AddActivationActions(GridActionTypes& types) {
    types.Add<GridActionInvokeActivate>(GridEntityActionType::InvokeActivate);
    types.Add<GridActionHideContainedEntity>(GridEntityActionType::HideContainedEntity);
    types.Add<GridActionShowContainedEntity>(GridEntityActionType::ShowContainedEntity);
    types.Add<GridActionCopyEntityViewToContainer>(GridEntityActionType::CopyEntityViewToContainer);
    types.Add<GridActionDisableRules>(GridEntityActionType::DisableRules);
}
