/*
 * Seeds a level with state beyond its board: rocket orientations, the starting progress of goals,
 * and tokens that carry currency. CollectibleCurrency picks tokens when the level starts, and
 * later one at most among those that the previous stage spawned. Both ways ask MayAdd before Add,
 * which raises two counters. When a stage closes, FindCollectedCurrency reports the carriers that
 * left, and only the count on the board goes down.
 */
#include "LevelSeeding.h"

#include "game/board/model/BoardQueries.h"

std::optional<bool> RocketOrientations::Take(GridIndex cell) {
    // A group without rotations left is passed over, so a cell named by two groups moves on to the
    // second. For a cell in a single group with {true, false}, the calls give true, then false,
    // then nothing.
    for (RocketOrientationGroup& group : groups) {
        if (!Contains(group.GridPositions, cell) || group.Rotations.empty()) continue;
        bool rotation = group.Rotations.front();
        group.Rotations.erase(group.Rotations.begin());
        return rotation;
    }
    return {};
}

// Both without properties, or with one in common.
static bool HaveCommonProperties(const GridEntityData& a, const GridEntityData& b) {
    if (a.TemplateID != b.TemplateID) return false;
    if (a.Properties.empty() || b.Properties.empty()) return a.Properties.empty() && b.Properties.empty();
    return std::ranges::any_of(a.Properties, [&](auto& property) { return Contains(b.Properties, property); });
}

static int GetGridIndexCountOfEntityTypes(const GridEntityData& description, std::span<const RawGridData> grids) {
    // Counts cells, not entries: one matching entry with three GridIndices adds 3.
    int count = 0;
    for (const RawGridData& grid : grids)
        for (auto* list : {&grid.tiles, &grid.tokens})
            for (const GridEntityData& entity : *list)
                if (HaveCommonProperties(description, entity)) count += entity.GridIndices.size();
    return count;
}

void CalculateInitialProgressForObjectives(GridResolutionStage& stage, std::span<const RawGridData> grids) {
    // The two kinds start from different sources: RemoveAllEntities counts what stands on the
    // stage's model at this moment, SpreadEntity the cells in the raw data of all the grids passed
    // in.
    for (GameObjective& objective : stage.objectives.Objectives)
        if (objective.Type == ObjectiveType::RemoveAllEntities)
            objective.SetRemainingItems(GetGridEntityCountOfEntityTypes(objective.Entries(), stage.model));
        else if (objective.Type == ObjectiveType::SpreadEntity)
            objective.Progress = GetGridIndexCountOfEntityTypes(objective.Entity(), grids);
}

void CollectibleCurrencySettings::Describe(Fields& fields) {
    fields("CurrencyPerToken", CurrencyPerToken);
    fields("MinTokensWithCurrencyOnLevelStart", MinTokensWithCurrencyOnLevelStart);
    fields("MaxTokensWithCurrencyOnLevelStart", MaxTokensWithCurrencyOnLevelStart);
    fields("TokenWithCurrencySpawnChance", TokenWithCurrencySpawnChance);
    fields("MaxTokensPerLevel", MaxTokensPerLevel);
    fields("MaxTokensOnBoard", MaxTokensOnBoard);
}

void FindCollectedCurrency(const GridResolutionStage& stage,
                           const std::function<void(int amount, GridIndex cell)>& found) {
    auto collect = [&](const GridEntity& entity) {
        const int amount = entity ? stage.model.GetProperty(Property::CollectibleCurrency, entity) : 0;
        if (amount > 0) found(amount, entity.Origin());
    };
    for (const auto& removed : stage.All<EntityRemovedData>())
        if (removed.RemovalCause != EntityRemovalCause::ReplacedByRotarySpawner) collect(removed.entity);
    // Of these transforms only ReplaceEntity counts as leaving the board. The boost and hero
    // transforms below report the entity as it was before.
    for (const auto& change : stage.All<EntityTransformedData>())
        if (change.transformType == TransformType::ReplaceEntity) collect(change.entity);
    for (const auto& boost : stage.All<EntityPreGameBoostTransformData>())
        for (const auto& change : boost.transformDataList) collect(change.originalEntity);
    for (const auto& change : stage.All<EntityHeroMoveTransformData>()) collect(change.originalEntity);
}

void CollectibleCurrency::Add(GridEntityModel& board, NumericID token) {
    board.SetProperty(Property::CollectibleCurrency, token, Settings.CurrencyPerToken);
    ++SpawnedTokens;
    ++TotalTokensSpawned;
}

void CollectibleCurrency::AddToBoard(GridEntityModel& board) {
    std::vector<NumericID> candidates;
    // Tokens that already carry currency are left out, so none is counted twice.
    for (const GridEntity& entity : board.EntitiesWithRule(GridEntityRuleID::HasCollectibleCurrency))
        if (board.GetProperty(Property::CollectibleCurrency, entity) == 0) candidates.push_back(entity);
    SpawnedTokens = TotalTokensSpawned = 0;
    Rng.ShuffleList(candidates);
    // The count is an upper limit: with 5 drawn, 3 candidates and room for them under both maxima,
    // 3 tokens get currency.
    int count = Rng.Next(Settings.MinTokensWithCurrencyOnLevelStart, Settings.MaxTokensWithCurrencyOnLevelStart + 1);
    for (NumericID token : candidates)
        if (SpawnedTokens < count && MayAdd()) Add(board, token);
}

void CollectibleCurrency::AddToSpawnedToken(GridResolver& resolver) {
    if (SpawnedTokens >= Settings.MaxTokensOnBoard) return;
    GridEntityModel& board = resolver.CurrentResolutionStage().model;
    std::vector<NumericID> candidates;
    // The spawns come from the previous stage, but the rule is checked and the currency set on the
    // current model.
    for (auto& spawn : resolver.PreviousResolutionStage()->All<EntitySpawnData>())
        if (board.HasRule(spawn.entity, GridEntityRuleID::HasCollectibleCurrency)) candidates.push_back(spawn.entity);
    Rng.ShuffleList(candidates);
    // Drawn even when there are no candidates. With a chance of 0.25, a draw of 0.2 is lucky and
    // 0.3 is not.
    bool isLucky = Rng.NextDouble() <= Settings.TokenWithCurrencySpawnChance;
    if (isLucky && !candidates.empty() && MayAdd()) Add(board, candidates[0]);
}

void CollectibleCurrency::OnStageClosing(const GridResolutionStage& stage) {
    // TotalTokensSpawned stays as it is, so MaxTokensPerLevel holds for the whole level, while
    // MaxTokensOnBoard frees a place again.
    FindCollectedCurrency(stage, [this](int, GridIndex) { SpawnedTokens = std::max(SpawnedTokens - 1, 0); });
}
