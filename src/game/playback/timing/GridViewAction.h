#pragma once
// A view action is one timed piece of what the board shows: a fall, a pop, a flight to the goals.  The builder makes
// it from a record of the rules; it finds its time in the MappedTimeModel and books its cells there; the GridDirector
// plays it.  It looks its views up by entity and goes on without those that are gone.
#include "game/board/model/GridEntity.h"

ENUM(GridViewActionType, GravitySyncNullAction, CaptureEntityInContainer, ChangeEntityVisibility,
     ClaimTokenRemovedObjective, CombineTokens, FailedMove, FallWithGravity, MoveByShuffle, PreGameBoostTransformEntity,
     MovementLanding, NoMovesCeremony, NullViewAction, PlayOnRemoveAction, SpawnObjectiveToken, RemoveEntity,
     ShuffleCeremony, SpawnEntity, SpreadEntity, TransformEntity, SetSortOrderAction, UpdateGameObjective,
     UpdateTokenIconAction, CushionFall, HeroMoveTransformEntity, UpdateSpecialsGlowAction, UpdateCoveringTileAction,
     SpawnBubbleToken, WaitForRemoveSyncNullAction, SpawnBoardToken, FixedEntityGroupMovement, LeapToTarget,
     RemoveEntityIndices, SpotEffect, ScrollEffect, Pause, RowMoverBump, AnimateEventObjectiveClaimed);

// A set of kinds.
struct GridViewActionTypes {
    std::uint64_t bits = 0;

    constexpr GridViewActionTypes(std::initializer_list<GridViewActionType> types) {
        for (GridViewActionType type : types) bits |= 1ull << int(type);
    }
    constexpr bool Has(GridViewActionType type) const { return bits >> int(type) & 1; }
};

class MappedTimeModel;

class IGridViewAction {
public:
    explicit IGridViewAction(::GridViewActionType type, GridEntity entity = {})
        : GridViewActionType(type),
          Entity(std::move(entity)) {}
    IGridViewAction(const IGridViewAction&) = delete;
    virtual ~IGridViewAction() = default;

    const ::GridViewActionType GridViewActionType;
    const GridEntity Entity;  // the one that it is about, if any

    // Seconds since the player's tap.
    float StartTime = 0, Duration = 0;
    float EndTime() const { return StartTime + Duration; }

    int StageIndex = 0;                       // of the move
    int PlaybackCounter = 0;                  // of its stage: higher in later stages and moves
    int SyncKey = 0;                          // actions of one stage with the same key start together; 0: by itself
    bool DoesBlockMoreGridResolving = false;  // the player may not tap before the end of its time on the board

    // First it finds its start among what is booked already, then it books its own cells.
    virtual void CalculateViewTimings(const MappedTimeModel&) {}
    virtual void ApplyViewTimings(MappedTimeModel&) {}

    // `elapsed` counts from the start; the last update comes with the whole duration, then Finish.
    virtual void Start() {}
    virtual void Update(float /*elapsed*/) {}
    virtual void Finish() {}

    std::shared_ptr<const void> move;  // the stages that it was made from stay as long as it does

    virtual bool IsUnset() const { return false; }  // the director drops it before it starts
    virtual std::string ToString() const;           // for the log
};
