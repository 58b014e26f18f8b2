#pragma once
#include "base/Base.h"

namespace AdPlacements {
constexpr auto PlayOn = "AdPlace_PlayOn", RetryWithBoost = "AdPlace_RetryWithBoost", ExtraLife = "AdPlace_ExtraLife";
}

class IAdsFlow : public Tracked {
public:
    virtual bool IsAdAvailableForPlacement(const std::string& placement) const = 0;
    virtual void RequestAd(const std::string& placement, const std::string& context) = 0;  // so that it is ready
    // Whether it was seen to its end.  One that is not ready is waited for: so long, or as the ads' settings say.
    virtual Task<bool> TryShowAd(std::string placement, std::optional<Duration> longestWait = {}) = 0;

    virtual std::string InterstitialSegmentId() const { return ""; }
};
