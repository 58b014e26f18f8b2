/*
 * Adds up the player's experience, derives the player level from it and queues rewards for the
 * levels gained. Only the total goes into the save model; the level is computed from it through
 * the threshold curve. `unclaimedXp` and `unclaimedRewards` live in this object's memory and let
 * the display lag behind the total until the home screen has caught up.
 */
#include "XPManager.h"

#include "RewardManager.h"
#include "game/save/models/economy/MetaProgressModel.h"

static constexpr int firstLevelWithUnclaimedXp = 3;  // before it a new player does not see the home screen

static int ClampedExperience(std::int64_t experience) {
    return int(std::clamp<std::int64_t>(experience, 0, std::numeric_limits<int>::max()));
}

XPManager::XPManager(RewardServices& services, RewardManager& rewards, XPConfig config)
    : services(services),
      player(*services.menu.player),
      rewards(rewards),
      config(std::move(config)) {
    player.Models.OnNewDataModelsSet.Add(this, &XPManager::OnDataModelsUpdated);
}

// What waits for the home screen is not the next player's.
void XPManager::OnDataModelsUpdated() {
    if (player.Models.HoldsProgress) return;
    unclaimedXp = 0;
    unclaimedRewards.clear();
}

Task<> XPManager::Init() {
    // Catches up on avatars for levels the player already has, and saves only if one was new.
    if (TryUnlockAvatar(GetUserLevel(), false)) Save();
    co_return;
}

void XPManager::LevelWon(GameProgressionMode mode) {
    if (mode == GameProgressionMode::SideMap || (services.isPlayingMiniGame && services.isPlayingMiniGame())) return;
    // `before` has to be read ahead of AddExperience. With the default curve, a win that lifts the
    // total from 40 to 50 goes from player level 1 to 2 and queues level 2; without a new level
    // the range is empty.
    const int before = GetUserLevel(), wonLevel = player.ReachedLevel();
    AddExperience(GetExperienceForLevel(wonLevel), wonLevel >= firstLevelWithUnclaimedXp);
    QueueRewards(before + 1, GetUserLevel());
    Save();
}

void XPManager::AddExperience(int gain, bool isUnclaimed) {
    int& total = player.Model<MetaProgressModel>()->XP;
    // Added in 64 bits, so that a total near the largest int stops there instead of overflowing.
    total = ClampedExperience(std::int64_t(total) + gain);
    if (isUnclaimed) unclaimedXp = ClampedExperience(std::int64_t(unclaimedXp) + gain);
}

int XPManager::GetXP(bool includeUnclaimedXP) const {
    const std::int64_t total = player.Model<MetaProgressModel>()->XP;
    return ClampedExperience(includeUnclaimedXP ? total : total - unclaimedXp);
}

// ---- Rewards ----

void XPManager::QueueRewards(int firstLevel, int lastLevel) {
    for (int level = firstLevel; level <= lastLevel; ++level)
        if (auto id = GetRewardIdIfAny(level)) unclaimedRewards.push_back(*id);
}

std::optional<int> XPManager::GetRewardIdIfAny(int playerLevel) {
    // A reward for this very player level comes first. Otherwise one is drawn by the reached game
    // level, and the filter drops rewards tied to a player level so that they can't turn up at a
    // different one.
    if (auto id = rewards.CreatePlayerLevelReward(playerLevel)) return id;
    auto onlyGeneral = [](RewardPoolSettingsModel::Rewards candidates) {
        std::erase_if(candidates, [](const Reward* reward) { return reward->playerLevel != 0; });
        return candidates;
    };
    return rewards.CreateReward(
        RewardType::ePlayerXP, player.ReachedLevel(),
        {.takeOwnership = true, .filter = onlyGeneral, .reason = RewardManager::ReasonOfPlayerLevel(playerLevel)});
}

std::optional<int> XPManager::GetLevelUpRewardId() {
    std::erase_if(unclaimedRewards, [&](int id) { return !rewards.HasReward(id); });  // a merge may have moved one
    if (unclaimedRewards.empty()) return {};
    const int id = unclaimedRewards.front();
    unclaimedRewards.pop_front();
    rewards.ReleaseOwnership(id);  // if its hamper is taken away unopened, it waits like any other reward
    return id;
}

bool XPManager::TryUnlockAvatar(int playerLevel, bool isHeldBack) {
    return services.avatars && services.avatars->TryUnlockAvatar(playerLevel, isHeldBack);
}

void XPManager::Save() { player.RequestWriteProgressSaveDataToExternal("XP Manager", {.forceOfflineSave = true}); }

// ---- The curve ----

int XPManager::GetExperienceForLevel(int progressLevel) const {
    const std::vector<int>& bespoke = config.bespokeXPPerLevelList;
    return progressLevel >= 1 && progressLevel <= std::ssize(bespoke) ? bespoke[std::size_t(progressLevel - 1)]
                                                                      : config.xpPerLevelPlayed;
}

std::int64_t XPManager::Threshold(int level) const {
    // Sums the steps up to this level in closed form. Level 4 lies 3 steps up, so with the
    // defaults it begins at 10 * (3 * 4 + 6) = 180, which is 50 + 60 + 70.
    const std::int64_t steps = std::max(level - 1, 0);
    return config.xpPerLevelPlayed * (steps * config.xpToNextLevelOffset + steps * (steps + 1) / 2);
}

int XPManager::GetLevelFromExperience(int experience) const {
    // The loop needs the uncapped 64-bit threshold: a capped one would never exceed a total at the
    // largest int, and the loop would not end. With the defaults, 120 lies between 110 and 180 and
    // gives level 3.
    int level = 1;
    while (Threshold(level + 1) <= experience) ++level;
    return level;
}

int XPManager::GetExperienceRequiredForLevel(int level) const { return ClampedExperience(Threshold(level)); }

int XPManager::GetExperienceRequiredForNextLevel(int currentExperience) const {
    return GetExperienceRequiredForLevel(GetLevelFromExperience(currentExperience) + 1);
}

int XPManager::GetExperienceRequiredForLastLevel(int currentExperience) const {
    return GetExperienceRequiredForLevel(GetLevelFromExperience(currentExperience));
}

// ---- For testers ----

void XPManager::SyncPlayerLevel(int currentLevelIndex) {
    if (services.avatars) services.avatars->ResetPlayerProfile();
    int total = 0, playerLevel = 1;
    // The wins are replayed without queuing rewards. With the defaults, an index of 6 replays
    // levels 1 to 5 for 50 experience, which reaches player level 2 and tries its avatar.
    for (int level = 1; level < currentLevelIndex && total < std::numeric_limits<int>::max(); ++level) {
        total = ClampedExperience(std::int64_t(total) + GetExperienceForLevel(level));
        for (; Threshold(playerLevel + 1) <= total; ++playerLevel) TryUnlockAvatar(playerLevel + 1, false);
    }
    player.Model<MetaProgressModel>()->XP = total;
    if (services.avatars) services.avatars->ValidatePlayerProfile();
    Save();
}

void XPManager::DebugLevelUp() {
    const int before = GetUserLevel();
    // The gain ends exactly on the next threshold: with the defaults, 120 gets 60 more and reaches
    // level 4, and the reward queued is that of level 5.
    AddExperience(GetExperienceRequiredForNextLevel(GetXP()) - GetXP(), true);
    QueueRewards(before + 2, GetUserLevel() + 1);  // one level ahead of what a win would bring
    TryUnlockAvatar(GetUserLevel(), true);
    Save();
}
