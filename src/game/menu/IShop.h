#pragma once
#include "base/Base.h"

// The shop, as counters and popups open it.
class IShop : public Tracked {
public:
    Event<> OnItemPurchased;
    // Opens above the popup that is showing.
    virtual void OpenWithContext(const std::string& openingContext, const std::string& contextPrefix) = 0;
};
