#pragma once
#include "game/framework/Flow.h"

class Player;
class SeasonManager;
struct HomeServices;

// Unlocks the kitchen options of the current season, and tells the player of new ones.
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
