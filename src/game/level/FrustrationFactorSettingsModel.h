#pragma once
#include "game/board/objectives/ObjectivePoints.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// What each piece is worth when the game judges how nearly a level was won.
struct FrustrationFactorSettingsModel : GameSettingsDataModel, FrustrationFactorSettings {
    static constexpr auto key = "qj.frustration-factor-settings-model.v1";

    void KeepAcrossReset(const FrustrationFactorSettingsModel& before) {
        SteakSideUpObjectivePoints = before.SteakSideUpObjectivePoints;
        SteakSideDownObjectivePoints = before.SteakSideDownObjectivePoints;
    }
    void Describe(Fields& fields) override { FrustrationFactorSettings::Describe(fields); }
};
