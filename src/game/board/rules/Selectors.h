#pragma once
// Data names what an action acts on by a word, seen from the entity whose rule runs: "Self", "Intersecting", ...
#include "game/board/resolution/GridResolver.h"

bool IsSelector(Name word);  // of any kind

// Nothing when the word is unknown (which is logged) or, for FindRandomObjective, when there is no target.
std::optional<std::vector<GridEntity>> TryGetGridEntityListFromSelector(GridResolver& resolver, Name selector,
                                                                        const GridEntity& self);
// Each cell once.  Knows the words for entities too, and gives their cells.
std::optional<std::vector<GridIndex>> TryGetGridIndexListFromSelector(GridResolver& resolver, Name selector,
                                                                      const GridEntity& self);
// The damage of the current stage that counts: "AdjacentToSelf".
std::optional<std::vector<const GridDamageData*>>
TryGetGridDamageDataFromSelector(GridResolver& resolver, Name selector, const GridEntity& self);
// The moves of the previous stage that count: "FindPlayerMovedEntitiesToSpread".
std::vector<const EntityMovementData*> TryGetMovementDataFromSelector(const GridResolver& resolver, Name selector,
                                                                      const GridEntity& self);

// Keeps selected entities away from those of some templates.
ENUM(FilterType, ExcludeWhenInSameIndicesOf);
struct FilterData {
    FilterType type = FilterType::ExcludeWhenInSameIndicesOf;
    std::vector<Name> values;  // template ids
    bool Keeps(const GridEntity& entity, const GridEntityModel& model) const;
    void Describe(Fields& fields) {
        fields("type", type);
        fields("values", values);
    }
};

std::optional<Name> MostFrequentMatchCategory(const GridEntityModel& model);  // of equals the one met first
