#pragma once
#include "game/framework/Flow.h"

class Player;
class SceneObject;

// Pays the coins that a hard level has earned, and flies them to their counter.
class RewardMultiplierRedeemFlow : public Flow {
public:
    RewardMultiplierRedeemFlow(Player& player, Ref<SceneObject> startPoint, Ref<SceneObject> targetPoint)
        : player(player),
          startPoint(startPoint),
          targetPoint(targetPoint) {}
    ~RewardMultiplierRedeemFlow() override { ShowCoins(); }
    std::string GetFlowName() const override { return "RewardMultiplierRedeemFlow"; }
    Routine Run() override;

private:
    void ShowCoins();

    Player& player;
    const Ref<SceneObject> startPoint, targetPoint;
    Ref<class IPlayerInventory> inventory;
    int blockedCoins = 0;
};
