#pragma once
#include "game/framework/scenes/TransitionInterstitial.h"
#include "game/menu/services/IHomeListener.h"
#include "packages/adservice/AdService.h"

class AdsPlacementService;
class GlobalRemoteSettingsProvider;
struct LevelServices;

// What the interstitials ask of the game.  On each visit of the home screen it also has one loaded, and keeps them away
// from players who are new or have come back.
class InterstitialAds : public IInterstitialAds, public IHomeListener {
public:
    InterstitialAds(AdService& adService, AdsPlacementService& placements, LevelServices& level)
        : adService(adService),
          placements(placements),
          level(level) {}

    bool MayShowAtHome() const;               // the rules of time there, which also heed purchases
    std::function<bool()> isIntroductionDue;  // of an event with a map: no ad comes before it

    std::optional<Segment> GetConfigurationForInterstitial() const override;
    bool AlwaysShowInterstitials() const override;
    bool IsInGroupA() const override;
    bool IsLevelWon() const override;
    bool IsInGracePeriod() const override;
    bool IsInCooldown() const override;
    bool CheckDailyCap(InterstitialBreaks moment) override;

private:
    void IncrementDailyAdCounter(InterstitialBreaks moment) override;
    void SetLastSawInterstitialAdAt(std::int64_t time) override;
    void WriteProgress(const std::string& requester) override;
    bool HasAdService() const override { return true; }
    void ShowInterstitial(const std::string& placementId, Ref<IInterstitialListener> listener) override;
    void RequestInterstitialAd() override;

    void OnPagesSetUp() override;  // by now the visit is recorded, and how long the last one is ago
    void GiveGracePeriod();

    AdService& adService;
    AdsPlacementService& placements;
    LevelServices& level;
};
