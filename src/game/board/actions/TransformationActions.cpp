// Turning entities into others, and switching what they do.
#include "game/board/rules/GridAction.h"
#include "game/board/rules/Selectors.h"

namespace {
// Decides where GetNextTransformData takes its result from: the single targetEntityData, or a draw
// from transformBehavior.data.options.
ENUM(TransformBehaviorType, Fixed, SelectRandom);

// Replaces each entity that the selector finds and the filter keeps. Invoke changes no entity
// itself: it hands the current stage one EntityTransformedData for each, with the acting entity's
// origin and ID as the source.
struct GridActionTransformEntities : IGridAction {
    Name selector;
    FilterData filterData;
    GridEntityData targetEntityData;  // of Fixed
    struct {
        TransformBehaviorType type = TransformBehaviorType::Fixed;
        struct {
            std::vector<GridEntityData> options;  // of SelectRandom: one is drawn for each entity
            void Describe(Fields& fields) { fields("options", options); }
        } data;
        void Describe(Fields& fields) {
            fields("type", type);
            fields("data", data);
        }
    } transformBehavior;
    bool shouldInvokeSpecialCreatedSignal = false;
    void Describe(Fields& fields) override {
        fields("selector", selector);
        fields("filterData", filterData);
        fields("targetEntityData", targetEntityData);
        fields("transformBehavior", transformBehavior);
        fields("shouldInvokeSpecialCreatedSignal", shouldInvokeSpecialCreatedSignal);
    }
    // SelectRandom with no options would leave GetNextTransformData nothing to index, so it is
    // refused with a DataError. Fixed does not look at the options and passes without them.
    void Check() override {
        if (transformBehavior.type == TransformBehaviorType::SelectRandom && transformBehavior.data.options.empty())
            throw DataError("transformBehavior: SelectRandom needs options to draw from");
    }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // A selector that yields nothing becomes an empty list, and the action then does nothing.
        // The list belongs to this call, so the filter below can prune it freely.
        auto selected = TryGetGridEntityListFromSelector(resolver, selector, self).value_or(std::vector<GridEntity>());
        std::erase_if(selected, [&](const GridEntity& entity) { return !filterData.Keeps(entity, stage.model); });
        for (const GridEntity& entity : selected) {
            // Drawn within the loop, so two entities may turn into different things. Fixed takes
            // nothing from stage.random; SelectRandom takes one draw for each kept entity, so the
            // filter also shifts the draws that come later.
            const GridEntityData& into = GetNextTransformData(stage.random);
            stage.AddResolutionAction(EntityTransformedData{.entity = entity,
                                                            .sourceGridIndex = self.Origin(),
                                                            .transformData = into,
                                                            .sourceEntityID = self.ID,
                                                            .transformType = TransformType::ReplaceEntity});
            // Uses the same draw as the action above, so the signal names the template that this
            // entity really gets. Three kept entities give three signals.
            if (shouldInvokeSpecialCreatedSignal) resolver.level.OnSpecialCreated(into.TemplateID);
        }
    }

    const GridEntityData& GetNextTransformData(RandomNumberProvider& random) const {
        auto& options = transformBehavior.data.options;
        // The result refers to this action's own data and is no copy. The draw serves directly as
        // an index, so it has to stay below options.size().
        return transformBehavior.type == TransformBehaviorType::Fixed ? targetEntityData
                                                                      : options[random.Next((int)options.size())];
    }
};

// A blocker that can be hit only every other time.
struct GridActionToggleDamageableRule : IGridAction {
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // Both properties get the opposite of DisableDamageableRule alone, so they move together
        // even if they differed before: false and true both become true. The second one is what
        // keeps boosts from targeting the entity.
        bool isDisabled = !stage.model.GetProperty(Property::DisableDamageableRule, self);
        UpdateOwnProperties(
            self, {{Property::DisableDamageableRule, isDisabled}, {Property::DisableInGameBoostTargetRule, isDisabled}},
            stage);
    }
};

// Blockers of the entity's kind grow no further in this move.
struct GridActionSnoozeAutoSpread : IGridAction {
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        auto& ignored = resolver.AutoSpreadState.IgnoreTemplateIDsList;
        // Several entities of one kind can run this in the same move; the check keeps a single
        // entry for their template.
        if (!Contains(ignored, self.GridEntityTemplateID)) ignored.push_back(self.GridEntityTemplateID);
    }
};

struct GridActionShrink : IGridAction {  // libraries may name it: ReceiveDamage does what it says
    void Invoke(const GridEntity&, GridResolver&) const override {}
};
}

// Ties each action to the type under which ReadRule has it created from the library's data. An
// action that is not added here cannot be named there.
void AddTransformationActions(GridActionTypes& types) {
    types.Add<GridActionTransformEntities>(GridEntityActionType::TransformEntities);
    types.Add<GridActionToggleDamageableRule>(GridEntityActionType::ToggleDisableDamageableRule);
    types.Add<GridActionSnoozeAutoSpread>(GridEntityActionType::SnoozeAutoSpread);
    types.Add<GridActionShrink>(GridEntityActionType::Shrink);
}
