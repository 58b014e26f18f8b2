#pragma once
#include "DeepLinkingUtils.h"
#include "IDeeplinkHandler.h"
#include "game/records/GMCEventType.h"

class Player;
class ProductPlacementManager;

// "season": tells of the new levels, and leads to the leaderboards.
class NewSeasonDeeplinkHandler : public IDeeplinkHandler {
public:
    bool Handle(const DeepLinkData& link, bool insideLevel) override;
};

// "placement": a partner's product, that with the id "productPlacement" or else the last one.
class ProductPlacementDeeplinkHandler : public IDeeplinkHandler {
public:
    ProductPlacementDeeplinkHandler(ProductPlacementManager& products, const Player& player)
        : products(products),
          player(player) {}
    bool Handle(const DeepLinkData& link, bool insideLevel) override;

private:
    ProductPlacementManager& products;
    const Player& player;
};

// "event": the timed event of the type "eventtype".
class QJEventDeeplinkHandler : public IDeeplinkHandler {
public:
    // Opens the event of that type, or says on its page why it can't; false if there is none.
    std::function<bool(GMCEventType type, const LandingPage& page, bool insideLevel)> openEvent;
    bool Handle(const DeepLinkData& link, bool insideLevel) override;
};

// "recipe": the recipe challenge, which answers these.
class RecipeChallengeDeeplinkHandler : public IDeeplinkHandler {
public:
    std::function<int()> unlockLevel = [] { return std::numeric_limits<int>::max(); };
    std::function<std::string()> nameOfDish = [] { return std::string(); };  // a key
    std::function<void()> openPopup = [] {};

    explicit RecipeChallengeDeeplinkHandler(const Player& player) : player(player) {}
    bool Handle(const DeepLinkData& link, bool insideLevel) override;

private:
    const Player& player;
};
