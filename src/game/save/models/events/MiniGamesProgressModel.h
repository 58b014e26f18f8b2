#pragma once
#include "game/save/BaseSaveDataModel.h"

ENUM(MiniGameCompletionStatus, NotCompleted, Skipped, CompletedBronze, CompletedSilver, CompletedGold, RewardClaimed);

// Where the player stands with one mini-game.
struct MiniGameProgressModel {
    std::string LevelId;
    MiniGameCompletionStatus CompletionStatus = MiniGameCompletionStatus::NotCompleted;
    int MinigameSeen = 0;  // presses of the play button while it was offered
    int NumTotalAttempts = 0;
    bool PlayButtonSeen = false;  // the button has played its entrance

    bool IsCompletedAndRewardUnclaimed() const;
    void Reset();
    void Describe(Fields& fields);
    void Merge(const MiniGameProgressModel& other);
};

// The mini-games that the player has met.  Of one that both copies know, a merge takes the further
// status, so that a medal is neither lost nor paid twice.
struct MiniGamesProgressModel : SaveDataModel<MiniGamesProgressModel> {
    std::vector<MiniGameProgressModel> Models;

    // An entry is valid until the next one is created.
    MiniGameProgressModel* TryGet(const std::string& levelId);
    MiniGameProgressModel& GetOrCreate(const std::string& levelId);

    void Describe(Fields& fields) override { fields("Models", Models); }
    MergeResult Merge(const MiniGamesProgressModel& other);
    void Reset() override { Models.clear(); }
};
