/*
 * Records for entering, playing and leaving levels; the account signals wrap whole data records
 * from the match code.
 */
#pragma once
#include "AppSignals.h"
#include "game/match/LevelAccountData.h"
#include "game/match/MinigameLevelAccountData.h"

struct MatchGameEnteredSignal {};
struct MatchGameExitingSignal {};
struct LevelStartedSignal {
    std::string Mode;
    int LevelId = 0, WinStreakLevel = 0;
};
struct LevelWonSignal {};
/* The leading colons name the global type, because the member inside has the same name. */
struct LevelAccountSignal {
    ::LevelAccountData LevelAccountData;
};
struct MinigameLevelAccountSignal {
    ::MinigameLevelAccountData MinigameLevelAccountData;
};
struct TimeAttackStartPopupShownSignal {
    std::string MinigameId, ObjectiveType;
    std::map<std::string, int> ObjectiveGoal;
    SignalProperties RewardOffered;
    std::string Outcome, Context;
};
