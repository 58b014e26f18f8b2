#pragma once
#include "AdvertsInterstitialSettingsModel.h"
#include "AdvertsSettingsModel.h"

class GlobalRemoteSettingsProvider;
class Player;
class PlayerTargeting;

// Which ads this player may be offered now, by the ad settings: rewarded ones by placement, interstitials by segment.
class AdsPlacementService : public Tracked {
public:
    AdsPlacementService(GlobalRemoteSettingsProvider& settings, Player& player, PlayerTargeting& targeting);

    // ---- Rewarded ads ----
    const AdPlacementConfiguration*
    GetConfigurationForPlacement(const std::string& placement) const;  // null: none fits
    bool IsAdAvailableForPlacement(const std::string& placement) const;
    // Seconds; 0 is now, and none means not today.
    std::optional<std::int64_t> GetNextPlacementTimeForAd(const std::string& placement) const;

    // ---- Interstitials.  They keep away for a while after a purchase and after a rewarded ad ----
    const InterstitialsSegmentModel* GetConfigurationForInterstitial() const;  // null: this player sees none
    std::string InterstitialSegmentId() const;                                 // empty: none
    bool ForceInterstitialAd = false;                                          // for testers: at every break
    void OnPlayerSpend();  // the purchase is saved afterwards, with this mark
    void OnRewardedAdShown();

private:
    void ReadSettings();
    bool IsCapReached(const std::string& placement, const AdPlacementConfiguration& rules) const;
    std::int64_t SecondsOfCoolDown(const std::string& placement, const AdPlacementConfiguration& rules) const;
    void PutOffInterstitials(int InterstitialsSegmentModel::* seconds);

    GlobalRemoteSettingsProvider& settings;
    Player& player;
    PlayerTargeting& targeting;
    AdvertsSettingsModel adverts;
    AdvertsInterstitialSettingsModel interstitials;
};
