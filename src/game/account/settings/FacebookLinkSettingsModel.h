#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct FacebookLinkSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.facebook-link-settings-model.v1";
    std::vector<int> levelsToPrompt;  // after which the player is asked to link an account
    void Describe(Fields& fields) override { fields("levelsToPrompt", levelsToPrompt); }
};
