#pragma once
// The summaries of one attempt at a level.  The rules count what happens on the board, on the thread that resolves it;
// whoever knows the rest fills it in before the record is sent.
#include "game/board/GridEntityModel.h"

class GridResolutionStage;

struct LevelAccountData {
    int LevelId = 0, Attempts = 0;
    std::string Mode;     // "main_progression", "eoc_league" or "side_map"
    std::string Outcome;  // "Retry", ...
    std::string LevelDifficulty, InterstitialSegmentId;
    DateTime LevelStartTime, LevelEndTime;
    float LoadTime = 0;
    std::int64_t TimeTaken() const { return LevelEndTime.ToEpochSeconds() - LevelStartTime.ToEpochSeconds(); }

    int MovesStarting = 0, MovesUsed = 0, MovesRemaining = 0;
    bool ContinueUsed = false, PlayOnAdOffered = false, PlayOnAdWatched = false;
    int TimesPlayedOn = 0;
    int CurrencyValueUsed = 0;  // coins for continues, and what the used boosts are worth

    int BoostHammerUsed = 0, BoostPeelerUsed = 0, BoostKnifeUsed = 0, BoostWhiskUsed = 0, BoostRocketUsed = 0,
        BoostBombUsed = 0, BoostChilliUsed = 0, BoostsUsed = 0;
    int WinStreakLevel = 0, WinStreakBoostsUsed = 0;

    int RocketCreated = 0, BombCreated = 0, ChiliCreated = 0, TotalRocketCreated = 0;
    int SpecialDoubleLineBombCreated = 0, SpecialLineAreaBombCreated = 0, SpecialColorLineBombCreated = 0,
        SpecialDoubleAreaBombCreated = 0, SpecialColorAreaBombCreated = 0, SpecialDoubleColorBombCreated = 0;
    int BlueTokensCollected = 0, GreenTokensCollected = 0, OrangeTokensCollected = 0, PurpleTokensCollected = 0,
        YellowTokensCollected = 0, RedTokensCollected = 0;

    float ObjectivePercentage = 0;
    std::map<std::string, int> LevelObjectiveGoal, LevelObjectiveProgress;
    int ScorePreHero = 0, ScorePostHero = 0, StarsEarned = 0;

    // What the level earned for events.
    int TournamentTokensCollected = 0, CollectableTokens = 0, CashCollected = 0, PiggyCoinsAdded = 0,
        CollectEventTokensSpawnedInLevel = 0, CollectEventTokensCollectedInLevel = 0, FirstTryEventTrophies = 0,
        BingoTokensEarned = 0, CompRaceEventTrophies = 0, HotStreakEventTrophies = 0, HotStreakEventTier = 0;

    void RegisterBoostUsed(Name boostID, int coinValue);
    void RegisterSpecialMatched(Name templateID);
    void RegisterSpecialCreated(Name templateID);  // counts those that others merged into
    void UpdateCollectedTokens(const GridResolutionStage& stage);
};

struct MinigameLevelAccountData {
    std::string MiniGameId, ObjectiveType, Outcome;
    std::map<std::string, int> ObjectiveGoal, ObjectiveProgress;
    float TimeStarting = 0, TimeRemaining = 0, TimeTaken = 0, TimeAdded = 0, LoadTime = 0;  // in seconds
    int MovesUsed = 0, Attempts = 0;
    int RocketsCreated = 0, BombsCreated = 0, ChilisCreated = 0;
    int RocketRocketComboCreated = 0, RocketBombComboCreated = 0, RocketChiliComboCreated = 0, BombBombComboCreated = 0,
        BombChiliComboCreated = 0, ChiliChiliComboCreated = 0;

    void SetCounts(const LevelAccountData& account);  // what was made and used in the level
};
