/*
 * Lays the values that the settings hold for a level's file name over the data of that level.
 */
#include "LevelOverrideSettingsModel.h"

void LevelOverrideSettingsModel::TryApplyOverrides(const std::string& fileName, RawLevelData& level) const {
    auto found = levelOverrides.find(fileName);
    if (found == levelOverrides.end()) return;
    const RawLevelData& other = found->second;
    // A mode without a type or without moves is passed over, and so are star values that are not
    // exactly three; the level then keeps its own.
    if (!other.mode.type.empty() && other.mode.moves > 0) level.mode = other.mode;
    if (other.starValues.size() == 3) level.starValues = other.starValues;
    level.levelSelectionUI = other.levelSelectionUI;
    level.difficulty = other.difficulty;
}
