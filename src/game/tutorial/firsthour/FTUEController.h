#pragma once
#include "game/economy/rewards/RewardServices.h"
#include "game/level/LevelServices.h"
#include "game/menu/services/IFTUEState.h"
#include "game/settings/models/FTUESettingsModel.h"

struct FTUEModel;

// Knows how far a new player has come in the first hour: the flags of the save and the level to play tell it anew at
// each question.  FTUEFlow shows what belongs to each state.
class FTUEController : public IFTUEState, public IFirstTimeUser, public IRewardTutorials {
public:
    FTUEController(Player& player, const GlobalRemoteSettingsProvider& remoteSettings)
        : player(player),
          remoteSettings(remoteSettings) {}

    FTUEState RefreshFTUEState() override;
    FTUESettingsModel Settings() const { return remoteSettings.GetDataModelCopy<FTUESettingsModel>(); }
    FTUEModel& Flags() const;  // whoever changes them saves
    void Save();

    // ---- Levels ----
    bool StartsWithLevel(int levelIndex);  // in place of the home screen
    bool ShouldAutoplayNextLevel(int levelIndex) const override;
    Ref<AbstractPopupController> getNextPopup(std::function<void()> playAction) override;
    void TryFireFTUEAnalytic(const std::string& step) override;

    // ---- Name and portrait ----
    std::function<Ref<AbstractPopupController>()> CreateNamePopup;  // empty: nobody is asked

    // ---- Rewards: nobody gets a boost that is still locked ----
    std::vector<const Reward*> FilterBlockedRewards(std::vector<const Reward*> rewards) const override;
    bool RewardUnlocked(const std::string& rewardId) const;

    // ---- Tasks of the kitchen ----
    static constexpr auto cabinetTask = "T1", worktopTask = "T2";
    // Takes back the task that the player is about to be taught, if an earlier lesson was cut off after its purchase.
    void ResetTutorialRequirements();
    std::function<void(const std::string& taskId)> ReBlockFtueTasks;

    // ---- For testers and bots ----
    void SkipKitchenFTUE();
    void SkipFTUE();
    void Reset();

private:
    Player& player;
    const GlobalRemoteSettingsProvider& remoteSettings;
    std::function<void()> playNextLevel;
};
