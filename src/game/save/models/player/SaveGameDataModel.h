#pragma once
#include "game/framework/application/AppVersion.h"
#include "game/save/BaseSaveDataModel.h"

// Which builds have written the save, and which may.  A build below the minimum of the server's copy must not upload.
struct SaveGameDataModel : SaveDataModel<SaveGameDataModel> {
    static constexpr auto MinimumSupportedAppVersionForThisSave = "1.32.0";

    AppVersion MinimumSupportedAppVersion, LastSaveAppVersion, HighestSaveAppVersion;

    SaveGameDataModel();

    void Describe(Fields& fields) override;
    void BeforeReading() override;
    void BeforeWriting() override;
    MergeResult Merge(const SaveGameDataModel& other);
    void Reset() override {}
};
