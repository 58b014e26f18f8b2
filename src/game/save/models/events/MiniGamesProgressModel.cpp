/*
 * Tracks the player's state in each mini-game and merges two copies of it. The list model finds or
 * creates entries by LevelId, and a merge pairs entries by that id. Several rules compare
 * CompletionStatus by size, so the order of the enum's values is part of the logic.
 */
#include "MiniGamesProgressModel.h"

#include "game/save/models/MergeRules.h"
#include "game/save/models/StoredForms.h"

bool MiniGameProgressModel::IsCompletedAndRewardUnclaimed() const {
    using enum MiniGameCompletionStatus;
    // The range covers the three medals; Skipped lies below it and RewardClaimed above.
    return CompletionStatus >= CompletedBronze && CompletionStatus <= CompletedGold;
}

// Members not named here return to their defaults. The new value is complete before it is
// assigned, so reading the old members is fine.
void MiniGameProgressModel::Reset() { *this = {.LevelId = LevelId, .MinigameSeen = MinigameSeen}; }

void MiniGameProgressModel::Describe(Fields& fields) {
    fields("LevelId", LevelId).NullWhenEmpty();
    fields("CompletionStatus", CompletionStatus);
    fields("MinigameSeen", MinigameSeen);
    fields("NumTotalAttempts", NumTotalAttempts);
    fields("PlayButtonSeen", PlayButtonSeen);
    DescribeDerived<&MiniGameProgressModel::IsCompletedAndRewardUnclaimed>(fields, "IsCompletedAndRewardUnclaimed",
                                                                           *this);
}

void MiniGameProgressModel::Merge(const MiniGameProgressModel& other) {
    // RewardClaimed is the highest status, so it wins over CompletedGold from the other copy.
    TakeLarger(CompletionStatus, other.CompletionStatus);
    TakeLarger(MinigameSeen, other.MinigameSeen);
    TakeLarger(NumTotalAttempts, other.NumTotalAttempts);
    PlayButtonSeen |= other.PlayButtonSeen;
}

MiniGameProgressModel* MiniGamesProgressModel::TryGet(const std::string& levelId) {
    auto found = std::ranges::find(Models, levelId, &MiniGameProgressModel::LevelId);
    return found == Models.end() ? nullptr : &*found;
}

MiniGameProgressModel& MiniGamesProgressModel::GetOrCreate(const std::string& levelId) {
    MiniGameProgressModel* found = TryGet(levelId);
    // Only the id is given, so the other members start at their defaults. Growing the vector can
    // move the entries that callers point to.
    return found ? *found : Models.emplace_back(levelId);
}

MergeResult MiniGamesProgressModel::Merge(const MiniGamesProgressModel& other) {
    MergeById(Models, other.Models, &MiniGameProgressModel::LevelId);
    return MergeResult::WithMerge();
}
