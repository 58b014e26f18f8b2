#pragma once
// How rules are run, and how damage reaches the entities of a board.
#include "game/board/resolution/GridResolver.h"

struct AreaPattern;

// Runs an entity's rule, if it has it now: each action when the rule's predicate holds at that moment.
void TryInvokeActionsForRule(GridResolver& resolver, const GridEntity& entity, GridEntityRuleID rule);
void TryInvokeRuleOnAll(GridResolver& resolver, GridEntityRuleID rule);  // by ascending id

void TryInvokeOnTransformRule(GridResolver& resolver);  // on all, when the current stage holds a transformation
void TryInvokeOnRemoveRule(GridResolver& resolver);     // on all, when it holds a removal
void HandleOnMoveEffects(GridResolver& resolver);       // on all, when the previous stage moved anything

// Files the damage and what it hits, then runs Damageable and PostDamageable of those hit and OnDamage of all.
void ApplyDamageAtGridIndices(GridResolver& resolver, GridDamageData damage);

// The damage of a pattern around an origin.  The source's id is for the caller to set.
GridDamageData GetGridIndicesForAreaPatternAtGridIndex(const AreaPattern& pattern, GridIndex origin,
                                                       const GridLayout& layout);
