#pragma once
#include "base/Base.h"

// The kitchen, as the step that hands out a season's options sees it.
class ISeasonalKitchen : public Tracked {
public:
    virtual int SeasonalOptionsUnlockLevel() const = 0;
    virtual bool IsLocked(const std::string& optionId) const = 0;  // false also for an unknown one
    // Unlocks them at the moment at which it tells of them, so that no look comes without a word.  Ends when the popup,
    // and the furnishing that it leads to, have ended.
    virtual Task<> GiveSeasonalOptions(std::vector<std::string> optionIds) = 0;
};
