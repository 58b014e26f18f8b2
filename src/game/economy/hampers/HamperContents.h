#pragma once
#include "game/economy/rewards/RewardServices.h"

// What one hamper holds.  Whoever offers the reward pays its base part, and the hamper pays the ad's, each at most
// once. What has been paid stays held back from the counters until it is taken for its flight, or until this object
// ends.
class HamperContents {
public:
    struct Receipts {
        std::string base, ad;  // empty: none
        static Receipts OfDepotReward(const Reward& baseReward);
    };
    HamperContents(RewardServices& services, Reward baseReward, std::optional<Reward> adReward, Receipts receipts);
    HamperContents(const HamperContents&) = delete;
    ~HamperContents();

    const std::vector<RewardPayout>& BasePayouts() const { return baseReward.items; }
    const std::vector<RewardPayout>& AdPayouts() const { return adReward.items; }

    // Pays a reward and holds it back.  False: the inventory has refused it.  Otherwise the caller marks it as paid,
    // and saves.
    static bool Pay(RewardServices& services, const Reward& reward, const std::string& receipt);

    // The key of the text that names the giver in the inbox.
    static std::string GiftSenderOf(RewardType type, const std::string& otherwise = "Info[Inbox_XPLevelUp]");

    void AdoptBaseReward();  // it is paid, and held back
    bool IsBaseRewardPaid() const { return isBasePartGranted; }
    bool GrantAdReward();  // and saves
    bool ExtraRewardsUnlocked() const { return isAdPartGranted; }

    std::vector<RewardPayout> TakeGranted() { return std::exchange(granted, {}); }  // the taker releases them

private:
    Ref<RewardServices> services;
    Reward baseReward, adReward;
    const Receipts receipts;
    bool isBasePartGranted = false, isAdPartGranted = false;
    std::vector<RewardPayout> granted;
};
