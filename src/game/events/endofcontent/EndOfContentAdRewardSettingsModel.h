#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct EndOfContentAdRewardSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.end-of-content-ad-reward-settings-model.v1";
    std::vector<int> trophyRequirements;  // ascending: an ad reward at each
    bool loopTopTier = true;              // the last step repeats for ever

    void Describe(Fields& fields) override {
        fields("trophyRequirements", trophyRequirements);
        fields("loopTopTier", loopTopTier);
    }
};
