/*
 * Maps the remote settings under one key to the list of seasons, which SeasonManager copies out
 * anew at each update.
 */
#pragma once
#include "Season.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct SeasonConfiguration {
    std::vector<Season> Seasons;
    void Describe(Fields& fields) { fields("Seasons", Seasons); }
};

struct SeasonSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.season-settings-model.v1";
    SeasonConfiguration configuration;
    void Describe(Fields& fields) override { fields("configuration", configuration); }
};
