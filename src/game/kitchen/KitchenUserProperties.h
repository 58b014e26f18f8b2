/*
 * Offers the player's kitchen and recipe progress as user properties, read on request from three
 * sources that it does not change.
 */
#pragma once
#include "game/framework/signals/IUserPropertyProvider.h"

class FeaturedDishController;
class KitchenCustomizationController;
class Player;

// The player's kitchen and recipes.
class KitchenUserProperties : public IUserPropertyProvider {
public:
    KitchenUserProperties(const Player& player, const KitchenCustomizationController& kitchen,
                          const FeaturedDishController& featured)
        : player(player),
          kitchen(kitchen),
          featured(featured) {}
    Json GetUserProperties() const override;

private:
    // None of the three is owned or copied, so they must outlive this object.
    const Player& player;
    const KitchenCustomizationController& kitchen;
    const FeaturedDishController& featured;
};
