#pragma once
#include "LevelOutcome.h"

#include "game/board/model/GridEntityModel.h"

class GridResolutionStage;
class ScoreController;
struct BoardContent;

// The summary of one attempt at a level.  The rules count what happens on the board, on the thread that resolves it;
// whoever knows the rest fills it in before the record is sent.  Features and events add what it has earned there.
struct LevelAccountData {
    int LevelId = 0, Attempts = 0;
    std::string Mode;  // "main_progression", "eoc_league" or "side_map"
    bool IsOnSideMap() const { return Mode == "side_map"; }
    LevelOutcome Outcome{};
    std::string LevelDifficulty, InterstitialSegmentId;
    float LoadTime = 0;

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

    int TournamentTokensCollected = 0, CollectEventTokensSpawnedInLevel = 0, CollectEventTokensCollectedInLevel = 0;
    std::map<std::string, int> Earned;  // in features and events, by the names for analytics: "piggy_coins_added"

    // ---- By the game's clock ----
    void setLevelStartTime(DateTime now) { levelStartTime = now.ToEpochSeconds(); }
    void SetLevelEndTime(DateTime now) { levelEndTime = now.ToEpochSeconds(); }
    int TimeTaken() const { return int(levelEndTime - levelStartTime); }  // in seconds

    // ---- While moves are resolved ----
    void RegisterBoostUsed(Name boostID, int coinValue);
    void RegisterSpecialMatched(Name templateID);
    void RegisterSpecialCreated(Name templateID);  // counts those that others merged into
    void UpdateCollectedTokens(const GridResolutionStage& stage);

    // ---- How the level stands ----
    void SetScoresAndStars(const ScoreController& scores);
    void SetObjectivePercentage(const GridResolutionStage& stage, const BoardContent& content);
    void SetObjectiveGoalAndProgress(const GridResolutionStage& stage, const BoardContent& content);

private:
    std::int64_t levelStartTime = 0, levelEndTime = 0;
};
