/*
 * Holds the interstitial segments as a settings model, which AdsPlacementService copies and
 * searches in order for one that fits the player.
 */
#pragma once
#include "game/settings/targeting/InterstitialsSegmentModel.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct AdvertsInterstitialSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.adverts-interstitial-settings-model.v1";
    std::vector<InterstitialsSegmentModel> Segments;  // the first one whose rules pass counts
    void Describe(Fields& fields) override { fields("Segments", Segments); }
};
