/*
 * Maps the settings file to its fields and answers two questions about them: which property a text
 * stands for, and which boosts a win streak level brings. The paths are marked as required, while
 * the other top-level fields have defaults in the struct.
 */
#include "LevelEditorSettings.h"

GridEntityPropertyData LevelEditorSettings::EditableProperty::With(const std::string& text) const {
    auto property = GridEntityPropertyData::FromJson({{"name", name}, {"value", text}});
    // A negative type marks a name that the game does not know.
    if (property.type < 0) throw DataError("there is no property " + name);
    return property;
}

void LevelEditorSettings::EditableProperty::Describe(Fields& fields) {
    fields("name", name).Required();
    fields("caption", caption).Required();
    fields("value", value).Required();
    fields("choices", choices);
    fields("isList", isList);
}

void LevelEditorSettings::LevelEditorWinStreakBoost::Describe(Fields& fields) {
    fields("Boost", Boost).Required();
    fields("Quantity", Quantity).Required();
}

std::map<std::string, int> LevelEditorSettings::GetLevelEditorWinStreakBoostsForLevel(int level) const {
    std::map<std::string, int> boosts;
    // Levels count from 1 and the list from 0. With three levels, 1 to 3 read items 0 to 2, while
    // 0 and 4 give an empty map.
    if (level < 1 || level > std::ssize(LevelEditorWinStreak)) return boosts;
    // A boost that is listed twice adds up: quantities 1 and 2 become 3.
    for (auto& boost : LevelEditorWinStreak[std::size_t(level - 1)].Boosts) boosts[boost.Boost] += boost.Quantity;
    return boosts;
}

void LevelEditorSettings::Describe(Fields& fields) {
    fields("LevelFilesPath", LevelFilesPath).Required();
    fields("LevelImagesPath", LevelImagesPath).Required();
    fields("overridePrefabs", overridePrefabs);
    fields("defaultMovesCount", defaultMovesCount);
    fields("defaultTimeLimitSeconds", defaultTimeLimitSeconds);
    fields("defaultDishObjectiveValues", defaultDishObjectiveValues);
    fields("defaultTimeAttackViewId", defaultTimeAttackViewId);
    fields("timeAttackDescriptions", timeAttackDescriptions);
    fields("notAutomaticallyRemovedTemplateIds", notAutomaticallyRemovedTemplateIds);
    fields("properties", properties);
    // The three loss toast fields lie flat in the file, though the struct groups them in
    // lossToast.
    fields("toastViewPrefab", lossToast.toast);
    fields("outOfMovesTextRestingSprite", lossToast.outOfMovesTextRestingSprite);
    fields("outOfTimeTextRestingSprite", lossToast.outOfTimeTextRestingSprite);
    fields("LevelEditorWinStreak", LevelEditorWinStreak);
    fields("AllowMovesAfterLevelLost", AllowMovesAfterLevelLost);
}
