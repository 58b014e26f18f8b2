#pragma once
#include "game/menu/services/IDailyReward.h"

class AdsPlacementService;
class RewardManager;
struct MenuServices;

// The reward that the player earns once a day by watching an ad.  The settings of its placement may allow more.
class DailyReward : public IDailyReward {
public:
    DailyReward(AdsPlacementService& placements, RewardManager& rewards, MenuServices& menu)
        : placements(placements),
          rewards(rewards),
          menu(menu) {}

    bool IsVisible() const override;
    std::int64_t GetTimeUntilCanClaimNextDailyReward() const override;
    void PreCacheAd() override;  // if one is due within the next minute
    void CreateRewardAndOpenPopup() override;
    Ref<AbstractPopupController> CreateRewardPopup(int rewardId) override;
    Ref<AbstractPopupController> CreateInfoPopup() override;

private:
    std::string NextReason() const;

    AdsPlacementService& placements;
    RewardManager& rewards;
    MenuServices& menu;
};
