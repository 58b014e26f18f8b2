#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct GameContentManifestSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "st.game-content-manifest-settings-model.v1";
    std::int64_t MinSecondsRefresh = 120, MaxSecondsRefresh = 480;  // between two refreshes of the manifest
    std::string ManifestVersion;  // one for each store: "<Amazon>@<Google Play>@<Apple>"

    void Describe(Fields& fields) override {
        fields("MinSecondsRefresh", MinSecondsRefresh);
        fields("MaxSecondsRefresh", MaxSecondsRefresh);
        fields("ManifestVersion", ManifestVersion);
    }
};
