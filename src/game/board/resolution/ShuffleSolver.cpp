/*
 * Works out a random rearrangement of single-cell entities over the very cells they stand on, and
 * turns it into movement records. The variant that promises a match first checks that one is
 * possible, then deals, and swaps tokens only if the deal left no two of a category side by side.
 * Until ShuffleBoard adds its records, only the pairs of entity and cell change, not the model.
 * Random numbers come from the stage, so the number and order of draws shape the result.
 */
#include "ShuffleSolver.h"

#include "ResolutionSteps.h"

namespace {
using Cells = std::vector<GridIndex>;
// Serves both as the least number of adjoining cells and as the least number of tokens of a
// category. It has to agree with leastMembers in GroupMatchers.cpp, or a deal accepted here might
// hold no match there.
constexpr std::size_t matchSize = 2;

struct CategoryCells {
    Name category;
    Cells cells;
};

// A large entity keeps its place: it would need room that single tokens do not leave.  So does one that stands on
// another: each cell is dealt once.
ShuffledGridEntities ShuffleableEntities(const GridEntityModel& model) {
    ShuffledGridEntities result;
    for (const GridEntity& entity : model.EntitiesWithRule(GridEntityRuleID::Shuffleable))
        if (!entity.MultiCell() && !Contains(result | std::views::values, entity.Origin()))
            result.emplace_back(entity, entity.Origin());
    return result;
}

std::vector<CategoryCells> SplitGridIndicesByMatchCategory(const ShuffledGridEntities& dealt,
                                                           const GridEntityModel& model) {
    // The category comes from the model but the cell from the deal, so the same call works before
    // and after dealing. Tokens without a category are dealt too, but do not count towards a
    // match.
    std::vector<CategoryCells> split;
    for (auto& [entity, cell] : dealt) {
        auto category = model.TryGetProperty(Property::MatchCategory, entity);
        if (!category) continue;
        auto found = std::ranges::find(split, *category, &CategoryCells::category);
        (found == split.end() ? split.emplace_back(*category) : *found).cells.push_back(cell);
    }
    return split;
}

// The connected groups of two cells and more.
std::vector<Cells> GetMatchableSizedGroupedAdjacentGridIndices(Cells remaining) {
    std::vector<Cells> groups;
    while (!remaining.empty()) {
        Cells group = {remaining.front()};
        remaining.erase(remaining.begin());
        auto joins = [&](GridIndex cell) {
            bool isAdjacent = std::ranges::any_of(
                group, [&](GridIndex member) { return GridLayout::IsAdjacentGridIndex(member, cell); });
            if (isAdjacent) group.push_back(cell);
            return isAdjacent;
        };
        // Repeats until a pass takes nothing, since a cell may adjoin one that joins later. From
        // (0,0) with (2,0) and (1,0) remaining, the first pass takes only (1,0), and the second
        // takes (2,0).
        while (std::erase_if(remaining, joins)) {}
        if (group.size() >= matchSize) groups.push_back(std::move(group));
    }
    return groups;
}

// The result is used directly as an index, so the list must not be empty.
int DrawIndex(RandomNumberProvider& random, const auto& list) { return random.Next(0, (int)list.size()); }

void Deal(ShuffledGridEntities& entities, RandomNumberProvider& random) {
    Cells cells;
    for (auto& [entity, cell] : entities) cells.push_back(cell);
    for (auto& [entity, cell] : entities) {
        // Drawing without putting back gives each cell to exactly one entity. An entity may draw
        // its own cell again.
        auto drawn = cells.begin() + DrawIndex(random, cells);
        cell = *drawn;
        cells.erase(drawn);
    }
}

// Where the deal left no match, swaps two of one colour next to each other.
void EnsureMatchIsPossible(ShuffledGridEntities& dealt, const std::vector<Cells>& groups, GridResolutionStage& stage) {
    // Expects at least one group and one category with two tokens; the caller has checked both.
    auto categories = SplitGridIndicesByMatchCategory(dealt, stage.model);
    for (auto& category : categories)
        if (!GetMatchableSizedGroupedAdjacentGridIndices(category.cells).empty()) return;

    const Cells& group = groups[DrawIndex(stage.random, groups)];
    GridIndex anchor = group[DrawIndex(stage.random, group)];
    // The search cannot fail: a group is connected and has at least two cells, so each of its
    // cells has a neighbour in it.
    GridIndex neighbour =
        *std::ranges::find_if(group, [&](GridIndex cell) { return GridLayout::IsAdjacentGridIndex(cell, anchor); });

    std::erase_if(categories, [](auto& category) { return category.cells.size() < matchSize; });
    auto chosen = std::ranges::find_if(categories, [&](auto& category) { return Contains(category.cells, anchor); });
    // A category that already holds the anchor is preferred, as it needs just one swap. Otherwise
    // any category with enough tokens will do.
    if (chosen == categories.end()) chosen = categories.begin() + DrawIndex(stage.random, categories);
    Cells candidates = chosen->cells;
    // Tokens already on the two cells must not be drawn away again. Two tokens suffice: if neither
    // cell holds the category both are candidates, and if one does, the other token is the single
    // candidate needed.
    std::erase_if(candidates, [&](GridIndex cell) { return cell == anchor || cell == neighbour; });
    for (GridIndex cell : {anchor, neighbour}) {
        if (Contains(chosen->cells, cell)) continue;
        auto drawn = candidates.begin() + DrawIndex(stage.random, candidates);
        // Swaps both places in one pass: with cell (2,3) and drawn (5,1), the entity at (5,1) goes
        // to (2,3) and the one at (2,3) goes to (5,1).
        for (auto& [entity, place] : dealt)
            if (place == cell || place == *drawn) place = place == cell ? *drawn : cell;
        candidates.erase(drawn);
    }
}
}

ShuffledGridEntities TryGetShuffledGridEntitiesWithAtLeastOneMove(GridResolver& resolver) {
    GridResolutionStage& stage = resolver.CurrentResolutionStage();
    auto entities = ShuffleableEntities(stage.model);
    Cells cells;
    for (auto& [entity, cell] : entities) cells.push_back(cell);
    // The groups stay valid after the deal, which hands out the same cells in another order.
    auto groups = GetMatchableSizedGroupedAdjacentGridIndices(std::move(cells));
    bool hasMatch = std::ranges::any_of(SplitGridIndicesByMatchCategory(entities, stage.model),
                                        [](auto& category) { return category.cells.size() >= matchSize; });
    if (!hasMatch || groups.empty()) return {};
    Deal(entities, stage.random);
    EnsureMatchIsPossible(entities, groups, stage);
    return entities;
}

ShuffledGridEntities TryGetShuffledGridEntities(GridResolver& resolver) {
    GridResolutionStage& stage = resolver.CurrentResolutionStage();
    auto entities = ShuffleableEntities(stage.model);
    // No match is ensured here, so the result is empty only when there is nothing to shuffle.
    Deal(entities, stage.random);
    return entities;
}

bool ShuffleBoard(GridResolver& resolver, EntityMovementCause cause) {
    // An empty result adds no records. An entity that drew its own cell still gets one, with a
    // zero offset.
    auto shuffled = TryGetShuffledGridEntitiesWithAtLeastOneMove(resolver);
    for (auto& [entity, cell] : shuffled)
        resolver.CurrentResolutionStage().AddResolutionAction(
            EntityMovementData{entity, cell - entity.Origin(), cause});
    return !shuffled.empty();
}
