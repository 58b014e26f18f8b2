/*
 * Answers what an entity could do by looking up its rules and their actions. The first query needs
 * the rule in both the live model and the template, the second reads the template alone, and the
 * third the live model alone.
 */
#include "RuleQueries.h"

#include "game/board/content/BoardContent.h"

bool DoesEntityWithPatternExistAtIndex(const GridResolver& resolver, const GridEntity& entity, GridEntityRuleID id,
                                       Name areaPatternID) {
    if (!resolver.CurrentResolutionStage().model.HasRule(entity, id)) return false;
    auto* definition = resolver.content->library.TryGet(entity.GridEntityTemplateID);
    auto* rule = definition ? definition->GetRuleByID(id) : nullptr;
    // A template that the library doesn't know counts as having no such pattern.
    return rule && std::ranges::any_of(rule->actions, [&](auto& action) {
               return action->DamagesWithPattern(areaPatternID);
           });
}

bool DoesEntityHaveRuleAndActionType(const GridResolver& resolver, const GridEntity& entity,
                                     GridEntityActionType type) {
    auto* definition = resolver.content->library.GetGridEntityDefinition(entity.GridEntityTemplateID);
    return definition && std::ranges::any_of(definition->rules, [&](const GridEntityRule& rule) {
               return std::ranges::any_of(rule.actions, [&](auto& action) { return action->type == type; });
           });
}

const GridEntity* FindEntityAtIndexWithAnyRule(const GridEntityModel& model, GridIndex cell,
                                               std::span<const GridEntityRuleID> rules) {
    // The order of the entities in the cell decides, not the order of the rules given.
    for (const GridEntity& entity : model.At(cell))
        if (std::ranges::any_of(rules, [&](GridEntityRuleID rule) { return model.HasRule(entity, rule); }))
            return &entity;
    return nullptr;
}
