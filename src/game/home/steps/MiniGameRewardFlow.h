#pragma once
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/framework/Flow.h"

class Player;
struct HomeServices;

// Pays for the mini-games that were won since the last visit, and flies it all to the counters.
class MiniGameRewardFlow : public Flow {
public:
    MiniGameRewardFlow(HomeServices& home, Player& player, RewardPayoutCollectionHelper& rewards,
                       Ref<SceneObject> startPoint, Ref<SceneObject> homeTab)
        : home(home),
          player(player),
          rewards(rewards),
          startPoint(startPoint),
          homeTab(homeTab) {}
    std::string GetFlowName() const override { return "MiniGameRewardFlow"; }
    Routine Run() override;

private:
    std::vector<RewardPayout> PayWhatIsUnclaimed();
    std::vector<PayoutFlight> FlightsOf(const std::vector<RewardPayout>& payouts) const;

    HomeServices& home;
    Player& player;
    RewardPayoutCollectionHelper& rewards;
    const Ref<SceneObject> startPoint, homeTab;  // the latter receives what has no counter
};
