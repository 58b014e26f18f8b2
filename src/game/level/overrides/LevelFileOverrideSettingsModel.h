/*
 * Describes the level packs to download; the order of entries matters, as
 * OtaLevelFileOverrideProvider takes a level from the first pack that has a playable one.
 */
#pragma once
#include "game/settings/targeting/ValidationCriteria.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct OtaZipLevelOverridePackFileInfo {
    std::string OtaZipContentFileName;
    // OtaLevelFileOverridePack raises values below 1 to 1.
    float DownloadPriority = 1;
    // The leading colons are needed because the member has the same name as its type.
    std::optional<::ValidationCriteria> ValidationCriteria;  // none: for every player

    void Describe(Fields& fields) {
        fields("OtaZipContentFileName", OtaZipContentFileName);
        fields("DownloadPriority", DownloadPriority);
        fields("ValidationCriteria", ValidationCriteria);
    }
};

// The downloadable packs whose levels replace shipped ones.
struct LevelFileOverrideSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.level-file-override-settings-model.v1";
    std::vector<OtaZipLevelOverridePackFileInfo> OtaZipContentFileEntries;
    void Describe(Fields& fields) override { fields("OtaZipContentFileEntries", OtaZipContentFileEntries); }
};
