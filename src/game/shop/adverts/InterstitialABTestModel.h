#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct InterstitialABTestModel : GameSettingsDataModel {
    static constexpr auto key = "qj.interstitial-abtest-model.v1";
    bool isInGroupA = true;  // interstitials come on the home screen; else during the change of scene
    void Describe(Fields& fields) override { fields("isInGroupA", isInGroupA); }
};
