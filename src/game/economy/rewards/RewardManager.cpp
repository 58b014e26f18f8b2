/*
 * Draws rewards from the pool, keeps them in the saved depot, and pays them when they are opened.
 * Creation runs through Draw, which filters the pool, and Store, which gives the id and appends to
 * the depot. Opening runs through GetHamperReward, which hands out copies, and Claim, which pays
 * and then removes the entry. Ownership is a set of ids that lives only in memory, so a reward
 * left unopened is offered again in the next run. Level rewards take the same path, on a cadence
 * from the settings.
 */
#include "RewardManager.h"

#include "RewardDepotModel.h"
#include "RewardPayoutCollectionHelper.h"
#include "base/Guid.h"
#include "game/economy/hampers/HamperContents.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

static constexpr auto depotSaveReason = "Reward Manager";

RewardManager::RewardManager(RewardServices& services, GlobalRemoteSettingsProvider& remoteSettings,
                             IRandomService& random)
    : services(services),
      player(*services.menu.player),
      remoteSettings(remoteSettings),
      random(random) {
    player.Models.OnNewDataModelsSet.Add(this, &RewardManager::OnDataModelsUpdated);
}

// Another player's rewards have the same ids.  A merge brings no other player, and finds the save in place.
void RewardManager::OnDataModelsUpdated() {
    if (!player.Models.HoldsProgress) ownedRewards.clear();
}

void RewardManager::OnAppLaunched() {
    // The settings must come first: the check of the level rewards needs both the cadence and the
    // pool.
    UpdateSettings();
    ValidateLevelRewards();
    // Removed before it is added, so that a second launch call doesn't subscribe twice.
    remoteSettings.OnRemoteSettingsUpdated.Remove(this, &RewardManager::UpdateSettings);
    remoteSettings.OnRemoteSettingsUpdated.Add(this, &RewardManager::UpdateSettings);
}

void RewardManager::UpdateSettings() {
    rewardPoolSettings = remoteSettings.GetDataModelCopy<RewardPoolSettingsModel>();
    levelRewardSettings = remoteSettings.GetDataModelCopy<LevelRewardSettingsModel>();
}

RewardDepotModel& RewardManager::Depot() const { return *player.Model<RewardDepotModel>(); }

// This save is uploaded, as the coins are.  Otherwise another device would draw or open the same reward again.
void RewardManager::SaveDepot() {
    hasUnsavedIds = false;
    player.RequestWriteProgressSaveDataToExternal(depotSaveReason, {.immediate = true});
}

// ---- Creating ----

// The server's pool may be meant for a later build, and another device may run that.
bool RewardManager::IsPayable(const Reward& reward) const {
    return !services.payouts || services.payouts->CanPayAnyOf(reward.items);
}

RewardPoolSettingsModel::Drawn RewardManager::Draw(RewardType type, int level,
                                                   const FilterRewardsDelegate& filter) const {
    // Entries that can't be paid go first, so the caller's filter never sees them, and the
    // tutorials' filter has the last word.
    auto both = [&](RewardPoolSettingsModel::Rewards rewards) {
        std::erase_if(rewards, [this](const Reward* reward) { return !IsPayable(*reward); });
        if (filter) rewards = filter(std::move(rewards));
        return services.tutorials ? services.tutorials->FilterBlockedRewards(std::move(rewards)) : rewards;
    };
    return rewardPoolSettings.GetReward(type, level, both, random);
}

std::optional<int> RewardManager::CreateReward(RewardType type, int level, const Options& options) {
    auto [reward, adReward] = Draw(type, level, options.filter);
    if (!reward) return {};
    return Store(type, *reward, adReward, options);
}

// Only the ad part of the draw is used. The base reward comes from the caller and has not passed
// the filters.
std::optional<int> RewardManager::CreateReward(RewardType type, const Reward& baseReward, int level,
                                               const Options& options) {
    return Store(type, baseReward, Draw(type, level, options.filter).adReward, options);
}

std::optional<int> RewardManager::CreatePlayerLevelReward(int playerLevel) {
    // This bypasses Draw, so neither the caller's nor the tutorials' filter applies, and IsPayable
    // has to be asked here.
    const Reward* reward = rewardPoolSettings.GetPlayerLevelReward(playerLevel, random);
    if (!reward || !IsPayable(*reward)) return {};
    return Store(RewardType::ePlayerXP, *reward, reward->adReward.get(),
                 {.takeOwnership = true, .reason = ReasonOfPlayerLevel(playerLevel)});
}

std::optional<int> RewardManager::Store(RewardType type, Reward baseReward, const Reward* adReward,
                                        const Options& options) {
    RewardDepotModel& depot = Depot();
    // A reason that was used before makes nothing new: the id of the waiting reward is returned if
    // it can be paid, and nothing if it was opened.
    if (WasGivenFor(options.reason)) {
        const std::optional<int> waiting = IdFor(options.reason);
        if (!waiting || !HasReward(*waiting)) return {};
        if (options.takeOwnership) TakeOwnership(*waiting);
        return waiting;
    }
    const int id = depot.GenerateNextId();
    // The reason itself serves as the unique id, so that two devices that earn the same reward
    // store it under one id and a merge can match them. Without a reason, a fresh GUID keeps the
    // reward distinct.
    const std::string uniqueId = options.reason.empty() ? Guid::New().ToText() : options.reason;
    baseReward.set = id;
    baseReward.setReference = 0;
    baseReward.type = type;
    baseReward.uniqueId = uniqueId;
    depot.Rewards.push_back(std::move(baseReward));
    if (adReward) {
        // The ad part is an entry of its own, tied to the base by setReference. For id 7 the base
        // has set 7 and setReference 0, the ad part 0 and 7, and Redeem(7) removes both.
        Reward& stored = depot.Rewards.emplace_back(*adReward);
        stored.set = 0;
        stored.setReference = id;
        stored.uniqueId = uniqueId;
    }
    // Stays set if the caller doesn't ask for a save; GetHamperReward then saves before it shows
    // the reward.
    hasUnsavedIds = true;
    if (options.save) SaveDepot();
    // A base reward from the caller may not be payable by this build. It stays in the depot, but
    // its id is not returned.
    if (!HasReward(id)) return {};
    if (options.takeOwnership) TakeOwnership(id);
    return id;
}

std::optional<ILevelRewards::RetryBoostReward> RewardManager::GetRetryBoostReward(int level) const {
    auto [reward, adReward] = Draw(RewardType::eRetryBoost, level, nullptr);
    if (!reward) return {};
    RetryBoostReward boosts;
    for (const RewardPayout& payout : reward->items) boosts.payouts.push_back({payout.name, payout.quantity});
    if (adReward)
        for (const RewardPayout& payout : adReward->items) boosts.adPayouts.push_back({payout.name, payout.quantity});
    return boosts;
}

std::optional<int> RewardManager::IdFor(const std::string& reason) const {
    // The ad part shares the unique id but has set 0, so the test of set picks the base entry.
    for (const Reward& reward : Depot().Rewards)
        if (reward.set > 0 && reward.uniqueId == reason) return reward.set;
    return {};
}

// An empty reason must not count, or it would match stored rewards that have no unique id.
bool RewardManager::WasGivenFor(const std::string& reason) const {
    return !reason.empty() && (IdFor(reason) || Depot().Redeemed.contains(reason));
}

// ---- Opening ----

RewardManager::HamperReward RewardManager::GetHamperReward(int rewardId, const std::string& adPlacement) {
    if (!HasReward(rewardId)) return {};
    // Otherwise a kill would undo what earned the reward, and it could be earned and paid again.
    if (hasUnsavedIds) SaveDepot();
    HamperReward found;
    for (const Reward& reward : Depot().Rewards)
        if (reward.set == rewardId)
            found.baseReward = reward;
        else if (reward.setReference == rewardId && services.menu.IsAdAvailable(adPlacement))
            found.adReward = reward;
    return found;
}

// Pay first, mark second: after a kill between the two the reward is opened again, and its receipt pays nothing.
bool RewardManager::Claim(const Reward& baseReward, RewardType paidAs) {
    // Looked up afresh, as a merge may have moved the reward to another id. If it has left the
    // depot this is 0, which Redeem rejects, so nothing is removed or saved.
    const int id = CurrentIdOf(baseReward).value_or(0);
    const std::string receipt = HamperContents::Receipts::OfDepotReward(baseReward).base;
    const bool isPaid = HamperContents::Pay(services, {.items = baseReward.items, .type = paidAs}, receipt);
    if (isPaid)
        RedeemReward(id);
    else
        TakeOwnership(id);
    return isPaid;
}

void RewardManager::RedeemReward(int rewardId) {
    ownedRewards.erase(rewardId);
    if (Depot().Redeem(rewardId)) SaveDepot();
}

std::optional<int> RewardManager::CurrentIdOf(const Reward& baseReward) const {
    // Entries without a unique id are told apart by their contents instead.
    for (const Reward& reward : Depot().Rewards)
        if (reward.set > 0 && reward.uniqueId == baseReward.uniqueId
            && (!reward.uniqueId.empty() || reward.Equals(baseReward)))
            return reward.set;
    return {};
}

bool RewardManager::HasReward(int rewardId) const {
    // An id of 0 finds nothing, though every ad part has set 0, because IsOffered wants a positive
    // one.
    return std::ranges::any_of(Depot().Rewards,
                               [&](const Reward& reward) { return reward.set == rewardId && IsOffered(reward); });
}

// Owned rewards count here, unlike in the search with a blacklist, so a level reward that its
// creator is about to show still counts as unredeemed. New entries are appended, hence the search
// from the back.
std::optional<int> RewardManager::GetUnredeemedReward(RewardType type) const {
    for (const Reward& reward : Depot().Rewards | std::views::reverse)
        if (reward.type == type && IsOffered(reward)) return reward.set;
    return {};
}

std::optional<RewardManager::Unredeemed> RewardManager::GetUnredeemedReward(const std::vector<int>& blacklist) const {
    for (const Reward& reward : Depot().Rewards | std::views::reverse)
        if (IsOffered(reward) && !ownedRewards.contains(reward.set) && std::ranges::count(blacklist, reward.set) == 0)
            return Unredeemed{reward.set, reward.type};
    return {};
}

// ---- Level rewards ----

RewardManager::LevelRewardProgress RewardManager::GetLevelRewardProgress(int currentLevel) const {
    // With unlockLevel 10 and a cadence of 5, level 10 gives progress 0 and next level 15, level
    // 12 gives 0.4 and 15, and level 15 is a reward level with progress 0 and next level 20.
    const int unlockLevel = levelRewardSettings.unlockLevel, cadence = levelRewardSettings.rewardCadence;
    auto after = [](std::int64_t level, int more) {
        // Summed in 64 bits and capped, as a level near the largest int would overflow.
        return int(std::min<std::int64_t>(level + more, std::numeric_limits<int>::max()));
    };
    if (currentLevel <= unlockLevel) return {0, after(unlockLevel, cadence), false};
    // Must stay ahead of the remainder below, which would divide by zero.
    if (cadence <= 0) return {std::numeric_limits<float>::infinity(), unlockLevel, false};
    const int done = (currentLevel - unlockLevel) % cadence;
    return {float(done) / float(cadence), after(currentLevel, cadence - done), done == 0};
}

int RewardManager::LevelRewardProgression() const { return player.Model<MetaProgressModel>()->LevelRewardProgression; }

void RewardManager::SyncLevelRewardProgress() {
    const int level = player.ReachedLevel();
    // The exchange stores the new level and yields the old one, so a save is requested only on a
    // change.
    if (std::exchange(player.Model<MetaProgressModel>()->LevelRewardProgression, level) != level)
        player.RequestWriteProgressSaveDataToExternal(depotSaveReason, {.forceOfflineSave = true});
}

bool RewardManager::HasUnredeemedLevelReward() const {
    return GetUnredeemedReward(RewardType::eLevelReward).has_value();
}

void RewardManager::CreateLevelReward(int level) {
    CreateReward(RewardType::eLevelReward, level,
                 {.takeOwnership = true, .save = true, .reason = fmt::format("level:{}", level)});
}

// The home screen creates a level reward when its ring has filled.  A run that ended before that still owes it.
void RewardManager::ValidateLevelRewards() {
    const int level = player.ReachedLevel();
    if (LevelRewardProgression() == level) return;
    // Only the present level is checked. The reward comes before the progress: after a kill
    // between the two, the next run gets here again, finds the reward waiting or its reason
    // redeemed, and makes no second one.
    if (!HasUnredeemedLevelReward() && IsRewardLevel(level)) CreateLevelReward(level);
    SyncLevelRewardProgress();
}
