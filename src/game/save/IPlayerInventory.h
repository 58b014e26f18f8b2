#pragma once
#include "base/Base.h"

// What the player owns.  A reward is owned at once, but may be blocked: its counter shows it when its picture lands.
class IPlayerInventory : public Tracked {
public:
    Event<std::string> OnItemChanged;  // "Coin"; also when only the blocked amount has changed

    virtual int GetQuantity(const std::string& item) const = 0;  // with the blocked amount
    virtual int GetBlockedQuantity(const std::string& item) const = 0;
    int GetShownQuantity(const std::string& item) const {
        return std::max(GetQuantity(item) - GetBlockedQuantity(item), 0);
    }

    // All of it or nothing.  False: refused, and nothing has changed.
    virtual bool TryTake(const std::string& item, int quantity) = 0;
    virtual bool Add(const std::string& item, int quantity, bool addToCurrencyBlock = false) = 0;

    virtual void AddItemToInventoryBlock(const std::string& item, int quantity) = 0;
    virtual void SubtractItemFromInventoryBlock(const std::string& item, int quantity) = 0;  // not below 0
};
