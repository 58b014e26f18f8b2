#pragma once
#include "game/match/LevelData.h"

// Changes single values of levels for this player only, from an experiment on the device.
struct RemoteLevelSettingsOverride {
    std::map<std::string, RawLevelData> levelOverrides;  // by the name of the level's file
    void TryApplyOverrides(const std::string& fileName, RawLevelData& level) const;
};
