/*
 * Collects, level by level, which kinds of pieces and goals occur, and then reports what the
 * content defines but the levels hardly use. Add must have seen all levels before Shortfalls is
 * asked, or the report names too much.
 */
#include "ContentUsage.h"

void ContentUsage::Add(const std::string& id, const RawLevelData& level) {
    // A set of level ids, so a kind that fills a whole board still counts as one level.
    auto note = [&](const GridEntityData& entity) { levelsOfKind[entity.TemplateID.ToText()].insert(id); };
    for (const RawGridData& grid : level.gameplay.data.grids | std::views::take(1)) {
        std::ranges::for_each(grid.tiles, note);
        std::ranges::for_each(grid.tokens, note);
        for (auto& set : grid.distributionSets) {
            for (auto& item : set.randomItems) note(item.entity);
            for (auto& item : set.fixedItems) note(item.entity);
        }
    }
    // Goals are built as for play, with the time limit taken into account.
    for (const GameObjective& goal : BuildObjectiveModel(level.objectives, level.mode.type == "TimeLimit").Objectives) {
        goalTypes.insert(goal.Type);
        std::ranges::for_each(goal.Entries(), note);
    }
}

std::vector<std::string> ContentUsage::Shortfalls(const MatchContent& content) const {
    std::vector<std::string> shortfalls;
    for (Name id : content.library.Definitions() | std::views::keys) {
        std::string kind = id.ToText();
        if (kind == "Gap" || kind.starts_with("Volatile")) continue;
        if (auto found = levelsOfKind.find(kind); found == levelsOfKind.end())
            shortfalls.push_back("no level uses " + kind);
        else if (found->second.size() == 1)
            shortfalls.push_back(fmt::format("only {} uses {}", *found->second.begin(), kind));
    }
    for (const ObjectivesData::Objective& goal : content.objectiveTypes.Objectives)
        if (!goalTypes.contains(goal.Type))
            shortfalls.push_back(fmt::format("no level has the goal \"{}\"", goal.Name));
    // Sorting makes the report independent of the order in which the content lists its
    // definitions.
    std::ranges::sort(shortfalls);
    return shortfalls;
}
