#pragma once
#include "game/match/LevelData.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// Changes single values of levels, by the name of the level's file, for all players.
struct LevelOverrideSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.level-override-settings-model.v2";
    std::map<std::string, RawLevelData> levelOverrides;

    // An entry's mode and star values count only when they are complete; its difficulty and look always do.  A mode
    // can't turn a level into one against the clock or back, since the two kinds have different goals.
    void TryApplyOverrides(const std::string& fileName, RawLevelData& level) const;
    void OnPostDeserialisation() override;
    void Describe(Fields& fields) override { fields("levelOverrides", levelOverrides); }
};
