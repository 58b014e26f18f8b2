#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct UISettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.ui-settings-model.v1";
    bool coinBalanceHighlightActive = false;  // popups that sell for coins show how many the player has
    void Describe(Fields& fields) override { fields("coinBalanceHighlightActive", coinBalanceHighlightActive); }
};
