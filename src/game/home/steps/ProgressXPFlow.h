#pragma once
#include "game/economy/rewards/XPProgressBar.h"
#include "game/framework/Flow.h"

class Player;
class XPManager;

// Flies the experience of the levels just won into its bar, and opens a hamper for each new player level.
class ProgressXPFlow : public Flow {
public:
    ProgressXPFlow(Player& player, XPManager& xpManager, Ref<XPProgressBar> bar, Ref<SceneObject> startPoint)
        : player(player),
          xpManager(xpManager),
          bar(bar),
          startPoint(startPoint) {}
    std::string GetFlowName() const override { return "ProcessXPFlow"; }
    Routine Run() override;

private:
    Routine FillBar(int unclaimed);
    void ShowRestOfExperience();

    Player& player;
    XPManager& xpManager;
    const Ref<XPProgressBar> bar;
    const Ref<SceneObject> startPoint;
};
