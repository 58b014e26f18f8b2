// Merging, recolouring and removing entities.
#include "game/board/BoardContent.h"
#include "game/board/Selectors.h"

namespace {
struct GridActionRemoveEntities : IGridAction {
    Name selector = "Self";
    std::vector<Name> requiredContainedTemplateIDs;  // one of which must stand in the entity's origin cell
    void Describe(Fields& fields) override {
        fields("selector", selector);
        fields("requiredContainedTemplateIDs", requiredContainedTemplateIDs);
    }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        if (selector.empty() || !HasWhatIsRequired(self, resolver)) return;
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        auto score = resolver.GetScore(self.GridEntityTemplateID, ScoreType::TokenRemoved);
        auto selected = TryGetGridEntityListFromSelector(resolver, selector, self);
        if (!selected) return;
        for (const GridEntity& entity : *selected)
            if (!stage.WillEntityBeRemoved(entity))
                stage.AddResolutionAction(
                    EntityRemovedData{.entity = entity, .sourceEntityID = self.ID, .SourceIndex = entity.Origin()},
                    score);
    }

    bool HasWhatIsRequired(const GridEntity& self, const GridResolver& resolver) const {
        if (requiredContainedTemplateIDs.empty()) return true;
        for (const GridEntity& entity : resolver.CurrentResolutionStage().model.At(self.Origin()))
            if (Contains(requiredContainedTemplateIDs, entity.GridEntityTemplateID)) return true;
        return false;
    }
};
}

void AddCombinationActions(GridActionTypes& types) {
    types.Add<GridActionRemoveEntities>(GridEntityActionType::RemoveEntities);
}
