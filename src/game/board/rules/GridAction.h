#pragma once
// What a rule does.  An action holds settings alone, read from the data of the rule by the names of its fields; all
// that it changes goes into the resolver's current stage, as records.
//
//     struct GridActionSnoozeAutoSpread : IGridAction {
//         void Invoke(const GridEntity& self, GridResolver& resolver) const override { ... }
//     };
//     void AddTransformationActions(GridActionTypes& types) {
//         types.Add<GridActionSnoozeAutoSpread>(GridEntityActionType::SnoozeAutoSpread);
//     }
#include "game/board/resolution/GridResolver.h"

ENUM(GridEntityActionType, None, SpawnToken, ApplyGap, ApplyGravity, CanUseTokenExitRule, CollectProgressionObjective,
     CombineWithAdjacent, CopyEntityViewToContainer, DamageArea, DamageCells, DamageCellsFromAdjacentDamage,
     DisableRules, HideContainedEntity, InvokeActivate, PlayerMatch, ReceiveDamage, RemoveEntities, ShowContainedEntity,
     SnoozeAutoSpread, TransformEntities, RegenHealth, CushionFall, SpawnObjectiveToken, ReceiveMultiCellDamage,
     ChangeMatchCategory, ForceShuffleCeremony, ToggleDisableDamageableRule, RemoveSelfAndHitTarget,
     ReceiveDamageOnLinkedEntity, MoveAllTokensInRow, LeapToTarget, Shrink, FlipSplitOrientation, RotateAndSpawn,
     SpawnChain, PassThrough, RemoveIfObjectiveComplete);

struct IGridAction : Described {
    GridEntityActionType type = GridEntityActionType::None;

    virtual void Invoke(const GridEntity& self, GridResolver& resolver) const = 0;
    virtual void Check() {}  // after the data was read: throws DataError where it makes no sense
    virtual bool DamagesWithPattern(Name /*areaPatternID*/) const { return false; }
};

class GridActionTypes {
public:
    static const GridActionTypes& All();
    template<class T> void Add(GridEntityActionType type) {
        create[type] = []() -> std::unique_ptr<IGridAction> { return std::make_unique<T>(); };
    }
    std::unique_ptr<IGridAction> Create(GridEntityActionType type, const Json& data,
                                        const JsonStyle& style) const;  // throws DataError

private:
    std::map<GridEntityActionType, std::unique_ptr<IGridAction> (*)()> create;
};

// ---- Steps that several actions take ----

// From the next stage on the entity has these properties beside its others.
void UpdateOwnProperties(const GridEntity& self, std::vector<GridEntityPropertyData> properties,
                         GridResolutionStage& stage);
// An activated entity that stays on the board lets go of its activation, or it would fire again and again.
void ClearActivation(const GridEntity& self, GridResolutionStage& stage);
