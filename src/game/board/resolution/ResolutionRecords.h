#pragma once
// What can happen to a board within a stage.  Rules file these records in the current stage; they come true on the next
// one, and playback shows them.  A new record is a struct with its ActionType here, nothing else:
//     stage.AddResolutionAction(EntityRemovedData{.entity = self, .RemovalCause = EntityRemovalCause::Dropped}, score);
//     for (auto& removed : stage.All<EntityRemovedData>()) ...
#include "game/board/rules/TokenGroups.h"

struct ISharedEventWithMatchGameObjectives;

ENUM(ResolutionActionType, AttemptedPlayerMatchedEntity, ChangeEntityVisibility, ClaimedObjective, CombineEntities,
     CopyEntityViewToContainer, DamagedEntity, DamagedGridIndices, MatchedEntity, MovedEntity, NoMoves,
     ProgressionObjective, RemovedEntity, SpawnedEntity, SpreadEntity, TransformEntity, SetSortOrder, UpdateTokenIcons,
     CushionFall, HeroMoveTransform, SpawnObjectiveToken, DisableSpawner, PreGameBoostTransform, UpdateTokenGroupGlow,
     FullBoardSync, UpdateCoveringTile, ShuffleCeremony, SpawnBoardToken, AdvertPreGameBoostTransform, FixedMovedGroup,
     RowMoverBump, RemovedIndices, Undamaged, Scroll, Pause, ClaimedEventObjective);

ENUM(GridDamageType, AreaEffect, Direct);
enum class EntityMovementCause { CombineEntity, GravityCascade, GravityFall, Shuffle, LeapTo, ShuffleSwirl };
enum class EntityRemovalCause {
    Removed,
    Dropped,
    CombinedWithAdjacent,
    DirectDamageReceived,
    AreaDamageReceived,
    DestroyedByLeap,
    LinkedEntityDestroyed,
    RemovedSelfAndHitTarget,
    MultiCellDamageReceived,
    ReplacedByRotarySpawner,
    DestroyedByChainSpawner,
    ReplacedBySpawnedToken,
    TokenSubObjective,
    ObjectiveIsMet
};
enum class EntitySpawnContext {
    RegularTokenSpawn,
    CombinedWithAdjacent,
    PlayerMatch,
    RotarySpawner,
    ChainSpawner,
    SpawnToken,
    InGameBoostDamageCell,
    InGameBoostDamageColumn,
    InGameBoostDamageRow,
    InGameBoostShuffle
};
enum class TransformType { ReplaceEntity, UpdateProperty };
enum class PreGameBoostContext { PreGameBoost, WinStreakBoost, PlayOnBoost, AdvertBoost };

// The common part of every record, once it is filed.
struct ResolutionAction {
    ResolutionActionType ActionType;
    int SyncKey = 0;  // playback starts records of one key together
    std::optional<int> score;

    ResolutionAction(ResolutionActionType type, std::optional<int> score) : ActionType(type), score(score) {}
    virtual ~ResolutionAction() = default;
    template<class T> const T* As() const;  // null when it is another record
};
template<class T> struct Filed : ResolutionAction, T {
    Filed(T data, std::optional<int> score) : ResolutionAction(T::ActionType, score), T(std::move(data)) {}
};
template<class T> const T* ResolutionAction::As() const {
    return ActionType == T::ActionType ? static_cast<const Filed<T>*>(this) : nullptr;
}

#define RESOLUTION_RECORD(type) static constexpr auto ActionType = ResolutionActionType::type

// ---- Damage and matches ----

struct EntityMatchData {  // one for each member of a group
    RESOLUTION_RECORD(MatchedEntity);
    GridEntity sourceEntity, entity;
    Name category;
};
struct OrderedIndicesPair {  // a ray: the cells in order along a direction
    ::Direction direction;
    std::vector<GridIndex> indices;
};
struct GridDamageData {
    RESOLUTION_RECORD(DamagedGridIndices);
    NumericID sourceEntityID;
    std::vector<GridIndex> damagedIndices;
    GridIndex sourceGridIndex, alternateSourceGridIndex;
    GridDamageType damageType = GridDamageType::AreaEffect;
    std::vector<OrderedIndicesPair> orderedIndices;
    std::vector<GridIndex> skipCreatingGravitySyncGroup;
};
struct EntityDamageData {
    RESOLUTION_RECORD(DamagedEntity);
    GridEntity entity;
    NumericID sourceEntityID;
    GridIndex sourceIndex;
    Name sourceEntityTemplateId;
    GridDamageType DamageType = GridDamageType::AreaEffect;
};
struct EntityUndamagedData {
    RESOLUTION_RECORD(Undamaged);
    GridEntity entity;
    bool pfxMode = false;
    int clipKey = 0;
};

// ---- Coming, going and changing ----

struct EntityRemovedData {
    RESOLUTION_RECORD(RemovedEntity);
    GridEntity entity;
    NumericID sourceEntityID;
    GridIndex SourceIndex;
    Name lastDamageBlockerMatchCategory;
    bool removeSilently = false;
    EntityRemovalCause RemovalCause = EntityRemovalCause::Removed;
};
struct RemovedIndicesData {  // a large entity shrinks
    RESOLUTION_RECORD(RemovedIndices);
    GridEntity entity;
    std::vector<GridIndex> removedIndices;
};
struct EntitySpawnData {
    RESOLUTION_RECORD(SpawnedEntity);
    GridEntityData entityData;
    GridEntity spawner;
    std::optional<::Direction> spawnDirection;  // from where the new one comes
    EntitySpawnContext SpawnContext = EntitySpawnContext::RegularTokenSpawn;
    bool chainSpawn = false;
    int chainSpawnDelayCount = 0, chainScrollCount = 0;
    GridEntity entity;  // set when the next stage opens
};
struct EntitySpreadData {
    RESOLUTION_RECORD(SpreadEntity);
    GridEntity sourceEntity;
    std::optional<::Direction> spreadDirection;
    GridIndex sourceIndex, destinationIndex;
    GridEntity existingTokenOnTarget;
    bool isObjective = false;
    NumericID objectiveID;
    GridEntity destinationEntity;  // set when the next stage opens
};
struct EntityTransformedData {
    RESOLUTION_RECORD(TransformEntity);
    GridEntity entity;
    GridIndex sourceGridIndex;
    GridEntityData transformData;
    NumericID sourceEntityID;
    TransformType transformType = TransformType::ReplaceEntity;  // then it loses every property that is not listed
};
struct EntityCombineData {
    RESOLUTION_RECORD(CombineEntities);
    std::vector<GridEntity> entities, mainCombinedEntities;
    Name combinedTokenTemplateID;
    std::string audioEventName;
};
struct ChangeEntityVisibilityData {
    RESOLUTION_RECORD(ChangeEntityVisibility);
    GridEntity entity;
    bool isVisible = false;
};
struct CopyEntityViewToContainerData {
    RESOLUTION_RECORD(CopyEntityViewToContainer);
    GridEntity entity, internalEntity;
};

// ---- Movement ----

struct EntityMovementData {
    RESOLUTION_RECORD(MovedEntity);
    GridEntity entity;
    CoordinateOffset offset;
    EntityMovementCause cause = EntityMovementCause::GravityFall;
};
struct GroupMovementData {
    std::vector<GridEntity> Entities;
    GridIndex StartIndex, DestinationIndex;
    bool IsTeleporting = false;
};
struct FixedEntityGroupMovementData {  // a row turns
    RESOLUTION_RECORD(FixedMovedGroup);
    std::vector<GroupMovementData> movementGroups;
    GridEntity sourceEntity;
};
struct RowMoverBumpData {
    RESOLUTION_RECORD(RowMoverBump);
    GridEntity sourceEntity;
};
struct CushionFallViewData {
    RESOLUTION_RECORD(CushionFall);
    GridEntity entity;
    std::vector<GridIndex> gridIndexes;
};
struct EntityShuffleCeremonyData {
    RESOLUTION_RECORD(ShuffleCeremony);
    GridEntity shuffleControllerEntity;
    std::vector<std::pair<GridEntity, GridIndex>> shuffledEntities;  // to where each goes
};

// ---- Objectives and spawners ----

struct ClaimedObjectiveData {
    RESOLUTION_RECORD(ClaimedObjective);
    GridEntity entity;
    NumericID objectiveID;
    int scoreToAdd = 0;
    float timeToAdd = 0;
    GridEntity sourceEntity;
};
struct ProgressionObjectiveData {
    RESOLUTION_RECORD(ProgressionObjective);
    GridEntity entity;
};
struct CoveringTileEntityUpdateData {
    RESOLUTION_RECORD(UpdateCoveringTile);
    GridEntity entity;
    int newHealth = 0;
    std::vector<GridIndex> sourceGridIndices;
};
struct SpawnObjectiveTokenActionData {
    RESOLUTION_RECORD(SpawnObjectiveToken);
    GridEntityData spawnedEntityData;
    GridEntity spawnerEntity;
    NumericID objectiveID;
    bool takesVisibleTokenFromSpawner = false, isFinalSpawnFromThisSpawner = false;
    Name damagedBlockerMatchCategory;
    float timeToAdd = 0;
    GridEntity spawnedEntity;  // set when the next stage opens; never on the board: it flies to the goals at once
};
struct SpawnBoardTokenActionData {
    RESOLUTION_RECORD(SpawnBoardToken);
    GridEntity spawnerEntity, targetEntityToReplace;
    bool isBubble = false;
    bool linearMovement = false;
    float delay = 0;

    bool blockInputUntilResolved() const { return !isBubble; }
};
struct DisableSpawnerActionData {
    RESOLUTION_RECORD(DisableSpawner);
    std::vector<GridEntity> entitiesToDisable;
};
struct EntityPauseData {
    RESOLUTION_RECORD(Pause);
    GridEntity entity;
    float duration = 0;
};
struct EntityScrollData {
    RESOLUTION_RECORD(Scroll);
    GridEntity entity;
    bool isScrollBlocked = false;
    int scrollCount = 0;
};

// ---- Boosts and hero mode ----

struct EntityHeroMoveTransformData {
    RESOLUTION_RECORD(HeroMoveTransform);
    GridEntity originalEntity;
    GridEntityData transformEntityData;
    bool isFirstOfBatch = false, isLastOfBatch = false;
    int collectibleCurrency = 0;
    GridEntity transformedEntity;  // set when the next stage opens
};
struct EntityPreGameBoostTransformData {
    RESOLUTION_RECORD(PreGameBoostTransform);
    struct TransformData {
        GridEntity originalEntity;
        GridEntityData transformEntityData;
        std::string boostId;
        GridEntity transformedEntity;  // set when the next stage opens
    };
    std::vector<TransformData> transformDataList;
    std::string rewardedPrefab;
    PreGameBoostContext Context = PreGameBoostContext::PreGameBoost;
};
struct EntitySetSortOrderData {
    RESOLUTION_RECORD(SetSortOrder);
    int sortOrder = 0;
    GridEntity entity;
};

// ---- For playback alone ----

struct FullBoardSyncData {
    RESOLUTION_RECORD(FullBoardSync);
};
struct UpdateTokenInfoData {
    RESOLUTION_RECORD(UpdateTokenIcons);
    std::vector<TokenGroupData> specialTokenGroups;
    std::uint64_t DataCounter = 0;
};
struct UpdateTokenGroupGlowData {  // one that is older than another already shown is skipped
    RESOLUTION_RECORD(UpdateTokenGroupGlow);
    std::vector<TokenGroupData> tokenGlowGroups;
    std::uint64_t DataCounter = 0;
};
struct ClaimedEventObjectiveData {  // a live event counts something that happened on the board
    RESOLUTION_RECORD(ClaimedEventObjective);
    Ref<ISharedEventWithMatchGameObjectives> Event;
    int ValueToPresent = 0;
    std::vector<GridIndex> GridIndices;  // from where it came
};

#undef RESOLUTION_RECORD
