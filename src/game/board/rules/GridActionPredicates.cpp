/*
 * Answers whether a rule's action applies to an entity, with one plain function for each condition
 * and PredicateOf as the way to them. The answers come from the current stage: its model and the
 * damage, match and transformation records left there so far. An answer can therefore change as
 * soon as another action has added a record. The conditions themselves only ask and record
 * nothing.
 */
#include "GridActionPredicates.h"

#include "SpreadingAreas.h"
#include "game/board/model/MatchCategories.h"

namespace {
const GridEntityModel& Model(const GridResolver& resolver) { return resolver.CurrentResolutionStage().model; }

template<class Test> bool AnyMatch(const GridResolver& resolver, Test test) {  // of the match records
    for (auto& match : resolver.CurrentResolutionStage().All<EntityMatchData>())
        if (test(match.entity)) return true;
    return false;
}

bool Always(const GridEntity&, const GridResolver&) { return true; }

bool IfNotRemoved(const GridEntity& self, const GridResolver& resolver) {
    // An entity stays in the model until the stage advances, so it is the pending removals that
    // are asked here.
    return !resolver.CurrentResolutionStage().WillEntityBeRemoved(self);
}

bool HealthWillReachZero(const GridEntity& self, const GridResolver& resolver) {
    // True at exactly 1, where one more point of damage brings zero. With 2 it is false, and an
    // entity without Health compares unequal as well.
    return Model(resolver).TryGetProperty(Property::Health, self) == 1;
}

bool AdjacentToDamage(const GridEntity& self, const GridResolver& resolver) {
    // Only the damaged cells count here; the source of the damage does not, unlike in
    // IntersectsDamagedCells.
    for (auto& damage : resolver.CurrentResolutionStage().All<GridDamageData>())
        for (GridIndex cell : damage.damagedIndices)
            if (IsAdjacent(self, cell)) return true;
    return false;
}

bool AdjacentToMatch(const GridEntity& self, const GridResolver& resolver) {
    // Reads match records, so it holds only in a stage where a match has already been recorded.
    return AnyMatch(resolver, [&](const GridEntity& token) { return IsAdjacent(token, self); });
}

bool AdjacentToSameMatchCategory(const GridEntity& self, const GridResolver& resolver) {
    return AnyMatch(resolver, [&](const GridEntity& token) {
        return IsAdjacent(token, self) && IsSameColor(Model(resolver), token, self);
    });
}

bool AdjacentToSameMatchCategoryAsMultiMatchCategory(const GridEntity& self, const GridResolver& resolver) {
    return AnyMatch(resolver, [&](const GridEntity& token) {
        return IsAdjacent(token, self) && IsColorInMultiMatchCategory(Model(resolver), token, self);
    });
}

bool DoesNotIntersectCoveringTiles(const GridEntity& self, const GridResolver& resolver) {
    for (GridIndex cell : self.GridIndices)
        for (const GridEntity& entity : Model(resolver).At(cell))
            if (Model(resolver).HasRule(entity, GridEntityRuleID::Covering) && IfNotRemoved(entity, resolver))
                return false;
    return true;
}

bool IntersectsDamagedCells(const GridEntity& self, const GridResolver& resolver) {
    auto& stage = resolver.CurrentResolutionStage();
    // The area of the spreading entity is tested rather than just the cells of self.
    auto area = FindAreaOfSpreadingEntity(stage, self);
    for (auto& damage : stage.All<GridDamageData>())
        for (GridIndex cell : area)
            if (cell == damage.sourceGridIndex || Contains(damage.damagedIndices, cell)) return true;
    return false;
}

bool IntersectsReplacedEntities(const GridEntity& self, const GridResolver& resolver) {
    auto& stage = resolver.CurrentResolutionStage();
    auto area = FindAreaOfSpreadingEntity(stage, self);
    for (auto& transformed : stage.All<EntityTransformedData>())
        if (transformed.transformType == TransformType::ReplaceEntity)
            for (GridIndex cell : area)
                if (cell == transformed.sourceGridIndex || Contains(transformed.entity.GridIndices, cell)) return true;
    return false;
}

bool NotDamagedThisTurn(const GridEntity& self, const GridResolver& resolver) {
    // The mark stays until EndMatch clears it, so damage from earlier stages of the same move
    // counts too.
    return !Model(resolver).GetProperty(Property::ReceivedDamageThisTurn, self);
}

bool HeroModeNotActive(const GridEntity&, const GridResolver& resolver) {
    return !resolver.level.HasHeroModeActivated();
}

bool IsDropNotBlocked(const GridEntity& self, const GridResolver& resolver) {
    auto* blocker = Model(resolver).FindAt(self.Origin(), GridEntityRuleID::BlocksMove);
    // Only a blocker whose offset points one cell down stops the drop; one with another offset
    // lets it through.
    return !blocker || blocker->BlockingOffset() != CoordinateOffset{0, -1};
}

template<GridActionRulePredicate... predicates> bool All(const GridEntity& self, const GridResolver& resolver) {
    // Evaluated from left to right, stopping at the first false. The conditions are template
    // arguments, so each combination is a plain function that fits the pointer type, which a
    // capturing lambda would not.
    return (predicates(self, resolver) && ...);
}
}

GridActionRulePredicate PredicateOf(GridEntityRulePredicateType type) {
    using Type = GridEntityRulePredicateType;
    // A new predicate type needs an entry here, or any rule that names it fails on loading its
    // condition.
    static const std::map<Type, GridActionRulePredicate> predicates = {
        {Type::AdjacentToDamage, AdjacentToDamage},
        {Type::AdjacentToDamageAndHealthWillReachZero, All<HealthWillReachZero, AdjacentToDamage>},
        {Type::AdjacentToMatch, AdjacentToMatch},
        {Type::Always, Always},
        {Type::DoesNotIntersectCoveringTiles, DoesNotIntersectCoveringTiles},
        {Type::IfNotRemoved, IfNotRemoved},
        {Type::IntersectsDamagedCells, IntersectsDamagedCells},
        {Type::IntersectsDamagedCellsAndHealthWillReachZero, All<HealthWillReachZero, IntersectsDamagedCells>},
        {Type::IntersectsReplacedEntities, IntersectsReplacedEntities},
        {Type::FilledTop, nullptr},
        {Type::AdjacentToSameMatchCategory, AdjacentToSameMatchCategory},
        {Type::AdjacentToSameMatchCategoryAsMultiMatchCategory, AdjacentToSameMatchCategoryAsMultiMatchCategory},
        {Type::HealthWillReachZero, HealthWillReachZero},
        {Type::AdjacentToMatchAndHealthWillReachZero, All<AdjacentToMatch, HealthWillReachZero>},
        {Type::NotDamagedThisTurn, NotDamagedThisTurn},
        {Type::HeroModeNotActive, HeroModeNotActive},
        {Type::IsDropNotBlocked, IsDropNotBlocked},
    };
    auto found = predicates.find(type);
    // Null is a valid entry, so a type that is missing and one that has no function are told
    // apart: the first throws, the second returns null, which must not be called.
    if (found == predicates.end()) throw DataError("there is no such predicate");
    return found->second;
}
