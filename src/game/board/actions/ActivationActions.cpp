// Activation, containment and switching rules off.
#include "game/board/GridAction.h"

namespace {
// Marks the entity: its Activatable rule runs in the next pass.
struct GridActionInvokeActivate : IGridAction {
    bool checkHealthFinalHP = false;
    void Describe(Fields& fields) override { fields("checkHealthFinalHP", checkHealthFinalHP); }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        if (checkHealthFinalHP && stage.model.GetProperty(Property::Health, self) > 1) return;
        stage.model.SetProperty(Property::ActivatedBy, self, FindActivator(self, resolver));
        stage.model.SetProperty(Property::Activated, self, true);
    }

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
}

void AddActivationActions(GridActionTypes& types) {
    types.Add<GridActionInvokeActivate>(GridEntityActionType::InvokeActivate);
}
