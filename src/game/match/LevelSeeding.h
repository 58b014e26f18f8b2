#pragma once
// What a level brings with it beside its board.
#include "LevelData.h"

#include "game/board/resolution/GridResolver.h"

class RocketOrientations {
public:
    explicit RocketOrientations(const std::vector<RocketOrientationGroup>& groups) : groups(groups) {}
    std::optional<bool> Take(GridIndex cell);  // each is used once

private:
    std::vector<RocketOrientationGroup> groups;  // with what is left of their rotations
};

// Some goals are partly met by what stands on the level's boards.
void CalculateInitialProgressForObjectives(GridResolutionStage& stage, std::span<const RawGridData> grids);

struct CollectibleCurrencySettings {
    int CurrencyPerToken = 0;
    int MinTokensWithCurrencyOnLevelStart = 0, MaxTokensWithCurrencyOnLevelStart = 0;
    float TokenWithCurrencySpawnChance = 0;
    int MaxTokensPerLevel = 0, MaxTokensOnBoard = 0;
    void Describe(Fields& fields);
};

// Names each token that leaves the board with currency.  One that hands it on to what takes its place keeps it.
void FindCollectedCurrency(const GridResolutionStage& stage,
                           const std::function<void(int amount, GridIndex cell)>& found);

// The currency of an event that tokens carry.  Its draws are not those of the board.
class CollectibleCurrency {
public:
    CollectibleCurrency(const CollectibleCurrencySettings& settings, RandomNumberProvider random)
        : Settings(settings),
          Rng(random) {}

    const CollectibleCurrencySettings Settings;
    RandomNumberProvider Rng;
    int SpawnedTokens = 0, TotalTokensSpawned = 0;

    void AddToBoard(GridEntityModel& board);         // of a new level
    void AddToSpawnedToken(GridResolver& resolver);  // when a stage opens: to one at most
    void OnStageClosing(const GridResolutionStage& stage);

private:
    bool MayAdd() const {
        return SpawnedTokens < Settings.MaxTokensOnBoard && TotalTokensSpawned < Settings.MaxTokensPerLevel;
    }
    void Add(GridEntityModel& board, NumericID token);
};
