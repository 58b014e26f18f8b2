#pragma once
// The vocabulary of the entity library.  Some rules are only marks that others test for (Matchable, BlocksMove); others
// run their actions at the moment that they are named for (Tappable, OnMatch, OnRemove).
#include "base/Fields.h"

ENUM(GridEntityRuleID, AutoSpread, Activatable, AppliesGap, AppliesGravity, BlocksMove, BlocksSpread, Combinable,
     Coverable, Covering, Damageable, DisablesRules, Droppable, DynamicZ, EntityContainer, FallsWithGravity,
     HeroModeTarget, Matchable, OnDamage, OnMatch, OnMove, OnRemove, OnTransform, Shuffleable, SpawnsEntities, Tappable,
     OnGravityStep, MultiDamageable, OnMatchEnded, InGameBoostTargetable, HideContentOnNewGrid, ValidTokenSpawnTarget,
     ValidPreGameBoostTarget, DisableRulesImmune, ValidBubbleSpawnTarget, PostDamageable,
     ValidTokenSpawnTargetToReplace, OnBoardSettledPreMatchEnded, ApplyFreezeStateOnNewGrid, Shrink,
     HasCollectibleCurrency);

struct GridEntityRuleSet {
    std::uint64_t bits = 0;

    static std::uint64_t Bit(GridEntityRuleID rule) { return 1ull << (int(rule) & 63); }
    bool Has(GridEntityRuleID rule) const { return bits & Bit(rule); }
    void Add(GridEntityRuleID rule) { bits |= Bit(rule); }
    void Remove(GridEntityRuleID rule) { bits &= ~Bit(rule); }
};
