#pragma once
#include "base/Base.h"

class IPlayerInventory : public Tracked {
public:
    Event<std::string> OnItemChanged;                            // "Coin"
    virtual int GetQuantity(const std::string& item) const = 0;  // with what is still on its way to a counter
    virtual int GetShownQuantity(const std::string& item) const { return GetQuantity(item); }  // without that
    virtual bool TryTake(const std::string& item, int quantity) = 0;                           // all of it or nothing
    virtual void Add(const std::string& item, int quantity) = 0;
};
