#pragma once
#include "AdPlacements.h"
#include "base/Base.h"

class IAdsFlow : public Tracked {
public:
    virtual bool IsAdAvailableForPlacement(const std::string& placement) const = 0;
    virtual void RequestAd(const std::string& placement, const std::string& context) = 0;  // so that it is ready
    // Returns whether the ad was watched to its end.  It waits for an ad that is not ready, and tells the player why
    // there is none.
    virtual Task<bool> TryShowAd(std::string placement, std::string context = "") = 0;

    // Of the last one: the player closed the question before it, so there was none for him to earn anything by.
    bool wasDeclined = false;

    virtual std::string InterstitialSegmentId() const { return ""; }
};
