#pragma once
#include "base/Base.h"

// The kitchen, as the step that hands out a season's options sees it.
class ISeasonalKitchen : public Tracked {
public:
    virtual int SeasonalOptionsUnlockLevel() const = 0;
    virtual bool TryUnlockOption(const std::string& optionId) = 0;  // false: unknown, or not locked
    // Ends when the popup, and the furnishing that it leads to, have ended.
    virtual Task<> AnnounceNewSeasonalOptions() = 0;
};
