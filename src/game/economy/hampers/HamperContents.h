#pragma once
#include "game/economy/rewards/RewardServices.h"

// What one hamper holds, and the paying of it.  Each of its two parts is paid at most once.  What has been paid stays
// held back from the counters until it is taken for its flight, or until this object ends.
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
    void OverrideRewardType(RewardType type) { baseReward.type = type; }

    void AdoptBaseReward();  // it was paid elsewhere, and held back
    bool GrantBaseReward();  // false: the inventory has refused it.  Otherwise the caller sets its mark and saves
    bool GrantAdReward();    // and saves
    bool ExtraRewardsUnlocked() const { return isAdPartGranted; }

    std::vector<RewardPayout> TakeGranted() { return std::exchange(granted, {}); }  // the taker releases them

private:
    bool Grant(const std::vector<RewardPayout>& payouts, const std::string& receipt);

    Ref<RewardServices> services;
    Reward baseReward, adReward;
    const Receipts receipts;
    bool isBasePartGranted = false, isAdPartGranted = false;
    std::vector<RewardPayout> granted;
};
