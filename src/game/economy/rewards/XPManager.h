#pragma once
#include "XPConfig.h"
#include "game/hub/IMetaGameFeature.h"

class Player;
class RewardManager;
struct RewardServices;

// The player's experience, and the player level that follows from it.  A new level's reward goes into the depot at the
// win.  The experience and the reward stay "unclaimed" until the home screen has shown them.
class XPManager : public IMetaGameFeature, public ILevelResultListener {
public:
    XPManager(RewardServices& services, RewardManager& rewards, XPConfig config);
    Task<> Init() override;
    void LevelWon(GameProgressionMode mode) override;

    int GetXP(bool includeUnclaimedXP = true) const;
    int GetUserLevel(bool includeUnclaimedXP = true) const { return GetLevelFromExperience(GetXP(includeUnclaimedXP)); }
    int GetUnclaimedXP() const { return unclaimedXp; }
    void SubstractUnclaimedXP(int value) { unclaimedXp = std::max(unclaimedXp - value, 0); }
    std::optional<int> GetLevelUpRewardId();  // takes the oldest reward that has not been shown

    int GetExperienceForLevel(int progressLevel) const;  // for winning it
    int GetLevelFromExperience(int experience) const;
    int GetExperienceRequiredForLevel(int level) const;  // the total at which that player level begins
    int GetExperienceRequiredForNextLevel(int currentExperience) const;
    int GetExperienceRequiredForLastLevel(int currentExperience) const;

    // For testers.
    void SyncPlayerLevel(int currentLevelIndex);  // as if every level before it had been won once
    void DebugLevelUp();

private:
    void OnDataModelsUpdated();
    std::int64_t Threshold(int level) const;
    void AddExperience(int gain, bool isUnclaimed);
    void QueueRewards(int firstLevel, int lastLevel);
    std::optional<int> GetRewardIdIfAny(int playerLevel);
    bool TryUnlockAvatar(int playerLevel, bool isHeldBack);
    void Save();

    RewardServices& services;
    Player& player;
    RewardManager& rewards;
    const XPConfig config;
    std::deque<int> unclaimedRewards;
    int unclaimedXp = 0;
};
