#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// How the items that a player would lose are laid out in rows.
struct YouWillLoseSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.you-will-lose-settings-model.v1";
    struct YouWillLoseRow {
        int ItemsEnabledOnRow = 0;
        void Describe(Fields& fields) { fields("ItemsEnabledOnRow", ItemsEnabledOnRow); }
    };
    struct YouWillLoseSettings {
        std::vector<YouWillLoseRow> Row;
        void Describe(Fields& fields) { fields("Row", Row); }
    };
    std::vector<YouWillLoseSettings> Settings;  // by the number of items

    void Describe(Fields& fields) override { fields("Settings", Settings); }
};
