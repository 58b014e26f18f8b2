/*
 * Measures in points how far a level has come. The settings give points by template and health;
 * GetObjectivePoints joins what a goal has collected with the damage done to matching entities on
 * the board and an estimate of those still to come, and GetCompletionRateForLevel sums this over
 * the goals. GetObjectiveGoalAndProgress leaves points aside and reports plain counts.
 */
#include "ObjectivePoints.h"

#include "game/board/content/BoardContent.h"
#include "game/board/resolution/GridResolutionStage.h"

static float PointsWith(int health, const std::vector<float>& points) {
    int count = int(points.size());
    // Health is a one-based index, capped at the end of the table. With points {2, 5, 9}, health 2
    // gives 5 and health 7 gives 9; health below 1 stands for full health and gives 9 too. The
    // table must not be empty, or the index would be -1.
    return points[(health < 1 ? count : std::min(health, count)) - 1];
}

const std::vector<float>* FrustrationFactorSettings::TryGet(Name key) const {
    auto found = TokenObjectivePoints.find(key.ToText());
    // An empty table counts as absent, which keeps PointsWith from reading before its start.
    bool has = found != TokenObjectivePoints.end() && !found->second.ObjectivePointsPerHp.empty();
    return has ? &found->second.ObjectivePointsPerHp : nullptr;
}

float FrustrationFactorSettings::GetEntityObjectivePoints(Name templateID, int health) const {
    auto* points = TryGet(templateID);
    return points ? PointsWith(health, *points) : 0;
}

float FrustrationFactorSettings::GetEntityObjectivePoints(const GridEntityData& description) const {
    static const Name spawned = "ObjectiveTokenSpawned";  // worth what its kind is
    if (description.TemplateID != spawned) return GetEntityObjectivePoints(description.TemplateID);
    return GetEntityObjectivePoints(description.TryGet(Property::SpawnType).value_or(Name()), 1);
}

EntityObjectivePoints FrustrationFactorSettings::GetEntityObjectivePoints(const GridEntity& entity,
                                                                          const GridEntityModel& model) const {
    static const Name split = "SplitHPBlocker", alternate = "AlternateDamageableMovingBlocker",
                      covering = "CoveringTile";
    auto* points = TryGet(entity.GridEntityTemplateID);
    // Worth nothing here, because PointsUnderCoveringTiles values these tiles by what they hold.
    if (entity.GridEntityTemplateID == covering) return {};
    if (entity.GridEntityTemplateID == split) {
        Name side = model.GetProperty(Property::SplitOrientation, entity);
        if (side != "A" && side != "B") return {};
        // Both sides start from the side-down points. With 3 for up and 5 for down, side A stands
        // at 3 of 5 and has earned 2, while side B has earned nothing.
        return {side == "A" ? SteakSideUpObjectivePoints : SteakSideDownObjectivePoints, SteakSideDownObjectivePoints};
    }
    if (entity.GridEntityTemplateID == alternate) {
        auto isClosed = model.TryGetProperty(Property::DisableDamageableRule, entity);
        if (!isClosed || !points || points->size() < 2) return {};
        // The flag picks the index. With points {4, 6}, a closed blocker is at 6 and has earned
        // nothing, an open one is at 4 and has earned 2.
        return {(*points)[*isClosed], (*points)[1]};
    }
    // An entity without a table adds 1 to the total, but damage to it earns nothing before it is
    // removed.
    if (!points) return {1, 1};
    int health = model.GetProperty(Property::Health, entity);
    // Without an InitialHealth the present health serves as the start, so no damage shows.
    return {PointsWith(health, *points),
            PointsWith(model.TryGetProperty(Property::InitialHealth, entity).value_or(health), *points)};
}

// ---- Goals ----

ObjectivePointsRate GetObjectivePoints(const GameObjective& objective, const GridResolutionStage& stage,
                                       const BoardContent& content) {
    float collected = objective.CurrentObjectivePoints;
    switch (objective.Type) {
    case ObjectiveType::RemoveEntities:
    case ObjectiveType::RemoveAllEntities:
    case ObjectiveType::CollectSpawnedTokens: break;
    case ObjectiveType::TriggerSpecial: return {collected, collected + float(std::max(objective.QuantityMissing(), 0))};
    case ObjectiveType::TimeAttackScore: return {};
    // Progress past the quota is cut off, and a quota of 0 still gives a total of 1, so dividing
    // by the total is possible.
    default: return {float(std::min(objective.Progress, objective.Quota)), float(std::max(objective.Quota, 1))};
    }
    auto& settings = content.frustrationFactor;
    std::vector<float> earned, whole;  // of what still stands on the board
    for (const GridEntity& entity : stage.model.Entities())
        for (const GridEntityData& entry : objective.Entries())
            if (MatchesEntity(entry, entity, stage.model)) {
                auto points = settings.GetEntityObjectivePoints(entity, stage.model);
                earned.push_back(points.start - points.now);
                whole.push_back(points.start);
            }
    std::size_t missing = std::max(objective.QuantityMissing(), 0);
    // More may stand on the board than the goal still needs; then the most damaged count. With
    // earned points {0, 3, 1} and two missing, 3 and 1 remain.
    if (earned.size() > missing) {
        std::ranges::sort(earned, std::greater());
        earned.resize(missing);
        whole.resize(missing);
    }
    float total = collected;
    for (float points : whole) total += points;
    if (whole.size() < missing) {  // the rest is yet to come
        float sum = 0;
        for (const GridEntityData& entry : objective.Entries()) sum += settings.GetEntityObjectivePoints(entry);
        // Each item to come is taken at the average of the entries: entries worth 2 and 4 with
        // three items to come add 3 * 3 = 9. The lower bound of 1 avoids a division by zero when
        // there are no entries.
        total += sum / float(std::max<std::size_t>(objective.Entries().size(), 1)) * float(missing - whole.size());
    }
    for (float points : earned) collected += points;
    return {std::ceil(collected), std::ceil(total)};
}

static float PointsUnderCoveringTiles(const GridResolutionStage& stage, const BoardContent& content) {
    static const Name covering = "CoveringTile";
    auto isGoal = [&](Name templateID) {
        for (const GameObjective& objective : stage.objectives.Objectives)
            if (objective.Type == ObjectiveType::RemoveEntities || objective.Type == ObjectiveType::RemoveAllEntities)
                for (const GridEntityData& entry : objective.Entries())
                    if (entry.TemplateID == templateID) return true;
        return false;
    };
    float points = 0;
    for (const GridEntity& entity : stage.model.Entities()) {
        // A tile's health multiplies the full value of its sub-objective: health 3 at 2 points
        // each gives 6. What a removal goal names itself is left out, since it is valued with that
        // goal.
        auto subObjective = stage.model.TryGetProperty(Property::TokenSubObjective, entity);
        auto count = stage.model.TryGetProperty(Property::Health, entity);
        if (entity.GridEntityTemplateID == covering && subObjective && count && !isGoal(*subObjective))
            points += content.frustrationFactor.GetEntityObjectivePoints(*subObjective) * float(*count);
    }
    return points;
}

ObjectivePointsRate GetCompletionRateForLevel(const GridResolutionStage& stage, const BoardContent& content) {
    ObjectivePointsRate level;
    float covered = PointsUnderCoveringTiles(stage, content);  // once for each goal
    for (const GameObjective& objective : stage.objectives.Objectives) {
        auto points = GetObjectivePoints(objective, stage, content);
        level.current += points.current;
        // Covered points raise the total but not the current value, so tiles that still stand hold
        // the rate down.
        level.total += covered + points.total;
    }
    return level;
}

ObjectiveGoalAndProgress GetObjectiveGoalAndProgress(const GridResolutionStage& stage, const BoardContent& content) {
    ObjectiveGoalAndProgress result;
    for (const GameObjective& objective : stage.objectives.Objectives) {
        if (objective.Type == ObjectiveType::TimeAttackScore) continue;  // has no key, and no goal
        auto key = content.objectiveTypes.GetViewID(objective);
        if (!key) continue;
        bool isCountdown = objective.Type == ObjectiveType::RemoveAllEntities;
        // A countdown runs towards 0 and the others climb to their quota, so progress meets goal
        // in both cases. When two goals share a key, the later one overwrites the earlier.
        result.goal[*key] = isCountdown ? 0 : objective.Quota;
        result.progress[*key] = isCountdown ? objective.RemainingItems : objective.Progress;
    }
    return result;
}
