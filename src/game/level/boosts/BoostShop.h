#pragma once
#include "base/Base.h"

struct BoostOffer {
    std::string item, picture;
    int quantity = 0, cost = 0;
    std::string title, description;  // keys
};

// Pays for the boosts with coins.  False: the player has too few, and keeps them.
bool BuyBoosts(const BoostOffer& offer);
