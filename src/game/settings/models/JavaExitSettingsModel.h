#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct JavaExitSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.java-exit-settings-model.v1";
    bool allowJavaExit = false;  // on Android, quitting ends the process at once
    void Describe(Fields& fields) override { fields("allowJavaExit", allowJavaExit); }
};
