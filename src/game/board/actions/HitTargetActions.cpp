// An entity that leaves the board and strikes the best target.
#include "game/board/content/BoardContent.h"
#include "game/board/model/BoardQueries.h"
#include "game/board/model/MatchCategories.h"
#include "game/board/rules/RuleInvocation.h"

namespace {
// Chooses a cell to strike for an entity that leaves the board, strikes it and records the
// leaving. The choice is driven by data: tiers in order of preference, each with rules by template
// id. Check must run before Invoke where a rule names a property, as it turns that name into the
// number the tests use. FindTargets then walks the board with one TargetTest, which combines the
// model, the records of the current stage and the goals still open, and keeps the cells of the
// best tier reached.
struct TargetRule {
    Name requiredEntityIdInSameLocation;
    // Compared with the entity's own properties, or with those of the goal's entry when
    // replacementObjectiveEntityId is set.
    std::vector<GridEntityPropertyData> requiredProperties;
    Name replacementObjectiveEntityId;                     // valid as long as a goal still counts this instead
    std::string replacementObjectiveEntityIdFromProperty;  // a text property that names what goals count it as
    // Below zero means that no property is named. Check fills it in; it is not read from the data.
    int idProperty = -1;                                   // the number of that property
    // isValidByDefault is the answer when the tier does not ask for a goal or when no open goal
    // counts the entity.
    bool checkBlockerMultiMatchCategory = false, isValidByDefault = false, checkHealthAboveZero = false;

    void Describe(Fields& fields) {
        fields("requiredEntityIdInSameLocation", requiredEntityIdInSameLocation);
        fields("requiredProperties", requiredProperties);
        fields("replacementObjectiveEntityId", replacementObjectiveEntityId);
        fields("replacementObjectiveEntityIdFromProperty", replacementObjectiveEntityIdFromProperty);
        fields("checkBlockerMultiMatchCategory", checkBlockerMultiMatchCategory);
        fields("isValidByDefault", isValidByDefault);
        fields("checkHealthAboveZero", checkHealthAboveZero);
    }
};

struct TargetRulesTier {
    // validIfNotSpecifiedInRules speaks for templates without an entry in rules; it does not
    // rescue one whose rules all refuse.
    bool mustBeRemainingObjective = false, validIfNotSpecifiedInRules = false;
    // An empty mustBeBelowEntityIDs asks for nothing. An excluded entity bars its cell from this
    // tier, but later tiers may still take it.
    std::vector<Name> mustBeBelowEntityIDs, excludedEntityIDs;
    std::unordered_map<Name, std::vector<TargetRule>> rules;  // by template id; one of them has to accept

    void Describe(Fields& fields) {
        fields("mustBeRemainingObjective", mustBeRemainingObjective);
        fields("validIfNotSpecifiedInRules", validIfNotSpecifiedInRules);
        fields("mustBeBelowEntityIDs", mustBeBelowEntityIDs);
        fields("excludedEntityIDs", excludedEntityIDs);
        fields("rules", rules);
    }
};

bool AnyOf(const GridEntityModel& model, GridIndex cell, const std::vector<Name>& templateIDs) {
    for (const GridEntity& entity : model.At(cell))
        if (Contains(templateIDs, entity.GridEntityTemplateID)) return true;
    return false;
}

// What the goals will still count once this stage has closed.
class RemainingObjectives {
public:
    // Keeps pointers to the entries of the goals, so the stage and its objectives have to outlive
    // this object.
    explicit RemainingObjectives(const GridResolutionStage& stage) : stage(stage) {
        for (const GameObjective& objective : stage.objectives.Objectives)
            if (IsRemaining(objective)) lists.push_back(&objective.Entries());
    }
    bool Any(auto test) const {
        return std::ranges::any_of(lists, [&](auto* entries) { return std::ranges::any_of(*entries, test); });
    }

private:
    bool IsRemaining(const GameObjective& objective) const {
        int missing = objective.QuantityMissing();
        switch (objective.Type) {
        case ObjectiveType::TimeAttackScore: return true;
        case ObjectiveType::RemoveEntities:
        // With 3 missing and 3 removals on record the goal is as good as met and no longer counts.
        // The test against 0 is needed because Removed can be negative: with 0 missing and a
        // result of -1, the second test alone would reopen the goal.
        case ObjectiveType::RemoveAllEntities: return missing > 0 && missing > Removed(objective);
        case ObjectiveType::CollectSpawnedTokens:
            // A spawn lowers the number by one at most, even if several entries match it.
            for (auto& spawn : stage.All<SpawnObjectiveTokenActionData>())
                missing -= std::ranges::any_of(objective.Entries(), [&](auto& entry) {
                    return HaveIdenticalProperties(entry, spawn.spawnedEntityData);
                });
            return missing > 0;
        default: return false;
        }
    }

    int Removed(const GameObjective& objective) const {
        bool isCountdown = objective.Type == ObjectiveType::RemoveAllEntities;  // counts every change, and what comes
        auto counts = [&](const GridEntity& entity) {
            return std::ranges::any_of(objective.Entries(),
                                       [&](auto& entry) { return MatchesEntity(entry, entity, stage.model); });
        };
        // For RemoveAllEntities, two matching removals and one matching spawn give 1. Spawns do
        // not lower the number for RemoveEntities.
        int removed = 0;
        for (auto& record : stage.All<EntityRemovedData>()) removed += counts(record.entity);
        for (auto& record : stage.All<EntityTransformedData>())
            if (isCountdown || record.transformType != TransformType::UpdateProperty) removed += counts(record.entity);
        for (auto& spawn : stage.All<EntitySpawnData>())
            removed -= isCountdown && std::ranges::any_of(objective.Entries(), [&](auto& entry) {
                           return HaveIdenticalProperties(spawn.entityData, entry);
                       });
        return removed;
    }

    const GridResolutionStage& stage;
    std::vector<const std::vector<GridEntityData>*> lists;
};

// Whether an entity is a target, as the rules of a tier have it.
struct TargetTest {
    // The members below are initialised from this one in the order they are declared, so that
    // order must stay.
    const GridResolver& resolver;
    const GridResolutionStage& stage = resolver.CurrentResolutionStage();
    const GridEntityModel& model = stage.model;
    RemainingObjectives remaining{stage};

    bool IsOutOfPlay(const GridEntity& entity) const {
        // The model can still show an entity that a record of this stage replaces or removes, so
        // the records are asked as well.
        for (auto& transformed : stage.All<EntityTransformedData>())
            if (transformed.entity == entity && transformed.transformType == TransformType::ReplaceEntity) return true;
        return stage.WillEntityBeRemoved(entity) || model.GetProperty(Property::Activated, entity);
    }

    bool Passes(const TargetRulesTier& tier, const GridEntity& entity, GridIndex cell) const {
        if (model.GetProperty(Property::DisableInGameBoostTargetRule, entity)) return false;
        if (!tier.mustBeBelowEntityIDs.empty() && !IsBelow(tier.mustBeBelowEntityIDs, entity, cell)) return false;
        // Once a template has an entry, its rules alone decide. An entry with an empty list
        // therefore refuses the template.
        if (auto rules = tier.rules.find(entity.GridEntityTemplateID); rules != tier.rules.end())
            return std::ranges::any_of(rules->second,
                                       [&](const TargetRule& rule) { return Accepts(rule, tier, entity, cell); });
        if (!tier.validIfNotSpecifiedInRules) return false;
        return !tier.mustBeRemainingObjective
               || remaining.Any([&](auto& entry) { return MatchesEntity(entry, entity, model); });
    }

    bool IsBelow(const std::vector<Name>& templateIDs, const GridEntity& entity, GridIndex cell) const {
        // Looks through the whole column above, not just the next cell: from y 2 on a board of
        // height 9 it covers 3 to 8. The entity itself is left out, since a tall one also fills
        // cells above.
        for (++cell.y; cell.y < resolver.Layout.Height; ++cell.y)
            for (const GridEntity& above : model.At(cell))
                if (above != entity && Contains(templateIDs, above.GridEntityTemplateID)) return true;
        return false;
    }

    bool Accepts(const TargetRule& rule, const TargetRulesTier& tier, const GridEntity& entity, GridIndex cell) const {
        if (!rule.requiredEntityIdInSameLocation.empty() && !model.FindAt(cell, rule.requiredEntityIdInSameLocation))
            return false;
        if (rule.checkHealthAboveZero && Health(entity) < 1) return false;
        // With a replacement set, the open goals alone decide; neither mustBeRemainingObjective
        // nor isValidByDefault is looked at.
        if (!rule.replacementObjectiveEntityId.empty())
            return remaining.Any([&](auto& entry) { return IsReplacement(entry, rule, entity); });
        if (!tier.mustBeRemainingObjective) return rule.isValidByDefault;
        Name id = ObjectiveID(rule, entity);
        // The required properties matter only if an open goal counts the entity; without such a
        // goal the default decides, so a rule can accept an entity no goal asks for.
        if (!remaining.Any([&](auto& entry) { return entry.TemplateID == id; })) return rule.isValidByDefault;
        return std::ranges::all_of(rule.requiredProperties, [&](auto& required) { return Has(entity, required); });
    }

    bool IsReplacement(const GridEntityData& entry, const TargetRule& rule, const GridEntity& entity) const {
        if (entry.TemplateID != rule.replacementObjectiveEntityId) return false;
        auto colors = model.TryGetProperty(Property::BlockerMultiMatchCategory, entity);
        // An entry that asks for red does not fit a blocker with just blue and green left. An
        // entity without a colour list skips this check.
        if (rule.checkBlockerMultiMatchCategory && colors)
            for (const GridEntityPropertyData& property : entry.Properties)
                if (property.Is(Property::BlockerMultiMatchCategory)
                    && !MultiMatchCategory(*colors).ContainsMatchCategory(property.value.As<Name>()))
                    return false;
        return std::ranges::all_of(rule.requiredProperties,
                                   [&](auto& required) { return Contains(entry.Properties, required); });
    }

    // The template as which goals count the entity.
    Name ObjectiveID(const TargetRule& rule, const GridEntity& entity) const {
        Name id = entity.GridEntityTemplateID;
        // An entity that lacks the named property is counted under its own template id.
        if (rule.idProperty >= 0) id = model.TryGetProperty(PropertyKey<Name>{rule.idProperty}, entity).value_or(id);
        if (id == "ChainSpawner") return "Chain";
        // Variants count as one: "TokenCagedRed" would become "TokenCaged".
        return id.ToText().contains("TokenCaged") ? "TokenCaged" : id;
    }

    bool Has(const GridEntity& entity, const GridEntityPropertyData& required) const {
        auto all = model.Properties(entity).All();
        auto found = std::ranges::find(all, required.type, &GridEntityPropertyData::type);
        // A property the entity lacks fails the requirement. Values are compared as text, without
        // regard to case.
        return found != all.end() && EqualsIgnoringCase(found->ValueText(), required.ValueText());
    }

    int Health(const GridEntity& entity) const {
        int health = model.GetProperty(Property::Health, entity);
        // Follows the same rule as the damage actions: the latest transform replaces the model's
        // health, and one without health means 0.
        for (auto& transformed : stage.All<EntityTransformedData>())
            if (transformed.entity == entity) health = transformed.transformData.TryGet(Property::Health).value_or(0);
        return health;
    }
};

struct GridActionRemoveSelfAndHitTarget : IGridAction {
    std::vector<Name> excludedEntityIDs;  // make a cell no target
    std::vector<Name> ignoredEntityIDs;   // are none themselves
    // The position in the list is the rank, with index 0 the most wanted.
    std::vector<TargetRulesTier> prioritisedTargetRules;
    void Describe(Fields& fields) override {
        fields("excludedEntityIDs", excludedEntityIDs);
        fields("ignoredEntityIDs", ignoredEntityIDs);
        fields("prioritisedTargetRules", prioritisedTargetRules);
    }
    void Check() override {
        for (TargetRulesTier& tier : prioritisedTargetRules)
            for (auto& [templateID, rules] : tier.rules)
                for (TargetRule& rule : rules)
                    if (auto& name = rule.replacementObjectiveEntityIdFromProperty; !name.empty()) {
                        // A trial property is built from the name to learn its number and whether
                        // it holds text, which ObjectiveID needs because it reads the value as a
                        // Name. A wrong name type thus fails here and not during play.
                        auto property = GridEntityPropertyData::FromJson({{"name", name}, {"value", ""}});
                        if (!property.IsText()) throw DataError("there is no text property \"" + name + "\"");
                        rule.idProperty = property.type;
                    }
    }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        if (auto targets = FindTargets(self, resolver); !targets.empty()) {
            // Only the first cell is struck, so the shuffle just has to settle that one; a lone
            // target uses up no random number.
            if (targets.size() > 1) resolver.unrepeatedRandom.ShuffleList(targets, 1);
            // The strike comes before the entity's own removal is filed, and without any target
            // the entity still leaves.
            ApplyDamageAtGridIndices(
                resolver, {.sourceEntityID = self.ID,
                           .damagedIndices = {targets[0]},
                           .sourceGridIndex = self.Origin(),
                           .alternateSourceGridIndex = self.Origin(),
                           .skipCreatingGravitySyncGroup = {self.GridIndices.begin(), self.GridIndices.end()}});
        }
        if (stage.WillEntityBeRemoved(self)) return;  // by what the hit set off
        stage.AddResolutionAction(EntityRemovedData{.entity = self,
                                                    .sourceEntityID = self.ID,
                                                    .SourceIndex = self.Origin(),
                                                    .RemovalCause = EntityRemovalCause::RemovedSelfAndHitTarget},
                                  resolver.GetScore(self.GridEntityTemplateID, ScoreType::TokenRemoved));
    }

    // All cells that reach the best tier that any cell reaches.
    std::vector<GridIndex> FindTargets(const GridEntity& self, const GridResolver& resolver) const {
        std::vector<GridIndex> targets;
        TargetTest test{resolver};
        // The number of tiers stands for "none reached yet", one past the last valid index.
        std::size_t best = prioritisedTargetRules.size();
        for (GridIndex cell : resolver.Layout.GridIndices()) {
            if (Contains(self.GridIndices, cell) || AnyOf(test.model, cell, excludedEntityIDs)) continue;
            // Passing the best rank so far spares the search of worse tiers for this cell.
            std::size_t tier = FindTier(cell, test, best);
            if (tier == prioritisedTargetRules.size()) continue;
            // Ranks 2, 1, 1 and 0 for four cells in turn leave just the fourth; without the last
            // one, the second and third would remain as equals.
            if (tier < best) targets.clear();
            best = tier;
            targets.push_back(cell);
        }
        return targets;
    }

    std::size_t FindTier(GridIndex cell, const TargetTest& test, std::size_t last) const {
        // The limit is inclusive, so that a cell can tie with the best one. The check against the
        // size is still needed, since the first limit is the size itself.
        for (std::size_t i = 0; i < prioritisedTargetRules.size() && i <= last; ++i) {
            if (AnyOf(test.model, cell, prioritisedTargetRules[i].excludedEntityIDs)) continue;
            // One fitting entity is enough to make the cell a target.
            for (const GridEntity& entity : test.model.At(cell))
                if (!Contains(ignoredEntityIDs, entity.GridEntityTemplateID) && !test.IsOutOfPlay(entity)
                    && test.Passes(prioritisedTargetRules[i], entity, cell))
                    return i;
        }
        return prioritisedTargetRules.size();
    }
};
}

void AddHitTargetActions(GridActionTypes& types) {
    types.Add<GridActionRemoveSelfAndHitTarget>(GridEntityActionType::RemoveSelfAndHitTarget);
}
