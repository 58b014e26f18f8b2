#pragma once
#include "base/Base.h"

namespace AdPlacements {
constexpr auto PlayOn = "AdPlace_PlayOn", RetryWithBoost = "AdPlace_RetryWithBoost", ExtraLife = "AdPlace_ExtraLife";
}

class IAdsFlow : public Tracked {
public:
    virtual bool IsAdAvailableForPlacement(const std::string& placement) const = 0;
    virtual void RequestAd(const std::string& placement, const std::string& context) = 0;  // so that it is ready
    // Returns whether the ad was watched to its end.  It waits for an ad that is not ready: for the given time, or else
    // as the ad settings say.
    virtual Task<bool> TryShowAd(std::string placement, std::optional<Duration> longestWait = {}) = 0;

    virtual std::string InterstitialSegmentId() const { return ""; }
};
