/*
 * Turns the text of a level file into a RawLevelData. ParseLevelData parses the JSON, and the
 * Describe methods tie members to their keys, from the level down into its parts. Lists of cells
 * have a text form of their own that tolerates malformed cells, whereas a bad loss condition shows
 * only when LossCondition is called, and then it throws.
 */
#include "LevelData.h"

std::optional<GridIndex> TryReadCell(const std::string& text) {
    auto parts = Split(text, ",");
    GridIndex cell;
    try {
        // The message is empty because the catch below drops it. A wrong number of parts, as in
        // "3" or "1,2,3", thus ends like an unreadable number: with a warning and no cell.
        if (parts.size() != 2) throw DataError("");
        ReadKey(parts[0], &cell.x, fieldType<int>);
        ReadKey(parts[1], &cell.y, fieldType<int>);
        return cell;
    } catch (const DataError&) {
        Log(LogLevel::Warn, "malformed grid index " + text);
        return std::nullopt;
    }
}

CellList CellList::FromText(const std::string& text) {
    CellList list;
    if (text.empty()) return list;
    for (const std::string& cell : Split(text, ":")) list.cells.push_back(TryReadCell(cell).value_or(GridIndex()));
    return list;
}

std::string CellList::ToText() const {
    std::string text;
    // The text is empty only before the first cell, so the colon goes between cells: (3,4) and
    // (5,0) give "3,4:5,0", which FromText reads back.
    for (GridIndex cell : cells) text += fmt::format("{}{},{}", text.empty() ? "" : ":", cell.x, cell.y);
    return text;
}

LossConditionType RawModeData::LossCondition() const {
    LossConditionType result{};
    try {
        ReadKey(type, &result, fieldType<LossConditionType>);
        // A value that could be read must also be among the named ones. If it is not, or if
        // reading failed, control falls through to the throw below.
        if (std::ranges::find(NamesOf(result).values, int(result)) != NamesOf(result).values.end()) return result;
    } catch (const DataError&) {}
    throw DataError("Failed to parse loss condition of type \"" + type + "\"");
}

void RawModeData::Describe(Fields& fields) {
    fields("type", type);
    fields("moves", moves);
    fields("timeLimitSeconds", timeLimitSeconds);
    fields("hasUnlimitedHammers", hasUnlimitedHammers);
    fields("hasUnlimitedPeelers", hasUnlimitedPeelers);
    fields("hasUnlimitedKnifes", hasUnlimitedKnifes);
    fields("hasUnlimitedWhiskers", hasUnlimitedWhiskers);
    fields("forcefulRocketOrientation", forcefulRocketOrientation);
    fields("rocketBlackListedPositions", rocketBlackListedPositions);
}

void RocketOrientationGroup::Describe(Fields& fields) {
    fields("GridPositions", GridPositions);
    fields("Rotations", Rotations);
}

void RawLevelData::Gameplay::Describe(Fields& fields) {
    fields("type", type);
    fields("data", data);
}

void RawLevelData::Describe(Fields& fields) {
    fields("mode", mode);
    fields("objectives", objectives);
    fields("hasTutorial", hasTutorial);
    fields("blacklistHighlightedTiles", blacklistHighlightedTiles);
    fields("specificBlacklistedTiles", specificBlacklistedTiles);
    fields("starValues", starValues);
    fields("timeAttackDishObjectives", timeAttackDishObjectives);
    fields("gameplay", gameplay);
    fields("tags", tags);
    fields("objectiveViewId", objectiveViewId);
    fields("timeAttackViewId", timeAttackViewId);
    fields("timeAttackObjectiveDescriptionLoc", timeAttackObjectiveDescriptionLoc);
    fields("timeAttackObjectivesForLayer", timeAttackObjectivesForLayer);
    fields("rocketOrientationGroups", rocketOrientationGroups);
    fields("difficulty", difficulty);
    fields("levelSelectionUI", levelSelectionUI);
}

// Only reads: stars, goals and names are taken as they stand, without the checks that CheckLevel
// makes.
RawLevelData ParseLevelData(const std::string& text) {
    RawLevelData level;
    FromJson(ParseJson(text), level, {.anyCase = true});
    return level;
}
