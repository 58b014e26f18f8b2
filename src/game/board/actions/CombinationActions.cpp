// Merging, recolouring and removing entities.
#include "game/board/content/BoardContent.h"
#include "game/board/model/MatchCategories.h"
#include "game/board/rules/Selectors.h"

namespace {
// Touching specials become one that does what they do together.
struct GridActionCombineWithAdjacent : IGridAction {
    // Gathers the touching Combinable entities, looks up what the group makes, then files one
    // combine record, a removal for each member, the entity itself included, and one spawn. A lone
    // entity or a group without a known combination leaves the stage as it was.
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        std::vector<GridEntity> group = {self};
        Grow(self, group, resolver);
        auto* combination =
            group.size() < 2 ? nullptr : resolver.content->specialTokenCombinationData.TryGetCombination(group);
        if (!combination) return;

        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // However far the group spreads, the result takes the cells of the entity that acts.
        GridEntityData combined = combination->combinedEntity.CloneWithCoordinates(self.GridIndices);
        stage.AddResolutionAction(
            EntityCombineData{group, combination->Choose(group), combined.TemplateID, combination->audioEventName});
        Name color;
        for (const GridEntity& member : group) {
            // The last member with a colour decides, as value_or keeps the earlier one where a
            // member has none. Members with none, red and none give red; if no member has a
            // colour, the result gets no such property.
            color = stage.model.TryGetProperty(Property::SpecialMatchCategory, member).value_or(color);
            stage.AddResolutionAction(EntityRemovedData{.entity = member,
                                                        .sourceEntityID = self.ID,
                                                        .SourceIndex = member.Origin(),
                                                        .RemovalCause = EntityRemovalCause::CombinedWithAdjacent},
                                      resolver.GetScore(member.GridEntityTemplateID, ScoreType::TokenCombined));
        }
        if (!color.empty()) combined.Properties.push_back({Property::SpecialMatchCategory, color});
        // Copied out first, because combined is moved into the spawn record while its name is
        // still needed for the score and for the level.
        Name templateID = combined.TemplateID;
        stage.AddResolutionAction(EntitySpawnData{.entityData = std::move(combined),
                                                  .SpawnContext = EntitySpawnContext::CombinedWithAdjacent},
                                  resolver.GetScore(templateID, ScoreType::TokenCreated));
        resolver.level.OnSpecialCreated(templateID);
    }

    // Searches depth first through the cells beside the entity. A neighbour joins the group before
    // the search goes on from it, and members are passed over; otherwise two that touch would call
    // each other without end. For the same reason the first entity must be in the group at the
    // start. The recursion gets the model's entity and not the copy in the group, whose storage
    // can move as it grows.
    static void Grow(const GridEntity& from, std::vector<GridEntity>& group, const GridResolver& resolver) {
        auto& model = resolver.CurrentResolutionStage().model;
        for (GridIndex cell : from.GridIndices)
            for (Direction direction : GridLayout::AdjacencyDirections) {
                auto next = resolver.Layout.TryGetAdjacentGridIndexInDirection(cell, direction);
                auto* neighbour = next ? model.FindAt(*next, GridEntityRuleID::Combinable) : nullptr;
                if (!neighbour || Contains(group, *neighbour)) continue;
                group.push_back(*neighbour);
                Grow(*neighbour, group, resolver);
            }
    }
};

// A token that goes through a list of colours.
struct GridActionChangeMatchCategory : IGridAction {
    // Takes the first candidate that differs from the current colour. With red and blue in the
    // list, a red token turns blue and a blue one red. If no candidate differs, or the list is
    // empty, the token stays as it is.
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        auto colors = MultiMatchCategory(stage.model.GetProperty(Property::MultiMatchCategory, self)).Categories();
        // Two candidates are enough: if they differ from each other, at most one can be the
        // current colour. Lists of one or two are left in their order, so no random number is
        // asked for here.
        if (colors.size() > 2) stage.random.ShuffleList(colors, 2);
        if (colors.size() > 2) colors.resize(2);
        Name current = stage.model.GetProperty(Property::MatchCategory, self);
        auto next = std::ranges::find_if(colors, [&](Name color) { return color != current; });
        if (next != colors.end()) UpdateOwnProperties(self, {{Property::MatchCategory, *next}}, stage);
    }
};

struct GridActionCollectProgressionObjective : IGridAction {
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // An entity is collected once in a stage; a repeated call finds the earlier record and
        // files nothing.
        for (auto& collected : stage.All<ProgressionObjectiveData>())
            if (collected.entity == self) return;
        stage.AddResolutionAction(ProgressionObjectiveData{self});
    }
};

struct GridActionRemoveEntities : IGridAction {
    Name selector = "Self";
    std::vector<Name> requiredContainedTemplateIDs;       // one of which must stand in the entity's origin cell
    bool checkStagesForCombinationOfTemplateIDs = false;  // or have stood there a stage ago
    void Describe(Fields& fields) override {
        fields("selector", selector);
        fields("requiredContainedTemplateIDs", requiredContainedTemplateIDs);
        fields("checkStagesForCombinationOfTemplateIDs", checkStagesForCombinationOfTemplateIDs);
    }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        // An empty selector turns the action off before the required templates are looked at.
        if (selector.empty() || !HasWhatIsRequired(self, resolver)) return;
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // Worked out from the entity that acts, not from those removed: if the selector picks
        // three others, each is filed with this same score.
        auto score = resolver.GetScore(self.GridEntityTemplateID, ScoreType::TokenRemoved);
        auto selected = TryGetGridEntityListFromSelector(resolver, selector, self);
        if (!selected) return;
        // Those already due to go are passed over, so that overlapping selections do not remove or
        // score an entity twice.
        for (const GridEntity& entity : *selected)
            if (!stage.WillEntityBeRemoved(entity))
                stage.AddResolutionAction(
                    EntityRemovedData{.entity = entity, .sourceEntityID = self.ID, .SourceIndex = entity.Origin()},
                    score);
    }

    // An empty list asks for nothing and lets the action run. Otherwise the current stage is
    // searched first, and the one before it if the flag is set; where there is no earlier stage
    // the answer is no.
    bool HasWhatIsRequired(const GridEntity& self, const GridResolver& resolver) const {
        if (requiredContainedTemplateIDs.empty()) return true;
        if (StandsThere(self, resolver.CurrentResolutionStage())) return true;
        auto* previous = checkStagesForCombinationOfTemplateIDs ? resolver.PreviousResolutionStage() : nullptr;
        return previous && StandsThere(self, *previous);
    }

    bool StandsThere(const GridEntity& self, const GridResolutionStage& stage) const {
        // The cell is where the entity stands as passed in, also when the earlier stage is
        // searched.
        for (const GridEntity& entity : stage.model.At(self.Origin()))
            if (Contains(requiredContainedTemplateIDs, entity.GridEntityTemplateID)) return true;
        return false;
    }
};

// Goes once the level no longer needs it.
struct GridActionRemoveIfObjectiveComplete : IGridAction {
    Name requiredObjective;             // a template that the goal counts
    std::string requiredObjectiveType;  // and the value of one of its properties there
    void Describe(Fields& fields) override {
        fields("requiredObjective", requiredObjective);
        fields("requiredObjectiveType", requiredObjectiveType);
    }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // One met goal that counts the template is enough. IsMet stays false for goals with
        // IsTimeAttack set, so those never make the entity go.
        auto isComplete = [&](const GameObjective& objective) { return objective.IsMet() && IsRequired(objective); };
        if (stage.WillEntityBeRemoved(self) || std::ranges::none_of(stage.objectives.Objectives, isComplete)) return;
        stage.AddResolutionAction(EntityRemovedData{.entity = self,
                                                    .sourceEntityID = self.ID,
                                                    .SourceIndex = self.Origin(),
                                                    .RemovalCause = EntityRemovalCause::ObjectiveIsMet},
                                  resolver.GetScore(self.GridEntityTemplateID, ScoreType::TokenRemoved));
    }

    // Goals of other types are refused before their entries are read. The first entry with the
    // template decides, and the text may be the value of any of its properties: an entry with the
    // values 1 and red fits red, whichever property holds it. An empty requiredObjectiveType is
    // content with the template alone.
    bool IsRequired(const GameObjective& objective) const {
        if (objective.Type != ObjectiveType::RemoveEntities && objective.Type != ObjectiveType::CollectSpawnedTokens)
            return false;
        auto entry = std::ranges::find(objective.Entries(), requiredObjective, &GridEntityData::TemplateID);
        return entry != objective.Entries().end()
               && (requiredObjectiveType.empty()
                   || Contains(entry->Properties | std::views::transform(&GridEntityPropertyData::ValueText),
                               requiredObjectiveType));
    }
};
}

void AddCombinationActions(GridActionTypes& types) {
    types.Add<GridActionCombineWithAdjacent>(GridEntityActionType::CombineWithAdjacent);
    types.Add<GridActionChangeMatchCategory>(GridEntityActionType::ChangeMatchCategory);
    types.Add<GridActionCollectProgressionObjective>(GridEntityActionType::CollectProgressionObjective);
    types.Add<GridActionRemoveEntities>(GridEntityActionType::RemoveEntities);
    types.Add<GridActionRemoveIfObjectiveComplete>(GridEntityActionType::RemoveIfObjectiveComplete);
}
