/*
 * Declares a provider that reads the player, gift inbox, experience and rewards anew at each call
 * and stores no figures of its own.
 */
#pragma once
#include "game/framework/signals/IUserPropertyProvider.h"

// Declarations are enough here, because the class holds nothing but references.
class IGiftInbox;
class Player;
class RewardManager;
class XPManager;

// What the player owns, and how far the next rewards are.
class EconomyUserProperties : public IUserPropertyProvider {
public:
    EconomyUserProperties(const Player& player, const IGiftInbox& gifts, const XPManager& experience,
                          const RewardManager& rewards)
        : player(player),
          gifts(gifts),
          experience(experience),
          rewards(rewards) {}
    Json GetUserProperties() const override;

private:
    // The provider owns none of these four, so they have to outlive it.
    const Player& player;
    const IGiftInbox& gifts;
    const XPManager& experience;
    const RewardManager& rewards;
};
