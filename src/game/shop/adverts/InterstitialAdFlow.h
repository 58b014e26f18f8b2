#pragma once
#include "InterstitialAds.h"
#include "game/framework/Flow.h"

struct LevelServices;

// The home screen's step that may show an ad after a good moment: a won level, a gift, a new player level.  It does not
// wait for the ad.
class InterstitialAdFlow : public Flow {
public:
    // A forced break is a good moment that comes while the home screen is already open.
    InterstitialAdFlow(InterstitialAds& ads, TransitionInterstitial& interstitial, LevelServices& level,
                       std::optional<InterstitialBreaks> forcedBreak = {})
        : ads(ads),
          interstitial(interstitial),
          level(level),
          forcedBreak(forcedBreak) {}

    std::string GetFlowName() const override { return "InterstitialAdFlow"; }
    Routine Run() override;

private:
    std::optional<InterstitialBreaks> FindBreak() const;
    bool IsPlayerInTheMood() const;

    InterstitialAds& ads;
    TransitionInterstitial& interstitial;
    LevelServices& level;
    const std::optional<InterstitialBreaks> forcedBreak;
};
