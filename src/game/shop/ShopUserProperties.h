/*
 * Declares a provider of analytics properties that hooks itself to the ad events when built and
 * answers from stored times and live player data.
 */
#pragma once
#include "game/framework/signals/IUserPropertyProvider.h"

class AdService;
class AdsFlow;
class AdsPlacementService;
class Player;

// The player's sales and adverts.
class ShopUserProperties : public IUserPropertyProvider {
public:
    ShopUserProperties(const Player& player, const AdsPlacementService& placements, AdsFlow& adverts,
                       AdService& network);
    Json GetUserProperties() const override;

private:
    // Held by reference, so both must outlive this object.
    const Player& player;
    const AdsPlacementService& placements;
    std::optional<DateTime> lastRequest, lastAnswer;  // in this run
};
