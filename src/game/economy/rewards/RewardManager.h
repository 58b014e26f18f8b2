#pragma once
#include "ILevelRewards.h"
#include "LevelRewardSettingsModel.h"
#include "RewardPoolSettingsModel.h"
#include "RewardServices.h"

class GlobalRemoteSettingsProvider;
struct RewardDepotModel;

// The depot, in which rewards wait from their draw until they are opened, and the cadence of the level rewards.  The
// depot is part of the save.  Nothing can be drawn before OnAppLaunched.
class RewardManager : public ILevelRewards {
public:
    RewardManager(RewardServices& services, GlobalRemoteSettingsProvider& remoteSettings, IRandomService& random);
    void OnAppLaunched();

    // ---- Creating.  These return the id, or nothing: the pool has no fitting entry, it was opened already, or only a
    // later build can pay it.  What waits in the depot for the same reason is not made twice ----
    using FilterRewardsDelegate = RewardPoolSettingsModel::FilterRewardsDelegate;
    struct Options {
        bool takeOwnership = false;  // the creator shows it, so the search for unredeemed rewards passes it over
        bool save = false;
        FilterRewardsDelegate filter = {};  // applied before the filter of items that are still locked
        // What it is given for, if that happens only once: two devices that reach level 20 earn one "level:20".
        std::string reason = {};
    };
    std::optional<int> CreateReward(RewardType type, int level, const Options& options);
    std::optional<int> CreateReward(RewardType type, const Reward& baseReward, int level,
                                    const Options& options);      // draws its ad part
    std::optional<int> CreatePlayerLevelReward(int playerLevel);  // that level's own entry; owned, and not saved
    bool WasGivenFor(const std::string& reason) const;            // it waits in the depot, or was opened
    static std::string ReasonOfPlayerLevel(int level) { return fmt::format("player-level:{}", level); }

    // ---- Opening ----
    struct HamperReward {
        std::optional<Reward> baseReward, adReward;  // the ad reward only while the placement has an ad on offer
    };
    HamperReward GetHamperReward(int rewardId, const std::string& adPlacement);  // saves the depot first, if need be
    // Pays it as a reward of that type, takes it out of the depot, and saves.  False: it was refused, stays, and is not
    // offered again in this run.
    bool Claim(const Reward& baseReward, RewardType paidAs);
    bool IsInDepot(const Reward& baseReward) const { return CurrentIdOf(baseReward).has_value(); }
    void RedeemReward(int rewardId);  // after paying: removes it and saves
    void ReleaseOwnership(int rewardId) { ownedRewards.erase(rewardId); }
    void TakeOwnership(int rewardId) { ownedRewards.insert(rewardId); }
    bool HasReward(int rewardId) const;
    // A merge may give a reward another id, or find that another device has opened it: ask again just before paying.
    std::optional<int> CurrentIdOf(const Reward& baseReward) const;

    std::optional<int> GetUnredeemedReward(RewardType type) const;  // the newest of that type
    struct Unredeemed {
        int rewardId;
        RewardType type;
    };
    std::optional<Unredeemed> GetUnredeemedReward(const std::vector<int>& blacklist) const;  // the newest not owned

    // ---- Level rewards ----
    struct LevelRewardProgress {
        float progress;  // towards the next one
        int nextRewardLevel;
        bool isRewardLevel;
    };
    LevelRewardProgress GetLevelRewardProgress(int currentLevel) const;
    int LevelRewardProgression() const override;
    void SyncLevelRewardProgress() override;
    bool HasUnredeemedLevelReward() const override;
    bool IsRewardLevel(int level) const override { return GetLevelRewardProgress(level).isRewardLevel; }
    void CreateLevelReward(int level) override;

    std::optional<RetryBoostReward> GetRetryBoostReward(int level) const override;  // drawn, but not stored

private:
    RewardDepotModel& Depot() const;
    bool IsPayable(const Reward& reward) const;
    bool IsOffered(const Reward& reward) const { return reward.set > 0 && IsPayable(reward); }
    std::optional<int> IdFor(const std::string& reason) const;
    RewardPoolSettingsModel::Drawn Draw(RewardType type, int level, const FilterRewardsDelegate& filter) const;
    std::optional<int> Store(RewardType type, Reward baseReward, const Reward* adReward, const Options& options);
    void OnDataModelsUpdated();
    void UpdateSettings();
    void ValidateLevelRewards();
    void SaveDepot();

    RewardServices& services;
    Player& player;
    GlobalRemoteSettingsProvider& remoteSettings;
    IRandomService& random;
    RewardPoolSettingsModel rewardPoolSettings;
    LevelRewardSettingsModel levelRewardSettings;
    std::set<int> ownedRewards;
    bool hasUnsavedIds = false;
};
