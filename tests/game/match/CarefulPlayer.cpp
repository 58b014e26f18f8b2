/*
 * Picks a tap by giving each possible one a value and taking the highest. PerformMove first
 * collects the targets of the current board, then values the groups and the specials, and taps the
 * cell of the best. ValueOf and ValueOfSpecial only decide which targets a tap would hit;
 * ValueOfHits adds up their worth. Both read the member targets, so it must be filled anew before
 * each choice.
 */
#include "CarefulPlayer.h"

#include "game/board/content/BoardContent.h"
#include "game/board/model/MatchCategories.h"
#include "game/board/objectives/ObjectiveResolver.h"
#include "game/board/rules/GroupMatchers.h"

static const GridResolutionStage& StageOf(const MatchGameController& controller) {
    return controller.level.resolver->CurrentResolutionStage();
}

// What the goals need, what yields it when it is hit, and all that lies under what is to drop off the board.
static std::vector<GridEntity> FindTargets(const GridResolver& board) {
    // The list may name an entity more than once, and each entry counts in ValueOfHits, so
    // repeating one gives it more weight.
    auto targets = FindEntitiesToDamageForObjectives(board);
    auto& stage = board.CurrentResolutionStage();
    for (const GridEntity& entity : stage.model.EntitiesWithRule(GridEntityRuleID::Damageable))
        if (stage.model.HasProperty(Property::SpawnType, entity)
            || stage.model.HasProperty(Property::TokenSubObjective, entity))
            targets.push_back(entity);
    for (const GridEntity& dish : stage.model.EntitiesWithRule(GridEntityRuleID::Droppable))
        for (GridIndex cell : dish.GridIndices)
            for (bool isLowest = cell.y == dish.Origin().y; isLowest && cell.y > 0;)
                if (--cell.y; auto* below = stage.model.FindAt(cell, GridEntityRuleID::Damageable))
                    targets.insert(targets.end(), 3, *below);  // it counts for three
    return targets;
}

// Coloured blockers mind only matches of their own colours.
static bool MindsColorOf(const GridEntity& token, const GridEntity& blocker, const GridEntityModel& model) {
    // A blocker with several colours is decided here first; one with neither property minds a
    // match of any colour.
    if (model.HasProperty(Property::BlockerMultiMatchCategory, blocker))
        return IsColorInMultiMatchCategory(model, token.ID, blocker.ID);
    return !model.HasProperty(Property::BlockerMatchCategory, blocker) || IsSameColor(model, token.ID, blocker.ID);
}

// Returns false while the board resolves or when there is nothing to tap, and otherwise what the
// controller says to the tap.
bool CarefulPlayer::PerformMove() {
    if (controller.IsResolving()) return false;
    const GridResolver& board = *controller.level.resolver;
    targets = FindTargets(board);
    std::optional<GridIndex> best;
    float bestValue = 0;
    auto consider = [&](GridIndex cell, float value) {
        // Adds a tenth at most, about what one more cube in a group is worth, so that equal taps
        // are chosen between at random.
        value += (float)random.Next(100) / 1000;
        // The test for an empty best lets a first candidate in even if its value is below zero,
        // which happens with specials.
        if (!best || value > bestValue) best = cell, bestValue = value;
    };
    for (const EntityGroup& group : GetValidPlayerMatchActions(board)) consider(group[0].Origin(), ValueOf(group));
    for (const GridEntity& special : StageOf(controller).model.EntitiesWithRule(GridEntityRuleID::Combinable))
        consider(special.Origin(), ValueOfSpecial(special));
    return best && controller.OnTapped(*best);
}

// Cubes that are wanted come again by themselves, what is in the way does not.
float CarefulPlayer::ValueOfHits(auto isHit) const {
    float value = 0;
    auto& model = StageOf(controller).model;
    for (const GridEntity& target : targets)
        if (isHit(target)) value += model.HasRule(target, GridEntityRuleID::Matchable) ? 1 : 2.5f;
    return value;
}

float CarefulPlayer::ValueOf(const EntityGroup& group) const {
    auto& model = StageOf(controller).model;
    // A cube is hit only as part of the group, anything else from a neighbouring cell. A target
    // counts once, however many tokens touch it.
    float value = ValueOfHits([&](const GridEntity& target) {
        return std::ranges::any_of(group, [&](const GridEntity& token) {
            return token == target
                   || (!model.HasRule(target, GridEntityRuleID::Matchable) && IsAdjacent(target, token)
                       && MindsColorOf(token, target, model));
        });
    });
    auto* special = controller.level.content->specialTokenSpawnData.TryGetSpecialEntityID((int)group.size());
    // A group of 5 without any target that makes a special of matchSize 5 is worth 4 + 0.5 = 4.5,
    // more than one blocker hit at 2.5.
    return value + (special ? (float)special->matchSize : 0) * 0.8f + (float)group.size() * 0.1f;
}

float CarefulPlayer::ValueOfSpecial(const GridEntity& special) const {
    auto& model = StageOf(controller).model;
    GridIndex center = special.Origin();
    auto combination = FindCombinationAt(*controller.level.resolver, center);
    // Two or more specials together are taken to clear three rows and three columns around the
    // cell, or the whole board if the tapped one has a colour.
    bool isWide = combination && combination->size() > 1;
    std::string kind = special.GridEntityTemplateID.ToText();
    auto color = model.TryGetProperty(Property::SpecialMatchCategory, special);
    float value = ValueOfHits([&](const GridEntity& target) {
        if (color) return isWide || model.TryGetProperty(Property::MatchCategory, target) == color;
        return std::ranges::any_of(target.GridIndices, [&](GridIndex cell) {
            int x = std::abs(cell.x - center.x), y = std::abs(cell.y - center.y);
            if (isWide) return x <= 1 || y <= 1;
            if (kind == "SpecialLineHorizontalBomb") return y == 0;
            return kind == "SpecialLineVerticalBomb" ? x == 0 : x <= 1 && y <= 1;
        });
    });
    // It may do more later, but the more specials are waiting, the less is gained by keeping it.
    for (const GridEntity& other : model.EntitiesWithRule(GridEntityRuleID::Combinable)) value += other != special;
    // Using a special costs 2. One that hits a single cube is worth -1 when alone, but 1 when two
    // others are waiting.
    return value - 2;
}
