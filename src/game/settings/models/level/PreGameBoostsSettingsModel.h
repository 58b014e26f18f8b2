#pragma once
#include "game/match/BoardBoosts.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// The boosts that are chosen before a level, with their prices.
struct PreGameBoostsSettingsModel : GameSettingsDataModel, PreGameBoostData {
    static constexpr auto key = "qj.pregame-boosts-settings-model.v1";

    void OnPostDeserialisation() override { Prepare(); }
    void Describe(Fields& fields) override { PreGameBoostData::Describe(fields); }
};
