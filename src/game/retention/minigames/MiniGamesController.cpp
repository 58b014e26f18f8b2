/*
 * Chooses the mini-game to offer, starts it, records its result and lists the prizes still to be
 * claimed. Settings are filtered into a list; the player's furthest level picks an entry from it,
 * and the saved progress and a readable level file decide whether it is offered. Starting one
 * loads its level before the scene changes. Completion stores a medal in the progress model, from
 * which MiniGameRewards later derives the prize.
 */
#include "MiniGamesController.h"

#include "TimeAttackCompletePopup.h"
#include "base/Paths.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/match/LevelData.h"
#include "game/menu/HomeServices.h"
#include "game/save/models/player/PlayerBehaviour.h"

using enum MiniGameCompletionStatus;

MiniGamesController::MiniGamesController(Player& player, GlobalRemoteSettingsProvider& remoteSettings,
                                         ReadLevel readLevel)
    : player(player),
      remoteSettings(remoteSettings),
      readLevel(std::move(readLevel)) {
    remoteSettings.OnRemoteSettingsUpdated.Add(this, &MiniGamesController::UpdateSettings);
    // Fills the list at once, without waiting for the first update.
    UpdateSettings();
}

// ---- Which there are ----

void MiniGamesController::UpdateSettings() {
    settings = remoteSettings.GetDataModelCopy<MiniGamesSettingsModel>();
    // New settings may name another file for the same level id, so earlier answers no longer hold.
    hasLevel.clear();
    ListMiniGames();
}

void MiniGamesController::ListMiniGames() {
    // Cleared before the check, so that a feature switched off has no mini-games at all.
    miniGames.clear();
    if (!IsActive()) return;
    // The first entry wins. Lookups go by required level or by level id and take the first match,
    // so both must be unique: of two entries for level 20, the second is logged and left out.
    for (const MiniGameData& each : settings.MiniGames)
        if (std::ranges::count(miniGames, each.RequiredLevel, &MiniGameData::RequiredLevel) > 0)
            Log(LogLevel::Error, fmt::format("[MiniGamesController] multiple minigames with the same level requirement "
                                             "found. Level index: {}",
                                             each.RequiredLevel));
        else if (TryGetMiniGameData(each.LevelId))
            Log(LogLevel::Error,
                "[MiniGamesController] multiple minigames with the same level id found. Level id: " + each.LevelId);
        else
            miniGames.push_back(each);
}

std::optional<MiniGameData> MiniGamesController::TryGetMiniGameData(const std::string& levelId) const {
    auto found = std::ranges::find(miniGames, levelId, &MiniGameData::LevelId);
    return found == miniGames.end() ? std::nullopt : std::optional(*found);
}

const MiniGameData* MiniGamesController::BeforeNextLevel() const {
    const int level = player.Models.GetFurthestUnlockedLevelIndex();
    // The level must match exactly: a mini-game for level 20 is found while the furthest level is
    // 20, and no longer at 21. The pointer leads into the list and is void once that is rebuilt.
    auto found = std::ranges::find(miniGames, level, &MiniGameData::RequiredLevel);
    return found == miniGames.end() ? nullptr : &*found;
}

std::optional<MiniGameData> MiniGamesController::AvailableMiniGame() const {
    const MiniGameData* next = BeforeNextLevel();
    if (!next || ProgressOf(next->LevelId).CompletionStatus != NotCompleted) return {};
    // Comes last because it may have to read and parse the file.
    return HasLevel(*next) ? std::optional(*next) : std::nullopt;
}

bool MiniGamesController::HasSeenMiniGame() const {
    const MiniGameData* next = BeforeNextLevel();
    return next && ProgressOf(next->LevelId).PlayButtonSeen;
}

bool MiniGamesController::HasLevel(const MiniGameData& miniGame) const {
    auto known = hasLevel.find(miniGame.LevelId);
    // A failure is remembered as well, so a missing or broken file is not read and logged again on
    // each question.
    if (known == hasLevel.end()) known = hasLevel.emplace(miniGame.LevelId, ReadLevelOf(miniGame).has_value()).first;
    return known->second;
}

void MiniGamesController::OnMenuStarted() {
    // Only the flag and the remembered answers go; the loaded level and its id stay.
    isPlaying = false;
    hasLevel.clear();
}

// ---- Playing one ----

std::optional<RawLevelData> MiniGamesController::ReadLevelOf(const MiniGameData& miniGame) const {
    // The file name comes from the settings, so its path is checked before the reader gets it. A
    // refused path ends like a missing file.
    auto text = SafeRelativePath(miniGame.Filename) ? readLevel(miniGame) : std::nullopt;
    if (!text || text->empty()) {
        Log(LogLevel::Error, "[MiniGamesController] levelJson was null");
        return {};
    }
    try {
        // A file that can't be parsed counts as no level, so its DataError does not reach the
        // menu.
        return ParseLevelData(*text);
    } catch (const DataError& error) {
        Log(LogLevel::Error, miniGame.Filename + ": " + error.what());
        return {};
    }
}

bool MiniGamesController::TryLoadLevel(const MiniGameData& miniGame) {
    auto level = ReadLevelOf(miniGame);
    if (level) levelData = std::move(*level);
    return level.has_value();
}

void MiniGamesController::TryStartMiniGame(const MiniGameData& miniGame) {
    TransitionService& transitions = *Project().TransitionService;
    // Leaves before anything is changed, so the level that is already on its way keeps its state.
    if (transitions.IsTransitioning()) return;  // to another level, perhaps
    isPlaying = IsActive() && TryLoadLevel(miniGame);
    currentLevelId = isPlaying ? miniGame.LevelId : "";
    if (!isPlaying) {
        // With a home screen present there is no need to lead the player back to it.
        if (HomeServices::Current().screen) return;
        return transitions.StartTransition({.target = Project().SceneSettings->mainMenuScene});
    }
    // The level counts the attempt when it begins.
    if (ProgressOf(miniGame.LevelId).NumTotalAttempts == 0) ++player.Model<PlayerBehaviour>()->MinigamesPlayed;
    // The level data, its id and the playing flag are set by now, so whoever asks during the
    // transition learns of the new level.
    transitions.StartTransition({.target = Project().SceneSettings->matchGameScene,
                                 .viewType = TransitionViewType::Minigame,
                                 .miniGame = {miniGame.LoadingScreenPrefabName, miniGame.MinigameTitleLocalizationKey},
                                 .sceneAudioTrigger = "TimeAttackScene"});
}

void MiniGamesController::CompleteMiniGame(const std::string& levelId, MinigameResult result) {
    // The current level id is empty after a failed start, and there is no progress to record for
    // it.
    if (!IsActive() || levelId.empty()) return;
    // Indexed by the result, so the order must follow MinigameResult: 0 gives NotCompleted and 3
    // gives CompletedGold. A larger value makes at() throw.
    static constexpr std::array statuses = {NotCompleted, CompletedBronze, CompletedSilver, CompletedGold};
    isPlaying = false;
    ProgressOf(levelId).CompletionStatus = statuses.at(std::size_t(result));
    Save("completed");
}

void MiniGamesController::SkipMiniGame(const std::string& levelId) {
    // Only an unfinished mini-game can be skipped; otherwise a medal whose prize still waits would
    // be overwritten.
    if (!IsActive() || ProgressOf(levelId).CompletionStatus != NotCompleted) return;
    ProgressOf(levelId).CompletionStatus = Skipped;
    Save("skipped");
}

Ref<AbstractPopupController> MiniGamesController::CreateCompletePopup(const Prize& prize,
                                                                      std::function<void()> onClaim) {
    // Without a payout there is nothing to show: the caller gets an empty reference, and onClaim
    // is not kept or called.
    if (!prize.payout) return {};
    onPrizeSeen = std::move(onClaim);
    auto popup = LoadScreen<TimeAttackCompletePopup>(TimeAttackCompletePopup::PopupPath);
    popup->Setup(prize);
    // The handler looks up the member when the button is pressed, so it calls the latest callback.
    // That must not be empty, since calling an empty std::function throws.
    popup->ClaimButtonPressed.Add(this, [this] { onPrizeSeen(); });
    return popup;
}

MiniGameProgressModel& MiniGamesController::ProgressOf(const std::string& levelId) const {
    return player.Model<MiniGamesProgressModel>()->GetOrCreate(levelId);
}

void MiniGamesController::Save(const std::string& occasion) {
    // Change the progress first and call this afterwards, as the write is requested at once.
    player.RequestWriteProgressSaveDataToExternal("MiniGamesController " + occasion, {.immediate = true});
}

// ---- For testers ----

void MiniGamesController::DebugResetMinigame(const std::string& levelId) {
    ProgressOf(levelId).Reset();
    Save("debug reset");
}

void MiniGamesController::DebugSetFeatureActive(bool isActive) {
    // Changes only this copy of the settings, so the next update replaces it. The list must be
    // rebuilt because it depends on the flag.
    settings.IsActive = isActive;
    ListMiniGames();
}

// ---- The prizes ----

auto MiniGameRewards::UnclaimedRewards() const -> std::vector<Won> {
    std::vector<Won> won;
    // Goes through the listed mini-games, so a prize is not reported while the feature is off or
    // its level is absent from the settings.
    for (const MiniGameData& miniGame : miniGames.MiniGames()) {
        const auto* progress = player.Model<MiniGamesProgressModel>()->TryGet(miniGame.LevelId);
        if (!progress || !progress->IsCompletedAndRewardUnclaimed() || miniGame.Rewards.empty()) continue;
        // Bronze gives index 0. With two rewards listed, an index of 2 is cut to 1, so higher
        // medals share the last reward. CompletedBronze must stay the lowest of the medals, as the
        // subtraction is unsigned and would wrap.
        const auto medal = std::size_t(progress->CompletionStatus) - std::size_t(CompletedBronze);
        won.push_back({miniGame.LevelId, miniGame.Rewards[std::min(medal, miniGame.Rewards.size() - 1)]});
    }
    return won;
}

void MiniGameRewards::SetRewardClaimed(const std::string& levelId) {
    // Takes the level out of UnclaimedRewards, which passes over a claimed one. No write is
    // requested here.
    player.Model<MiniGamesProgressModel>()->GetOrCreate(levelId).CompletionStatus = RewardClaimed;
}
