#pragma once
#include "AdPlacements.h"
#include "base/Base.h"

struct AdOutcome {
    bool isWatched = false;    // to its end
    bool wasDeclined = false;  // the player closed the question before it, so there was none to earn anything by
    operator bool() const { return isWatched; }
};

class IAdsFlow : public Tracked {
public:
    virtual bool IsAdAvailableForPlacement(const std::string& placement) const = 0;
    virtual void RequestAd(const std::string& placement, const std::string& context) = 0;  // so that it is ready
    // Waits for an ad that is not ready, and tells the player why there is none.
    virtual Task<AdOutcome> TryShowAd(std::string placement, std::string context = "") = 0;

    virtual std::string InterstitialSegmentId() const { return ""; }
};
