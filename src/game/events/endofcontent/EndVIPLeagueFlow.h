#pragma once
#include "game/framework/Flow.h"

class LevelServices;
class RewardManager;

// Shows how a league has ended that the device itself had ranked, and pays the player's place.
class EndVIPLeagueFlow : public Flow {
public:
    EndVIPLeagueFlow(LevelServices& level, RewardManager& rewards) : level(level), rewards(rewards) {}
    std::string GetFlowName() const override { return "EndVIPLeagueFlow"; }
    Routine Run() override;

private:
    LevelServices& level;
    RewardManager& rewards;
};
