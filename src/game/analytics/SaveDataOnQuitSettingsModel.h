#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct SaveDataOnQuitSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.save-data-on-quit-settings-model.v1";
    bool splitSave = false;  // the end of a session writes only its own record, not the whole save
    void Describe(Fields& fields) override { fields("splitSave", splitSave); }
};
