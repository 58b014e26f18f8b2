#pragma once
#include "game/framework/Flow.h"
#include "game/home/medallions/LevelRewardHUD.h"

class Player;
class RewardManager;
struct HomeServices;

// Fills the gift medallion's ring by the levels won since it was last shown.  A full ring earns the gift, which waits
// there for a tap; during the league it opens at once.
class ProgressionGiftFlow : public Flow {
public:
    ProgressionGiftFlow(Player& player, RewardManager& rewardManager, const HomeServices& home, Ref<LevelRewardHUD> hud)
        : player(player),
          rewardManager(rewardManager),
          home(home),
          hud(hud) {}
    std::string GetFlowName() const override { return "ProgressionGiftFlow"; }
    Routine Run() override;

private:
    Routine PresentGift();

    Player& player;
    RewardManager& rewardManager;
    const HomeServices& home;
    const Ref<LevelRewardHUD> hud;
};
