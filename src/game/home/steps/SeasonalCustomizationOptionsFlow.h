#pragma once
#include "game/framework/Flow.h"

class Player;
class SeasonManager;
struct HomeServices;

// Gives the player the kitchen options of the current season that he does not have yet.
class SeasonalCustomizationOptionsFlow : public Flow {
public:
    SeasonalCustomizationOptionsFlow(const Player& player, const SeasonManager& seasons, const HomeServices& home)
        : player(player),
          seasons(seasons),
          home(home) {}
    std::string GetFlowName() const override { return "SeasonalCustomizationOptionsFlow"; }
    Routine Run() override;

private:
    const Player& player;
    const SeasonManager& seasons;
    const HomeServices& home;
};
