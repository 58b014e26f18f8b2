// Actions that deal damage.  What it does to those hit is for their own rules.
#include "game/board/content/BoardContent.h"
#include "game/board/model/MatchCategories.h"
#include "game/board/rules/RuleInvocation.h"
#include "game/board/rules/Selectors.h"

namespace {
// Lays a named pattern around the entity: the blast of a special.
struct GridActionDamageArea : IGridAction {
    Name areaPatternID, origin = "Self";
    void Describe(Fields& fields) override {
        fields("areaPatternID", areaPatternID);
        fields("origin", origin);
    }
    // Compares names without running the action, so it also answers for a pattern that the content
    // does not have.
    bool DamagesWithPattern(Name pattern) const override { return pattern == areaPatternID; }

    // An unknown pattern or a selector without a result deals no damage. Each origin cell gets a
    // damage of its own, so a selector that gives two cells sets off two blasts.
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        auto* pattern = resolver.content->areaPatterns.TryGet(areaPatternID);
        auto cells = TryGetGridIndexListFromSelector(resolver, origin, self);
        if (!pattern || !cells) return;
        for (GridIndex cell : *cells) {
            GridDamageData damage = GetGridIndicesForAreaPatternAtGridIndex(*pattern, cell, resolver.Layout);
            // The pattern is laid without knowing whose it is. The ID is added here so that others
            // can look up the source, as the action for adjacent damage does below.
            damage.sourceEntityID = self.ID;
            ApplyDamageAtGridIndices(resolver, std::move(damage));
        }
    }
};

struct GridActionDamageCells : IGridAction {
    Name selector = "Self";
    GridDamageType damageType = GridDamageType::AreaEffect;
    bool fromAdjacentMatch = false;  // aimed from the last match
    bool applyMatchCategoryAsLastMatchCategoryDamageApplied = false;
    void Describe(Fields& fields) override {
        fields("selector", selector);
        fields("damageType", damageType);
        fields("fromAdjacentMatch", fromAdjacentMatch);
        fields("applyMatchCategoryAsLastMatchCategoryDamageApplied",
               applyMatchCategoryAsLastMatchCategoryDamageApplied);
    }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        auto cells = TryGetGridIndexListFromSelector(resolver, selector, self);
        if (!cells) return;
        GridIndex aim = self.Origin();
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // The last match filed in this stage gives the aim. Without one, or with fromAdjacentMatch
        // off, the aim stays at the entity's own origin and no colour is noted.
        if (auto matches = stage.All<EntityMatchData>(); fromAdjacentMatch && !matches.empty()) {
            const GridEntity& source = matches.back().sourceEntity;
            aim = source.Origin();
            // The colour is set before the damage is applied, so that whatever the damage sets off
            // finds it in place.
            if (applyMatchCategoryAsLastMatchCategoryDamageApplied)
                stage.model.SetProperty(Property::LastMatchCategoryDamageApplied, self,
                                        stage.model.GetProperty(Property::MatchCategory, source));
        }
        ApplyDamageAtGridIndices(resolver, {.sourceEntityID = self.ID,
                                            .damagedIndices = std::move(*cells),
                                            .sourceGridIndex = self.Origin(),
                                            .alternateSourceGridIndex = aim,
                                            .damageType = damageType});
    }
};

// Passes on damage that landed beside the entity without touching it.
struct GridActionDamageCellsFromAdjacentDamage : IGridAction {
    Name predicateSelector = "AdjacentToSelf", selector = "Self";
    GridDamageType damageType = GridDamageType::AreaEffect;
    std::vector<Name> requiredTemplateIDs;  // whose damage is passed on
    bool shouldMatchBlockerCategory = false, useBlockerMultiMatchCategory = false;
    void Describe(Fields& fields) override {
        fields("predicateSelector", predicateSelector);
        fields("selector", selector);
        fields("damageType", damageType);
        fields("requiredTemplateIDs", requiredTemplateIDs);
        fields("shouldMatchBlockerCategory", shouldMatchBlockerCategory);
        fields("useBlockerMultiMatchCategory", useBlockerMultiMatchCategory);
    }

    // Picks the first nearby damage whose source is still in the model and has a required
    // template, then deals new damage to the selected cells in the entity's own name. An empty
    // requiredTemplateIDs fits no source, so nothing is passed on.
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridEntityModel& model = resolver.CurrentResolutionStage().model;
        // One hit on the entity's own cells in this stage ends it, whoever dealt it. A blast over
        // both the entity and its neighbour therefore does not count a second time as adjacent.
        for (auto& damage : resolver.CurrentResolutionStage().All<GridDamageData>())
            for (GridIndex cell : damage.damagedIndices)
                if (Contains(self.GridIndices, cell)) return;
        auto cells = TryGetGridIndexListFromSelector(resolver, selector, self);
        auto damages = TryGetGridDamageDataFromSelector(resolver, predicateSelector, self);
        if (!cells || !damages) return;

        auto found = std::ranges::find_if(*damages, [&](const GridDamageData* damage) {
            auto* source = model.TryGet(damage->sourceEntityID);
            return source && Contains(requiredTemplateIDs, source->GridEntityTemplateID);
        });
        if (found == damages->end()) return;
        const GridDamageData* passedOn = *found;
        // The first cell in the damage's own order that touches the entity, not one found by
        // measuring. The result is used as it is, so predicateSelector has to give damages with at
        // least one such cell.
        GridIndex nearest =
            *std::ranges::find_if(passedOn->damagedIndices, [&](GridIndex cell) { return IsAdjacent(self, cell); });
        // Comes after the other conditions because TakesColor can write to the model, which must
        // not happen for damage that is not passed on.
        if (shouldMatchBlockerCategory && !TakesColor(model, self, passedOn->sourceEntityID)) return;
        // The alternate source is the touching cell again when colours matter, and otherwise the
        // place that the first damage came from.
        ApplyDamageAtGridIndices(
            resolver, {.sourceEntityID = self.ID,
                       .damagedIndices = std::move(*cells),
                       .sourceGridIndex = nearest,
                       .alternateSourceGridIndex = shouldMatchBlockerCategory ? nearest : passedOn->sourceGridIndex,
                       .damageType = damageType});
    }

    // Decides whether the source's colour fits the entity. In the case of several colours it also
    // notes the one that fitted, so asking is not free of effects.
    bool TakesColor(GridEntityModel& model, const GridEntity& self, NumericID source) const {
        auto color = model.TryGetProperty(Property::SpecialMatchCategory, source);
        // Compares optional values: two missing colours count as equal, while a colour on one side
        // alone does not fit.
        if (!useBlockerMultiMatchCategory) return model.TryGetProperty(Property::BlockerMatchCategory, self) == color;
        MultiMatchCategory colors(model.GetProperty(Property::BlockerMultiMatchCategory, self));
        // Here, unlike in the single comparison, a source without a colour is refused.
        if (!color || !colors.ContainsMatchCategory(*color)) return false;
        model.SetProperty(Property::LastMatchCategoryDamageApplied, self, *color);
        return true;
    }
};
}

void AddDamageActions(GridActionTypes& types) {
    types.Add<GridActionDamageArea>(GridEntityActionType::DamageArea);
    types.Add<GridActionDamageCells>(GridEntityActionType::DamageCells);
    types.Add<GridActionDamageCellsFromAdjacentDamage>(GridEntityActionType::DamageCellsFromAdjacentDamage);
}
