#pragma once
// The conditions of rules, asked anew before each of a rule's actions.
#include "game/board/resolution/GridResolver.h"

ENUM(GridEntityRulePredicateType, AdjacentToDamage, AdjacentToDamageAndHealthWillReachZero, AdjacentToMatch, Always,
     DoesNotIntersectCoveringTiles, IfNotRemoved, IntersectsDamagedCells, IntersectsDamagedCellsAndHealthWillReachZero,
     IntersectsReplacedEntities, FilledTop, AdjacentToSameMatchCategory,
     AdjacentToSameMatchCategoryAsMultiMatchCategory, HealthWillReachZero, AdjacentToMatchAndHealthWillReachZero,
     NotDamagedThisTurn, HeroModeNotActive, IsDropNotBlocked);

using GridActionRulePredicate = bool (*)(const GridEntity& self, const GridResolver& resolver);

GridActionRulePredicate PredicateOf(GridEntityRulePredicateType type);  // null for FilledTop: marks alone may name it
