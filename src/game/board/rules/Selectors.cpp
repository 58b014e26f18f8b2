/*
 * Turns a selector word from the data into entities, cells, damage or moves, as seen from the
 * entity whose rule runs. Two tables map words to functions, one for entities and one for cells; a
 * request for cells tries its own table first and then converts the entities found. Damage and
 * moves know one word each, outside the tables. Most selectors read the current stage, but some
 * category selectors go back to the first stage and the one for moves reads the previous stage.
 */
#include "Selectors.h"

#include "SpreadingAreas.h"
#include "game/board/objectives/ObjectiveResolver.h"

namespace {
using Entities = std::vector<GridEntity>;
using Cells = std::vector<GridIndex>;
// Null means that there is no selection at all; an empty list means that the selector worked and
// found nothing.
template<class List> using Selector = std::optional<List> (*)(GridResolver& resolver, const GridEntity& self);

const GridEntityModel& Model(GridResolver& resolver) { return resolver.CurrentResolutionStage().model; }

// Copies the entities, so the result stays good while actions change the model.
template<class Range, class Test> Entities Where(const Range& entities, Test test) {
    Entities result;
    for (const GridEntity& entity : entities)
        if (test(entity)) result.push_back(entity);
    return result;
}

// ---- Entities ----

std::optional<Entities> Self(GridResolver&, const GridEntity& self) { return Entities{self}; }

std::optional<Entities> All(GridResolver& resolver, const GridEntity&) {
    return Where(Model(resolver).Entities(), [](auto&) { return true; });
}

std::optional<Entities> AllButSelf(GridResolver& resolver, const GridEntity& self) {
    return Where(Model(resolver).Entities(), [&](auto& entity) { return entity != self; });
}

// An entity that shares several cells with this one is still listed once.
std::optional<Entities> Intersecting(GridResolver& resolver, const GridEntity& self) {
    Entities result;
    for (GridIndex cell : self.GridIndices)
        for (const GridEntity& entity : Model(resolver).At(cell))
            if (entity != self && std::ranges::find(result, entity) == result.end()) result.push_back(entity);
    return result;
}

// Without a category it takes the most frequent one on the board. An empty category name is
// different: it selects nothing and has no fallback.
Entities OfCategory(GridResolver& resolver, std::optional<Name> category, bool mustBeDamageable) {
    auto& model = Model(resolver);
    if (!category) category = MostFrequentMatchCategory(model);
    if (!category || category->empty()) return {};
    return Where(model.Entities(), [&](auto& entity) {
        // The category is known to be set here, so an entity without one never matches.
        return model.TryGetProperty(Property::MatchCategory, entity) == category
               && (!mustBeDamageable || model.HasRule(entity, GridEntityRuleID::Damageable));
    });
}

// Reads the category from the first stage, so a change of it during the resolution has no effect.
// Entities need not be damageable.
std::optional<Entities> MatchCategory(GridResolver& resolver, const GridEntity& self) {
    auto& first = resolver.FirstResolutionStage().model;
    return OfCategory(resolver, first.TryGetProperty(Property::SpecialMatchCategory, self), false);
}

// Takes the category as it is now, and only entities that can be damaged.
std::optional<Entities> MatchCategoryVolatile(GridResolver& resolver, const GridEntity& self) {
    return OfCategory(resolver, Model(resolver).TryGetProperty(Property::SpecialMatchCategory, self), true);
}

// Tries three places for the category in turn: the first stage's model, the spawns filed in that
// stage, and the current model. OfCategory adds the most frequent one as a last resort.
std::optional<Entities> DamageableMatchCategory(GridResolver& resolver, const GridEntity& self) {
    const GridResolutionStage& first = resolver.FirstResolutionStage();
    auto category = first.model.TryGetProperty(Property::SpecialMatchCategory, self);
    // Covers an entity that was spawned in the first stage. The first spawn record that yields a
    // category ends the search.
    for (auto& spawn : first.All<EntitySpawnData>()) {
        if (category) break;
        if (spawn.entity == self) category = spawn.entityData.TryGet(Property::SpecialMatchCategory);
    }
    if (!category) category = Model(resolver).TryGetProperty(Property::SpecialMatchCategory, self);
    return OfCategory(resolver, category, true);
}

// One that helps a goal along, or else any that can be hit.
std::optional<Entities> FindRandomObjective(GridResolver& resolver, const GridEntity&) {
    GridResolutionStage& stage = resolver.CurrentResolutionStage();
    // Entities already due to be removed are left out of both candidate lists, so the choice isn't
    // spent on them.
    auto stays = [&](const GridEntity& entity) { return !stage.WillEntityBeRemoved(entity); };
    Entities candidates = Where(FindEntitiesToDamageForObjectives(resolver), stays);
    if (candidates.empty()) candidates = Where(stage.model.EntitiesWithRule(GridEntityRuleID::Damageable), stays);
    // Returns null before the draw, which needs at least one candidate.
    if (candidates.empty()) return {};
    return Entities{candidates[stage.random.Next((int)candidates.size())]};
}

// Gives null rather than an empty list. A word mapped to it still counts as known, so nothing is
// logged.
std::optional<Entities> Nothing(GridResolver&, const GridEntity&) { return {}; }

const std::unordered_map<Name, Selector<Entities>> entitySelectors = {
    {"Self", Self},
    {"All", All},
    {"AllButSelf", AllButSelf},
    {"Intersecting", Intersecting},
    {"MatchCategory", MatchCategory},
    {"MatchCategoryVolatile", MatchCategoryVolatile},
    {"DamageableMatchCategory", DamageableMatchCategory},
    {"FindRandomObjective", FindRandomObjective},
    {"MatchCategoryAndMostNumerous", Nothing},
};

// ---- Cells ----

Cells CellsOf(const Entities& entities) {
    Cells cells;
    for (const GridEntity& entity : entities)
        for (GridIndex cell : entity.GridIndices)
            if (!Contains(cells, cell)) cells.push_back(cell);
    return cells;
}

// Drops each cell that the entity covers, even if others stand there too. Cells without any entity
// don't appear either, as the list is built from entities.
std::optional<Cells> AllCellsButSelf(GridResolver& resolver, const GridEntity& self) {
    Cells cells = CellsOf(*All(resolver, self));
    std::erase_if(cells, [&](GridIndex cell) { return Contains(self.GridIndices, cell); });
    return cells;
}

std::optional<Cells> SelfOrigin(GridResolver&, const GridEntity& self) { return Cells{self.Origin()}; }

std::optional<Cells> FindDamagedCellsToSpread(GridResolver& resolver, const GridEntity& self) {
    return FindDamagedGridIndicesToSpread(resolver.CurrentResolutionStage(), self);
}

std::optional<Cells> FindReplacedEntities(GridResolver& resolver, const GridEntity& self) {
    return FindReplacedEntitiesToSpread(resolver.CurrentResolutionStage(), self);
}

// AllButSelf is in both tables. A request for cells looks here first, so there it excludes the
// entity's cells and not just the entity.
const std::unordered_map<Name, Selector<Cells>> cellSelectors = {
    {"AllButSelf", AllCellsButSelf},
    {"SelfOrigin", SelfOrigin},
    {"FindDamagedCellsToSpread", FindDamagedCellsToSpread},
    {"FindReplacedEntitiesToSpread", FindReplacedEntities},
};

void LogUnexpected(Name selector) { LogOnce(LogLevel::Error, "Unexpected selector ID " + selector.ToText()); }
}

// The two words compared by hand belong to the damage and movement lookups below; keep them in
// step with those.
bool IsSelector(Name word) {
    return entitySelectors.contains(word) || cellSelectors.contains(word) || word == "AdjacentToSelf"
           || word == "FindPlayerMovedEntitiesToSpread";
}

std::optional<Entities> TryGetGridEntityListFromSelector(GridResolver& resolver, Name selector,
                                                         const GridEntity& self) {
    auto found = entitySelectors.find(selector);
    if (found != entitySelectors.end()) return found->second(resolver, self);
    LogUnexpected(selector);
    return {};
}

// An unknown word falls through to the lookup for entities, which logs it and returns null.
std::optional<Cells> TryGetGridIndexListFromSelector(GridResolver& resolver, Name selector, const GridEntity& self) {
    auto found = cellSelectors.find(selector);
    if (found != cellSelectors.end()) return found->second(resolver, self);
    auto entities = TryGetGridEntityListFromSelector(resolver, selector, self);
    return entities ? std::optional(CellsOf(*entities)) : std::nullopt;
}

// The pointers lead into the stage's own records, so use them before that stage changes. A known
// word without adjacent damage gives an empty list, not null.
std::optional<std::vector<const GridDamageData*>>
TryGetGridDamageDataFromSelector(GridResolver& resolver, Name selector, const GridEntity& self) {
    if (selector != "AdjacentToSelf") return LogUnexpected(selector), std::nullopt;
    std::vector<const GridDamageData*> result;
    for (auto& damage : resolver.CurrentResolutionStage().All<GridDamageData>())
        if (std::ranges::any_of(damage.damagedIndices, [&](GridIndex cell) { return IsAdjacent(self, cell); }))
            result.push_back(&damage);
    return result;
}

// Picks the combining moves that left this entity's area: the mover stood on one of its cells and,
// with the offset added, stands on none. If the entity covers column 2, a move from 2 to 3 counts;
// if it covers 2 and 3, it doesn't.
std::vector<const EntityMovementData*> TryGetMovementDataFromSelector(const GridResolver& resolver, Name selector,
                                                                      const GridEntity& self) {
    if (selector != "FindPlayerMovedEntitiesToSpread")
        return LogUnexpected(selector), std::vector<const EntityMovementData*>();
    std::vector<const EntityMovementData*> result;
    auto* previous = resolver.PreviousResolutionStage();
    auto isOwn = [&](GridIndex cell) { return Contains(self.GridIndices, cell); };
    // In the first stage there is nothing to look back on, and the result is empty.
    if (previous)
        for (auto& moved : previous->All<EntityMovementData>())
            if (moved.cause == EntityMovementCause::CombineEntity
                && std::ranges::any_of(moved.entity.GridIndices, isOwn)
                && std::ranges::none_of(moved.entity.GridIndices,
                                        [&](GridIndex cell) { return isOwn(cell + moved.offset); }))
                result.push_back(&moved);
    return result;
}

// Looks only at the origin cell, even for an entity that covers more. What stands there includes
// the entity itself, so one whose own template is listed is rejected too.
bool FilterData::Keeps(const GridEntity& entity, const GridEntityModel& model) const {
    for (const GridEntity& other : model.At(entity.Origin()))
        if (Contains(values, other.GridEntityTemplateID)) return false;
    return true;
}

// Counts in the order in which categories are met, which a hash map would lose. As max_element
// returns the first of equals, red, blue, blue, red gives red.
std::optional<Name> MostFrequentMatchCategory(const GridEntityModel& model) {
    std::vector<std::pair<Name, int>> counts;
    for (const GridEntity& entity : model.Entities())
        if (auto category = model.TryGetProperty(Property::MatchCategory, entity)) {
            auto found = std::ranges::find(counts, *category, &std::pair<Name, int>::first);
            if (found == counts.end())
                counts.push_back({*category, 1});
            else
                ++found->second;
        }
    auto most = std::ranges::max_element(counts, {}, &std::pair<Name, int>::second);
    // Null when no entity on the board has a category.
    return most == counts.end() ? std::nullopt : std::optional(most->first);
}
