/*
 * Builds the actions of rules from data and offers two steps that actions take on their own
 * entity. A table leads from an action type to a function that makes an empty action; it is filled
 * once, on first use, and Create then reads the settings into the new action and checks them. The
 * two steps differ in timing: UpdateOwnProperties leaves a record for the next stage, while
 * ClearActivation changes the current model at once.
 */
#include "GridAction.h"

// One for each file in actions/.
void AddActivationActions(GridActionTypes& types);
void AddChainSpawnerActions(GridActionTypes& types);
void AddCombinationActions(GridActionTypes& types);
void AddDamageActions(GridActionTypes& types);
void AddGravityActions(GridActionTypes& types);
void AddHealthActions(GridActionTypes& types);
void AddHitTargetActions(GridActionTypes& types);
void AddMatchActions(GridActionTypes& types);
void AddMovementActions(GridActionTypes& types);
void AddShuffleActions(GridActionTypes& types);
void AddSpawningActions(GridActionTypes& types);
void AddTransformationActions(GridActionTypes& types);

const GridActionTypes& GridActionTypes::All() {
    // The language runs this initialiser once, on the first call. A new group of actions must be
    // called here, or Create throws for its types.
    static const GridActionTypes types = [] {
        GridActionTypes types;
        AddActivationActions(types);
        AddChainSpawnerActions(types);
        AddCombinationActions(types);
        AddDamageActions(types);
        AddGravityActions(types);
        AddHealthActions(types);
        AddHitTargetActions(types);
        AddMatchActions(types);
        AddMovementActions(types);
        AddShuffleActions(types);
        AddSpawningActions(types);
        AddTransformationActions(types);
        return types;
    }();
    return types;
}

std::unique_ptr<IGridAction> GridActionTypes::Create(GridEntityActionType type, const Json& data,
                                                     const JsonStyle& style) const {
    // None is valid and yields null, so the caller must be ready for it.
    if (type == GridEntityActionType::None) return nullptr;
    auto found = create.find(type);
    if (found == create.end()) throw DataError("there is no action " + ToJson(type).dump());
    auto action = found->second();
    action->type = type;
    FromJson(data, *action, style);
    // Check judges the settings, so it has to follow the reading. If either throws, the unfinished
    // action is freed.
    action->Check();
    return action;
}

void UpdateOwnProperties(const GridEntity& self, std::vector<GridEntityPropertyData> properties,
                         GridResolutionStage& stage) {
    stage.AddResolutionAction(
        EntityTransformedData{.entity = self,
                              .sourceGridIndex = self.Origin(),
                              .transformData = BuildEntityDataWithProperties(self, std::move(properties)),
                              .sourceEntityID = self.ID,
                              .transformType = TransformType::UpdateProperty});
}

void ClearActivation(const GridEntity& self, GridResolutionStage& stage) {
    // Takes effect at once, so another pass of ActivateEntities on this same stage no longer picks
    // the entity up.
    stage.model.SetProperty(Property::Activated, self, false);
}
