/*
 * Runs the rules that content gives to entities, and carries damage from a list of cells to the
 * rules of what stands there. Rule calls all end in TryInvokeActionsForRule, which needs both the
 * live model and the template to know the rule. The small triggers look for a matching record in a
 * stage before they ask the whole board. For damage, a pattern is first turned into cells; the
 * caller then passes these on to be filed in the current stage, and only after that do the rules
 * run.
 */
#include "RuleInvocation.h"

#include "game/board/content/BoardContent.h"

void TryInvokeActionsForRule(GridResolver& resolver, const GridEntity& entity, GridEntityRuleID id) {
    // The live model decides whether the rule is on, while the template below supplies its
    // actions.
    if (!resolver.CurrentResolutionStage().model.HasRule(entity, id)) return;
    auto* definition = resolver.content->library.TryGet(entity.GridEntityTemplateID);
    auto* rule = definition ? definition->GetRuleByID(id) : nullptr;
    if (!rule || rule->actions.empty()) return;

    GridResolver::RuleCall call(resolver, entity, id);
    // The predicate is asked again before each action, so an action that changes what it reads can
    // stop those after it.
    for (auto& action : rule->actions)
        if (rule->predicate(entity, resolver)) action->Invoke(entity, resolver);
}

void TryInvokeRuleOnAll(GridResolver& resolver, GridEntityRuleID rule) {
    const GridEntityModel& model = resolver.CurrentResolutionStage().model;
    if (!model.AnyEntityHasRule(rule)) return;
    // The rule is checked once more for each entity, so one that lost it through an earlier
    // entity's actions is passed over.
    for (const GridEntity& entity : model.EntitiesWithRule(rule)) TryInvokeActionsForRule(resolver, entity, rule);
}

void TryInvokeOnTransformRule(GridResolver& resolver) {
    if (!resolver.CurrentResolutionStage().All<EntityTransformedData>().empty())
        TryInvokeRuleOnAll(resolver, GridEntityRuleID::OnTransform);
}

void TryInvokeOnRemoveRule(GridResolver& resolver) {
    if (!resolver.CurrentResolutionStage().All<EntityRemovedData>().empty())
        TryInvokeRuleOnAll(resolver, GridEntityRuleID::OnRemove);
}

// Looks one stage back, unlike the two triggers above, and counts moves of fixed groups as well as
// single ones.
void HandleOnMoveEffects(GridResolver& resolver) {
    auto* previous = resolver.PreviousResolutionStage();
    if (!previous->All<EntityMovementData>().empty() || !previous->All<FixedEntityGroupMovementData>().empty())
        TryInvokeRuleOnAll(resolver, GridEntityRuleID::OnMove);
}

// ---- Damage ----

static void AddEntitiesAffectedByDamage(const GridResolutionStage& stage, const GridDamageData& damage, GridIndex cell,
                                        Name sourceTemplateID, std::vector<EntityDamageData>& hits) {
    // Only Damageable asks this: damage filed earlier in the stage shields such an entity from
    // more. MultiDamageable takes every hit.
    auto wasHit = [&](const GridEntity& entity) {
        for (auto& damaged : stage.All<EntityDamageData>())
            if (damaged.entity == entity) return true;
        return false;
    };
    for (const GridEntity& entity : stage.model.At(cell))
        if (stage.model.HasRule(entity, GridEntityRuleID::MultiDamageable)
            || (stage.model.HasRule(entity, GridEntityRuleID::Damageable) && !wasHit(entity)))
            hits.push_back(
                {entity, damage.sourceEntityID, damage.sourceGridIndex, sourceTemplateID, damage.damageType});
}

void ApplyDamageAtGridIndices(GridResolver& resolver, GridDamageData damage) {
    GridResolutionStage& stage = resolver.CurrentResolutionStage();
    // The source may no longer be on the board; its hits then carry an empty template name.
    auto* source = stage.model.TryGet(damage.sourceEntityID);
    std::vector<EntityDamageData> hits;
    for (GridIndex cell : damage.damagedIndices)
        AddEntitiesAffectedByDamage(stage, damage, cell, source ? source->GridEntityTemplateID : Name(), hits);
    // The damage is moved away here, so this must stay below the loop that reads its cells.
    stage.AddResolutionAction(std::move(damage));

    // What stands where the damage came from, such as the special that fires, is hit last.
    auto atSource = std::ranges::find_if(
        hits, [](const EntityDamageData& hit) { return Contains(hit.entity.GridIndices, hit.sourceIndex); });
    // Only the first such hit moves, and the others keep their order: with S at the source, A S B
    // C becomes A B C S.
    if (atSource != hits.end()) std::rotate(atSource, atSource + 1, hits.end());

    // Every hit is filed before the first rule runs, so rules see the full set, and all Damageable
    // rules come before any PostDamageable one.
    for (const EntityDamageData& hit : hits) stage.AddResolutionAction(hit);
    for (const EntityDamageData& hit : hits)
        TryInvokeActionsForRule(resolver, hit.entity, GridEntityRuleID::Damageable);
    for (const EntityDamageData& hit : hits)
        TryInvokeActionsForRule(resolver, hit.entity, GridEntityRuleID::PostDamageable);
    TryInvokeRuleOnAll(resolver, GridEntityRuleID::OnDamage);
}

// Begins with the cell itself and stops at the first invalid coordinate. On a row of columns 0 to
// 4, going right from 3 gives 3, 4.
static std::vector<GridIndex> Ray(GridIndex cell, Direction direction, const GridLayout& layout) {
    std::vector<GridIndex> ray;
    for (; layout.IsValidCoordinate(cell); cell = cell + GridLayout::GetCoordinateOffsetFromDirection(direction))
        ray.push_back(cell);
    return ray;
}

// Fills two views of one area: damagedIndices holds each cell once, while orderedIndices keeps
// each ray whole, so rays may share cells. One entry at offset zero with left and right, from
// column 2 of 0 to 4, gives rays 2 1 0 and 2 3 4, and damaged cells 2 1 0 3 4.
GridDamageData GetGridIndicesForAreaPatternAtGridIndex(const AreaPattern& pattern, GridIndex origin,
                                                       const GridLayout& layout) {
    GridDamageData damage{.sourceGridIndex = origin, .alternateSourceGridIndex = origin};
    auto add = [&](GridIndex cell) {
        if (!Contains(damage.damagedIndices, cell)) damage.damagedIndices.push_back(cell);
    };
    for (const AreaPatternEntry& entry : pattern.Pattern) {
        GridIndex cell = origin + entry.offset;
        // An entry that starts off the board is dropped with its rays, even if a ray would lead
        // back onto it.
        if (!layout.IsValidCoordinate(cell)) continue;
        add(cell);
        for (Direction direction : entry.directions) {
            auto& ray = damage.orderedIndices.emplace_back(direction, Ray(cell, direction, layout));
            std::ranges::for_each(ray.indices, add);
        }
    }
    return damage;
}
