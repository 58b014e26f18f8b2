/*
 * Spends the moves left after a win: the specials on the board are marked first, then random
 * tokens are queued to become new, already marked specials. The changes to tokens go through the
 * stage's resolution actions, while the marks on existing specials are set in the model at once.
 */
#include "HeroMode.h"

#include "game/board/content/BoardContent.h"

static constexpr int sortOrderInFront = 4;

// Specials that the level's goals ask for are left alone.
static std::vector<Name> TemplatesOfRemoveObjectives(const GameObjectiveModel& objectives) {
    std::vector<Name> templates;
    for (const GameObjective& objective : objectives.Objectives)
        if (objective.Type == ObjectiveType::RemoveEntities)
            for (const GridEntityData& entry : objective.Entries()) templates.push_back(entry.TemplateID);
    if (Contains(templates, Name("Chain"))) templates.push_back("ChainSpawner");
    return templates;
}

static void MarkSpecials(GridResolutionStage& stage) {
    auto spared = TemplatesOfRemoveObjectives(stage.objectives);
    // Specials that are not yet marked come to the front, even spared ones; only the mark itself
    // is withheld from those.
    for (const GridEntity& special : stage.model.EntitiesWithRule(GridEntityRuleID::Activatable)) {
        if (!stage.model.GetProperty(Property::SingleStageVolatileActivated, special))
            stage.AddResolutionAction(EntitySetSortOrderData{sortOrderInFront, special});
        if (!Contains(spared, special.GridEntityTemplateID))
            stage.model.SetProperty(Property::SingleStageVolatileActivated, special, true);
    }
}

int AddHeroMoveActions(GridResolver& resolver, std::span<const Name> tokenIDsToSpawn, int movesRemaining) {
    GridResolutionStage& stage = resolver.CurrentResolutionStage();
    MarkSpecials(stage);
    std::vector<GridEntity> targets;
    // Tokens that carry collectible currency are not turned into specials.
    for (const GridEntity& entity : stage.model.EntitiesWithRule(GridEntityRuleID::HeroModeTarget))
        if (stage.model.GetProperty(Property::CollectibleCurrency, entity) == 0) targets.push_back(entity);

    // Without templates nothing can be drawn, so no move is used. A negative number of moves
    // passes through here and is raised to 0 on return.
    int count = tokenIDsToSpawn.empty() ? 0 : std::min(movesRemaining, (int)targets.size());
    for (int i = 0; i < count; ++i) {
        // A partial shuffle: slots before i are settled, so no token is drawn twice. With five
        // targets and i = 2, the draw is among 2, 3 and 4.
        std::swap(targets[i], targets[stage.random.Next(i, (int)targets.size())]);
        Name templateID = tokenIDsToSpawn[stage.random.Next(0, (int)tokenIDsToSpawn.size())];
        stage.AddResolutionAction(
            EntityHeroMoveTransformData{.originalEntity = targets[i],
                                        .transformEntityData = {templateID,
                                                                {targets[i].Origin()},
                                                                {{Property::SingleStageVolatileActivated, true}}},
                                        .isFirstOfBatch = i == 0,
                                        .isLastOfBatch = i == count - 1},
            resolver.GetScore(templateID, ScoreType::TokenCreated));
    }
    return std::max(count, 0);
}
