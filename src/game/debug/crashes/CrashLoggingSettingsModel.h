#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct CrashLoggingSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.crash-logging-settings-model.v1";
    bool allowSaveUpload = true;  // a crash report may carry a ZIP of the player's saves
    void Describe(Fields& fields) override { fields("allowSaveUpload", allowSaveUpload); }
};
