/*
 * Works out how far a new player has come and answers the questions that depend on it: whether to
 * start with a level, whether to play on, which rewards to hold back and which kitchen task to
 * take back. RefreshFTUEState derives the state from the saved flags and the reached level at each
 * call, so no copy of it can go stale. The flags are changed in place through Flags(), and the
 * change is written out when the caller then uses Save().
 */
#include "FTUEController.h"

#include "engine/Screen.h"
#include "game/level/LevelContent.h"
#include "game/level/popups/LevelSelectPopup.h"
#include "game/save/Player.h"
#include "game/save/models/FTUEModel.h"

// The pointer is dereferenced unchecked, so the save must hold an FTUEModel before anything here
// is asked. The reference is to the player's own model, not to a copy.
FTUEModel& FTUEController::Flags() const { return *player.Model<FTUEModel>(); }

void FTUEController::Save() {
    player.RequestWriteProgressSaveDataToExternal("First hour", {.immediate = true, .forceOfflineSave = true});
}

FTUEState FTUEController::RefreshFTUEState() {
    using enum FTUEState;
    constexpr int levelOfWorktop = 4;
    const FTUEModel& flags = Flags();
    const int level = player.ReachedLevel();
    // The order of these tests is the rule: the first that fits wins. Finished comes first, so a
    // player who skipped the first hour is done at any level.
    if (flags.Finished) return eFTUEFinished;
    if (level <= 1) return eFirstStart;
    if (level <= Settings().maxSequentialLevel) return eSequentialLevels;
    // From here the level is past the sequential ones, and the two flags lead through the kitchen
    // in this order.
    if (!flags.SeenMiniProfilePopup) return eFinishedSequentialLevels;
    if (!flags.KitchenCustomizationIntroPlayed) return eSeenProfilePopup;
    if (level < levelOfWorktop) return eKitchenCustomizationIntroPlayed;
    // Level 4 without AfterLevel4 gives eAfterLevel3. With that flag, or from level 5 on, the
    // first hour counts as finished even if the Finished flag was not set.
    return level == levelOfWorktop && !flags.AfterLevel4 ? eAfterLevel3 : eFTUEFinished;
}

// ---- Levels ----

bool FTUEController::StartsWithLevel(int levelIndex) {
    const FTUEState state = RefreshFTUEState();
    const bool isInLevels =
        state == FTUEState::eSequentialLevels || (state == FTUEState::eFirstStart && Settings().autoStartFirstLevel);
    // The question has a side effect: each call that answers yes also reports the step. Ask once
    // for each start.
    if (isInLevels) TryFireFTUEAnalytic(fmt::format("Level{}StartPopup", levelIndex));
    return isInLevels;
}

// Who has skipped the first hour comes home after each level.
bool FTUEController::ShouldAutoplayNextLevel(int levelIndex) const {
    const FTUESettingsModel settings = Settings();
    // The upper limit is excluded. With limits of 1 and 3, levels 1 and 2 lead on to the next one
    // and level 3 doesn't.
    return !Flags().Finished && levelIndex >= settings.minSequentialLevel && levelIndex < settings.maxSequentialLevel;
}

Ref<AbstractPopupController> FTUEController::getNextPopup(std::function<void()> playAction) {
    // Kept in a member that the popup's handler reads when it is pressed. A later call replaces
    // the action, also for a popup that is still open.
    playNextLevel = std::move(playAction);
    auto popup = LoadScreen<LevelSelectPopup>(LevelSelectPopup::PopupPath);
    popup->Setup({.showCloseButton = false});
    popup->OnPlayAction.Add(this, [this] { playNextLevel(); });
    return popup;
}

// The level that was just won, and not the one to which the win has already moved the player's progress.
void FTUEController::TryFireFTUEAnalytic(const std::string& step) {
    player.TryFireFTUEAnalytic(step, LevelServices::Current().levels.LevelIndex());
}

// ---- Rewards ----

bool FTUEController::RewardUnlocked(const std::string& rewardId) const {
    const MatchContent& rules = *LevelServices::Current().Content().match;
    const int level = player.ReachedLevel();
    // Each in-game boost has its own unlock level, while the pre-game boosts share one. With an
    // unlock level of 5, a player at 4 is refused and one at 5 is not. An id in neither table
    // counts as unlocked.
    if (auto* boost = rules.inGameBoosts.GetData(rewardId); boost && boost->unlockLevel > level) return false;
    return !rules.preGameBoosts.GetData(rewardId) || rules.preGameBoosts.UnlockLevel <= level;
}

std::vector<const Reward*> FTUEController::FilterBlockedRewards(std::vector<const Reward*> rewards) const {
    auto areUnlocked = [this](const Reward& reward) {
        return std::ranges::all_of(reward.items,
                                   [this](const RewardPayout& payout) { return RewardUnlocked(payout.name); });
    };
    // One locked item removes the whole reward, and so does one in its adReward. A reward without
    // items stays, because all_of is true for an empty list.
    std::erase_if(rewards, [&](const Reward* reward) {
        return !areUnlocked(*reward) || (reward->adReward && !areUnlocked(*reward->adReward));
    });
    return rewards;
}

// ---- Tasks of the kitchen ----

void FTUEController::ResetTutorialRequirements() {
    const FTUEState state = RefreshFTUEState();
    // Nobody may have set the function, and calling an empty std::function would throw.
    if (!ReBlockFtueTasks) return;
    if (state == FTUEState::eSeenProfilePopup || state == FTUEState::eFTUEKitchenMigration)
        ReBlockFtueTasks(cabinetTask);
    if (state == FTUEState::eAfterLevel3) ReBlockFtueTasks(worktopTask);
}

// ---- For testers and bots ----

void FTUEController::SkipKitchenFTUE() {
    // Changes the flags in memory; saving is left to the caller, as for SkipFTUE and Reset.
    Flags().SeenMiniProfilePopup = Flags().KitchenCustomizationIntroPlayed = true;
}

void FTUEController::SkipFTUE() {
    SkipKitchenFTUE();
    Flags().AfterLevel4 = Flags().Finished = true;
}

void FTUEController::Reset() { Flags().Reset(); }
