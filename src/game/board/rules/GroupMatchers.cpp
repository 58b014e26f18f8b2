/*
 * Finds groups of adjoining entities on the current stage by a flood fill. Matchable groups must
 * share a match category, while Combinable ones are held together by the rule alone. Each search
 * builds its own Matcher, because the cells it has marked are not reset. Valid player moves are
 * the match groups narrowed down to their tappable members.
 */
#include "GroupMatchers.h"

namespace {
// Counts entities, not cells: a single entity that covers four cells makes no group.
constexpr std::size_t leastMembers = 2;

// A flood fill.  Cells that were reached once belong to their group for good.
class Matcher {
public:
    Matcher(const GridResolver& resolver, GridEntityRuleID rule)
        : model(resolver.CurrentResolutionStage().model),
          layout(resolver.Layout),
          rule(rule),
          isProcessed(layout.Width * layout.Height) {}

    std::optional<EntityGroup> GroupOf(const GridEntity& start) {
        // Testing the origin is enough, because all cells of an entity are marked together.
        if (IsProcessed(start.Origin())) return {};
        Process(start);
        if (rule == GridEntityRuleID::Matchable) {
            // Set anew for each start, so one Matcher can go through all categories. For
            // Combinable it stays empty, which switches off the comparison in Grow.
            category = model.TryGetProperty(Property::MatchCategory, start);
            if (!category) return {};
        }
        EntityGroup group;
        Grow(start, group);
        return group.size() < leastMembers ? std::nullopt : std::optional(std::move(group));
    }

    std::optional<EntityGroup> GroupAt(GridIndex cell) {
        auto* start = model.FindAt(cell, rule);
        return start ? GroupOf(*start) : std::nullopt;
    }

    std::vector<EntityGroup> AllGroups() {
        std::vector<EntityGroup> groups;
        for (const GridEntity& entity : model.EntitiesWithRule(rule))
            if (auto group = GroupOf(entity)) groups.push_back(std::move(*group));
        return groups;
    }

private:
    void Grow(const GridEntity& entity, EntityGroup& group) {
        group.push_back(entity);
        for (GridIndex cell : entity.GridIndices)
            for (Direction direction : GridLayout::AdjacencyDirections) {
                auto next = layout.TryGetAdjacentGridIndexInDirection(cell, direction);
                if (!next || IsProcessed(*next)) continue;
                auto* neighbour = model.FindAt(*next, rule);
                // A neighbour of another category is left unmarked, so it can still start or join
                // its own group.
                if (!neighbour || (category && model.TryGetProperty(Property::MatchCategory, *neighbour) != category))
                    continue;
                // Marking must come before the recursion, or two neighbours would call each other
                // without end.
                Process(*neighbour);
                Grow(*neighbour, group);
            }
    }
    // Each column takes Height places: with Height 9, cell (2,3) is at 2 * 9 + 3 = 21.
    bool IsProcessed(GridIndex cell) const { return isProcessed[cell.x * layout.Height + cell.y]; }
    void Process(const GridEntity& entity) {
        for (GridIndex cell : entity.GridIndices) isProcessed[cell.x * layout.Height + cell.y] = true;
    }

    // The Matcher refers to the stage's model and copies nothing of it, so it must not be kept
    // across an advance.
    const GridEntityModel& model;
    const GridLayout& layout;
    GridEntityRuleID rule;
    std::optional<Name> category;
    std::vector<bool> isProcessed;
};
}

std::optional<EntityGroup> FindMatchAt(const GridResolver& resolver, GridIndex cell) {
    return Matcher(resolver, GridEntityRuleID::Matchable).GroupAt(cell);
}
std::optional<EntityGroup> FindCombinationAt(const GridResolver& resolver, GridIndex cell) {
    return Matcher(resolver, GridEntityRuleID::Combinable).GroupAt(cell);
}
std::vector<EntityGroup> FindMatches(const GridResolver& resolver) {
    return Matcher(resolver, GridEntityRuleID::Matchable).AllGroups();
}
std::vector<EntityGroup> FindCombinations(const GridResolver& resolver) {
    return Matcher(resolver, GridEntityRuleID::Combinable).AllGroups();
}

std::vector<EntityGroup> GetValidPlayerMatchActions(const GridResolver& resolver) {
    auto groups = FindMatches(resolver);
    auto& model = resolver.CurrentResolutionStage().model;
    for (EntityGroup& group : groups)
        std::erase_if(group, [&](auto& entity) { return !model.HasRule(entity, GridEntityRuleID::Tappable); });
    // Size was judged before the filter, so a match of three with one tappable member stays as a
    // list of one. Only groups with none are dropped.
    std::erase_if(groups, [](auto& group) { return group.empty(); });
    return groups;
}

bool AnyValidMovesAvailable(const GridResolver& resolver) { return !GetValidPlayerMatchActions(resolver).empty(); }
