#pragma once
#include "game/hub/IMetaGameFeature.h"

// The kitchen item that the first purchase brings.
class IFirstPurchaseBonus : public IMetaGameFeature {
public:
    virtual bool CanDisplayOffer() const = 0;
    virtual std::string ItemId() const = 0;
    virtual std::optional<int> SecondsLeft() const = 0;  // none: the offer is not limited in time

    std::map<std::string, int> ItemsOnOffer() const {
        return CanDisplayOffer() ? std::map<std::string, int>{{ItemId(), 1}} : std::map<std::string, int>();
    }
};
