/*
 * Offers player data as JSON through the user property interface. It keeps references only, so the
 * player and levels must outlive it.
 */
#pragma once
#include "game/framework/signals/IUserPropertyProvider.h"

class LevelLibrary;
class Player;

// The player's progress, time and purchases.
class PlayerUserProperties : public IUserPropertyProvider {
public:
    PlayerUserProperties(const Player& player, const LevelLibrary& levels) : player(player), levels(levels) {}
    Json GetUserProperties() const override;

private:
    const Player& player;
    const LevelLibrary& levels;
};
