#pragma once
#include "game/board/content/InGameBoosts.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// The boosts that are used in a level, with their prices and what they do.
struct InGameBoostsSettingsModel : GameSettingsDataModel, InGameBoostData {
    static constexpr auto key = "qj.ingame-boosts-settings-model.v1";

    void OnPostDeserialisation() override { BuildGridActions(); }
    void Describe(Fields& fields) override { InGameBoostData::Describe(fields); }
};
