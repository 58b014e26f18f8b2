#pragma once
// Questions about what an entity's rules could do, for bots that judge moves.  They run no predicate and change
// nothing.
#include "GridAction.h"

// Whether the entity has that rule now, and the rule damages an area with that pattern.
bool DoesEntityWithPatternExistAtIndex(const GridResolver& resolver, const GridEntity& entity, GridEntityRuleID rule,
                                       Name areaPatternID);

// Whether any rule of the entity's template holds an action of that type, even a rule that is switched off.
bool DoesEntityHaveRuleAndActionType(const GridResolver& resolver, const GridEntity& entity, GridEntityActionType type);

// The first entity of the cell that has one of the rules, or null.  For a single rule there is GridEntityModel::FindAt.
const GridEntity* FindEntityAtIndexWithAnyRule(const GridEntityModel& model, GridIndex cell,
                                               std::span<const GridEntityRuleID> rules);
