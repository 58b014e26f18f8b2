#pragma once
#include "RemoteLevelSettingsOverride.h"

// The settings of this player alone, which a local experiment has brought.  Not to be confused with the store of the
// same name in the namespace RemoteSettings.
struct GameSettingsDataModelProvider : Tracked {
    std::optional<RemoteLevelSettingsOverride> levelOverrides;

    void ClearDataModels() { levelOverrides.reset(); }
};
