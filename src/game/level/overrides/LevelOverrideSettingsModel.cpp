/*
 * Checks the level overrides after they are read and copies the usable parts of an entry into a
 * level. IsCompleteMode decides in both places whether an entry's mode counts, so a mode that
 * won't be applied isn't checked either.
 */
#include "LevelOverrideSettingsModel.h"

#include "game/settings/models/RequireRange.h"

static bool IsCompleteMode(const RawModeData& mode) { return !mode.type.empty() && mode.moves > 0; }

static bool IsTimedMode(const RawModeData& mode) { return mode.LossCondition() == LossConditionType::TimeLimit; }

void LevelOverrideSettingsModel::OnPostDeserialisation() {
    for (const auto& [fileName, level] : levelOverrides) {
        if (!IsCompleteMode(level.mode)) continue;
        RequireRange(fileName + ": moves", level.mode.moves, 1, mostMovesOfBlock);
        if (IsTimedMode(level.mode)) RequireRange(fileName + ": timeLimitSeconds", level.mode.timeLimitSeconds, 1);
    }
}

void LevelOverrideSettingsModel::TryApplyOverrides(const std::string& fileName, RawLevelData& level) const {
    auto found = levelOverrides.find(fileName);
    if (found == levelOverrides.end()) return;
    const RawLevelData& other = found->second;
    if (IsCompleteMode(other.mode) && IsTimedMode(other.mode) == (level.mode.type == "TimeLimit"))
        level.mode = other.mode;
    // A list of another length, such as an empty one, leaves the level's star scores alone.
    if (other.starValues.size() == 3) level.starValues = other.starValues;
    // An entry made just for its moves still replaces these two with whatever it holds.
    level.levelSelectionUI = other.levelSelectionUI;
    level.difficulty = other.difficulty;
}
