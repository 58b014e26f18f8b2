#pragma once
#include "MiniGamesSettingsModel.h"
#include "game/level/services/IMiniGames.h"
#include "game/menu/services/IHomeListener.h"
#include "game/menu/services/IMiniGameRewards.h"
#include "game/save/Player.h"
#include "game/save/models/events/MiniGamesProgressModel.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

// Timed levels beside the main ones.  Each is offered when the player comes to the level that it stands before, until
// it is won or skipped.
class MiniGamesController : public IMiniGames, public IHomeListener {
public:
    using ReadLevel = std::function<std::optional<std::string>(const MiniGameData&)>;  // the text of its file
    MiniGamesController(Player& player, GlobalRemoteSettingsProvider& remoteSettings, ReadLevel readLevel);

    bool IsActive() const { return settings.IsActive; }
    const std::vector<MiniGameData>& MiniGames() const { return miniGames; }

    std::optional<MiniGameData> AvailableMiniGame() const override;
    bool HasSeenMiniGame() const override;
    std::optional<MiniGameData> TryGetMiniGameData(const std::string& levelId) const override;
    void LoadLevelConfigurationData(const MiniGameData& miniGame) override { (void)TryLoadLevel(miniGame); }
    const RawLevelData& LevelData() const override { return levelData; }

    bool PlayingMiniGame() const override { return IsActive() && isPlaying; }
    std::string CurrentLevelId() const override { return currentLevelId; }
    void TryStartMiniGame(const MiniGameData& miniGame) override;  // one that can't be started leads home
    void CompleteMiniGame(const std::string& levelId, MinigameResult result) override;
    void SkipMiniGame(const std::string& levelId) override;
    // A level may have been left without a result, and the file of another may have come.
    void OnMenuStarted() override;

    Ref<AbstractPopupController> CreateCompletePopup(const Prize& prize, std::function<void()> onClaim) override;

    // ---- For testers ----
    void DebugResetMinigame(const std::string& levelId);
    void DebugSetFeatureActive(bool isActive);

private:
    void UpdateSettings();
    void ListMiniGames();
    const MiniGameData* BeforeNextLevel() const;                                  // null: there is none
    std::optional<RawLevelData> ReadLevelOf(const MiniGameData& miniGame) const;  // none: it is missing or broken
    bool TryLoadLevel(const MiniGameData& miniGame);                              // else nothing changes
    bool HasLevel(const MiniGameData& miniGame) const;
    MiniGameProgressModel& ProgressOf(const std::string& levelId) const;
    void Save(const std::string& occasion);

    Player& player;
    GlobalRemoteSettingsProvider& remoteSettings;
    const ReadLevel readLevel;
    MiniGamesSettingsModel settings;
    std::vector<MiniGameData> miniGames;           // those of the settings that can be told apart
    mutable std::map<std::string, bool> hasLevel;  // by level id; each is read once for a visit to home

    RawLevelData levelData;
    std::string currentLevelId;
    bool isPlaying = false;
    std::function<void()> onPrizeSeen;  // of the level that has just been won
};

// The prizes that wait for the next visit to the home screen.
class MiniGameRewards : public IMiniGameRewards {
public:
    MiniGameRewards(const MiniGamesController& miniGames, Player& player) : miniGames(miniGames), player(player) {}
    std::vector<Won> UnclaimedRewards() const override;
    void SetRewardClaimed(const std::string& levelId) override;

private:
    const MiniGamesController& miniGames;
    Player& player;
};
