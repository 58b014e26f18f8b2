/*
 * Keeps the lasting record of attempts at a level, with one listener for each way of playing.
 * Create picks the listener; making one for the main progression or a mini-game already counts an
 * attempt, and Record later adds how it ended. The main listener also moves the player on and asks
 * for a save, the mini-game one fills in the account that is sent afterwards, and the side map's
 * notes only the outcome.
 */
#include "ProgressListeners.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/ProgressLossCheck.h"
#include "game/save/models/MatchTwoLevelsProgressModel.h"
#include "game/save/models/events/MiniGamesProgressModel.h"
#include "game/save/models/player/PlayerBehaviour.h"

namespace {
// Stops at the largest int, as adding to it would overflow: the comparison adds 1 below the limit
// and 0 at it.
void CountOneMore(int& counter) { counter += counter < std::numeric_limits<int>::max(); }

// A level of the main progression, or of the event that follows it.  A merge may replace the models in the middle of a
// level, so they are looked up each time.
class MatchTwoProgressListener : public IMatchTwoProgressListener {
public:
    // The index is fixed for the whole attempt, so a win is recorded for the level that was begun.
    // Where there is no entry for it, only the total goes up.
    MatchTwoProgressListener(Level& level, LevelServices& services)
        : IMatchTwoProgressListener(level, services),
          levelIndex(services.levels.IsDebugLevel() ? 0 : services.levels.LevelIndex()) {
        if (auto* entry = Entry()) CountOneMore(entry->numAttempts);
        CountOneMore(Progress().TotalLevelAttempts);
    }

private:
    MatchTwoLevelsProgressModel& Progress() { return *services.player->Model<MatchTwoLevelsProgressModel>(); }
    MatchTwoLevelProgressModel* Entry() { return Progress().GetOrCreate(services.levels.Library(), levelIndex); }

    void Record(LevelOutcome outcome) override {
        // The account learns the outcome even when the level has no entry to count it in.
        level.account.Outcome = outcome;
        if (auto* entry = Entry()) Count(outcome, *entry);
        if (outcome != LevelOutcome::Won && services.social) services.social->SyncProfile();
    }

    // Only a win of the furthest unlocked level advances. With a furthest level of 0 the
    // comparison uses 1, so winning level 1 unlocks level 2; winning level 5 again when 9 is the
    // furthest only updates the trophies. Index 0 can never match, because the right side is at
    // least 1.
    void Count(LevelOutcome outcome, MatchTwoLevelProgressModel& entry) {
        level.account.Attempts = entry.numAttempts;
        CountOneMore(outcome == LevelOutcome::Won    ? entry.numWins
                     : outcome == LevelOutcome::Lost ? entry.numFails
                                                     : entry.numQuits);
        // A save that states no level, or one below the first, plays the first.
        if (outcome == LevelOutcome::Won && levelIndex == std::max(Progress().FurthestUnlockedLevelIndex, 1))
            Advance();
        else if (outcome == LevelOutcome::Won && services.social)
            services.social->UpdateTrophyValue();
        // Asked for last, so that the save includes the new counts and the next level.
        services.player->RequestWriteProgressSaveDataToExternal("Match 2",
                                                                {.immediate = outcome == LevelOutcome::Lost});
    }

    void Advance() {
        services.player->Model<PlayerBehaviour>()->AddLevelCompletedTimeStampAndTrimStaleEntries(
            TimeUtils::GetUtcNow());
        services.player->SetLevelToPlay(levelIndex + 1);
        // Gives the next level its entry right away, before it is first played.
        Progress().GetOrCreate(services.levels.Library(), levelIndex + 1);
    }

    const int levelIndex;  // 0: a level from outside the library, which does not move the player on
};

// The mini-games ask for the save themselves.
class MinigameMatchTwoProgressListener : public IMatchTwoProgressListener {
public:
    MinigameMatchTwoProgressListener(Level& level, LevelServices& services)
        : IMatchTwoProgressListener(level, services),
          levelId(services.miniGames->CurrentLevelId()) {
        CountOneMore(Attempts());
    }

private:
    // Looked up by id each time, so no reference to the model is kept during the level.
    int& Attempts() { return services.player->Model<MiniGamesProgressModel>()->GetOrCreate(levelId).NumTotalAttempts; }

    void Record(LevelOutcome outcome) override {
        MinigameLevelAccountData& account = *services.matchGame.MinigameLevelAccountData;
        // Both accounts get the outcome, since it is the mini-game's own that is sent at the end.
        account.Outcome = level.account.Outcome = outcome;
        account.Attempts = Attempts();
        if (!level.IsTimeAttackMode()) return;
        account.TimeRemaining = std::chrono::duration<float>(level.lossCondition.TimeRemaining()).count();
        // Needs the remaining time from the line above. Starting with 60 seconds, 15 added and 20
        // left, the level took 55.
        account.TimeTaken = account.TimeStarting + account.TimeAdded - account.TimeRemaining;
    }

    const std::string levelId;
};

class SideMapMatchTwoProgressListener : public IMatchTwoProgressListener {
public:
    SideMapMatchTwoProgressListener(Level& level, LevelServices& services)
        : IMatchTwoProgressListener(level, services) {}

private:
    void Record(LevelOutcome outcome) override { level.account.Outcome = outcome; }
};
}

// Whatever is neither a mini-game nor the side map is recorded as main progression.
std::unique_ptr<IMatchTwoProgressListener> IMatchTwoProgressListener::Create(Level& level, WayOfPlaying way,
                                                                             LevelServices& services) {
    if (way == WayOfPlaying::MiniGame) return std::make_unique<MinigameMatchTwoProgressListener>(level, services);
    if (way == WayOfPlaying::SideMap) return std::make_unique<SideMapMatchTwoProgressListener>(level, services);
    return std::make_unique<MatchTwoProgressListener>(level, services);
}
