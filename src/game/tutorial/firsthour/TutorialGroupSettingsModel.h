#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// An experiment: one half of the players is taught in another way.
struct TutorialGroupSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.tutorial-group-settings-model.v1";
    bool isGroupA = true;
    void Describe(Fields& fields) override { fields("isGroupA", isGroupA); }
};
