#pragma once
#include "game/settings/targeting/ValidationCriteria.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// When an ad may be shown at one placement.
struct AdPlacementConfiguration {
    ::ValidationCriteria ValidationCriteria;
    int SecondsSinceLastPurchase = 0, SecondsSinceInstall = 0;  // that must have passed
    int FurthestPassedLevel = 0;
    int CurrencyBalance = 0;  // coins that a paying player must have
    int AdCap = 0;            // a day; negative: none
    int CoolDown = 0;         // seconds

    void Describe(Fields& fields) {
        fields("ValidationCriteria", ValidationCriteria);
        fields("SecondsSinceLastPurchase", SecondsSinceLastPurchase);
        fields("SecondsSinceInstall", SecondsSinceInstall);
        fields("FurthestPassedLevel", FurthestPassedLevel);
        fields("CurrencyBalance", CurrencyBalance);
        fields("AdCap", AdCap);
        fields("CoolDown", CoolDown);
    }
};

struct AdvertsSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.adverts-settings-model.v4";
    std::map<std::string, std::vector<AdPlacementConfiguration>>
        SegmentedAdPlacementConfigurations;  // by placement; the first one whose rules pass counts
    int PlayerAdWatcherAdsThreshold = 0,
        PlayerAdWatcherAdsThresholdExtended = 0;                    // watched ads that make an "ad watcher"
    float AdLoadingCloseButtonDelay = 0, AdLoadingAutoTimeOut = 0;  // seconds

    void Describe(Fields& fields) override {
        fields("SegmentedAdPlacementConfigurations", SegmentedAdPlacementConfigurations);
        fields("PlayerAdWatcherAdsThreshold", PlayerAdWatcherAdsThreshold);
        fields("PlayerAdWatcherAdsThresholdExtended", PlayerAdWatcherAdsThresholdExtended);
        fields("AdLoadingCloseButtonDelay", AdLoadingCloseButtonDelay);
        fields("AdLoadingAutoTimeOut", AdLoadingAutoTimeOut);
    }
};
