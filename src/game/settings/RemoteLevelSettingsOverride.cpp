/*
 * Replaces a level's mode and star values by those listed under its file name; an unlisted level
 * stays as it is.
 */
#include "RemoteLevelSettingsOverride.h"

void RemoteLevelSettingsOverride::TryApplyOverrides(const std::string& fileName, RawLevelData& level) const {
    auto found = levelOverrides.find(fileName);
    if (found == levelOverrides.end()) return;
    level.mode = found->second.mode;
    level.starValues = found->second.starValues;
}
