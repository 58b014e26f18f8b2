#pragma once
// Single values of levels that are changed from afar, by the name of the level's file.
#include "game/match/LevelData.h"

// For all players.  What makes no sense in an entry is left as the level has it.
struct LevelOverrideSettingsModel {
    static constexpr auto key = "qj.level-override-settings-model.v2";
    std::map<std::string, RawLevelData> levelOverrides;
    void TryApplyOverrides(const std::string& fileName, RawLevelData& level) const;
    void Describe(Fields& fields) { fields("levelOverrides", levelOverrides); }
};

// For this player, from an experiment on the device.
struct RemoteLevelSettingsOverride {
    std::map<std::string, RawLevelData> levelOverrides;
    void TryApplyOverrides(const std::string& fileName, RawLevelData& level) const;
};

// Which of the two counts.
struct LocalSegmentationServiceSettingsModel {
    static constexpr auto key = "qj.local-segmentation-service-settings-model.v1";
    bool enabled = false;
    void Describe(Fields& fields) { fields("enabled", enabled); }
};
