#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct LocalSegmentationServiceSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.local-segmentation-service-settings-model.v1";
    bool enabled = false;  // the player's local experiment changes levels, in place of LevelOverrideSettingsModel
    void Describe(Fields& fields) override { fields("enabled", enabled); }
};
