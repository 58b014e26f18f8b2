#pragma once
#include "LevelOutcome.h"

struct LevelAccountData;

// The summary of one attempt at a level of a mini-game.
struct MinigameLevelAccountData {
    std::string MiniGameId;
    std::string ObjectiveType;                                    // "Infinite" or "Finite"
    std::map<std::string, int> ObjectiveGoal, ObjectiveProgress;  // by "Bronze", "Silver" and "Gold", or by "Goal"
    LevelOutcome Outcome{};
    float TimeStarting = 0, TimeRemaining = 0, TimeTaken = 0, TimeAdded = 0, LoadTime = 0;  // in seconds
    int MovesUsed = 0, Attempts = 0;
    int RocketsCreated = 0, BombsCreated = 0, ChilisCreated = 0;
    int RocketRocketComboCreated = 0, RocketBombComboCreated = 0, RocketChiliComboCreated = 0, BombBombComboCreated = 0,
        BombChiliComboCreated = 0, ChiliChiliComboCreated = 0;

    // Moves, specials and combinations: the rules count them in the account that every level has.
    void SetCounts(const LevelAccountData& account);
};
