/*
 * A settings record under its own key, with two refresh bounds of 120 and 480 by default that
 * Describe exposes by name.
 */
#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// Nothing reads it: this manifest follows the catalogue.
struct OTAContentManifestSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "st.ota-content-manifest-settings-model.v1";
    std::int64_t MinSecondsRefresh = 120, MaxSecondsRefresh = 480;

    void Describe(Fields& fields) override {
        fields("MinSecondsRefresh", MinSecondsRefresh);
        fields("MaxSecondsRefresh", MaxSecondsRefresh);
    }
};
