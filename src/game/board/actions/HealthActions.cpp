// What a hit does to the one that is hit.
#include "game/board/BoardContent.h"
#include "game/board/BoardQueries.h"
#include "game/board/MatchCategories.h"

namespace {
const Filed<EntityDamageData>* LastDamageOf(const GridEntity& entity, const GridResolutionStage& stage) {
    const Filed<EntityDamageData>* last = nullptr;
    for (auto& damage : stage.All<EntityDamageData>())
        if (damage.entity == entity) last = &damage;
    return last;
}

// A second hit within a stage builds on what the first one recorded.
const Filed<EntityTransformedData>* LastTransformOf(const GridEntity& entity, const GridResolutionStage& stage) {
    const Filed<EntityTransformedData>* last = nullptr;
    for (auto& transformed : stage.All<EntityTransformedData>())
        if (transformed.entity == entity) last = &transformed;
    return last;
}

bool WasAnswered(const GridEntity& entity, NumericID source, const GridResolutionStage& stage) {
    for (auto& transformed : stage.All<EntityTransformedData>())
        if (transformed.entity == entity && transformed.sourceEntityID == source) return true;
    return false;
}

struct GridActionReceiveDamage : IGridAction {
    bool useBlockerMultiMatchCategory = false;  // each hit takes one of its colours
    bool shrink = false;                        // a hit that it survives also takes its outer column
    bool damageWillRemove = true;
    bool removeWillShuffle = false;
    bool damageWillFlipSplitOrientation = false;
    void Describe(Fields& fields) override {
        fields("useBlockerMultiMatchCategory", useBlockerMultiMatchCategory);
        fields("shrink", shrink);
        fields("damageWillRemove", damageWillRemove);
        fields("removeWillShuffle", removeWillShuffle);
        fields("damageWillFlipSplitOrientation", damageWillFlipSplitOrientation);
    }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        auto* damage = LastDamageOf(self, stage);
        if (!damage || stage.WillEntityBeRemoved(self) || WasAnswered(self, damage->sourceEntityID, stage)) return;

        auto* latest = LastTransformOf(self, stage);
        std::optional<GridEntityProperties> recorded;
        if (latest) recorded.emplace(latest->transformData.Properties);
        bool isChained = (recorded ? *recorded : stage.model.Properties(self)).Get(Property::ChainedDamage);
        for (const GridEntity& entity : isChained ? ChainBelow(self, resolver) : std::vector{self}) {
            Hit hit{entity, *damage, isChained ? int(self.ID.Value) : 0,
                    recorded ? *recorded : stage.model.Properties(entity)};
            Receive(hit, resolver);
        }
    }

    // The entity and all that hang below it.
    static std::vector<GridEntity> ChainBelow(const GridEntity& self, const GridResolver& resolver) {
        std::vector<GridEntity> chain = {self};
        auto& model = resolver.CurrentResolutionStage().model;
        for (GridIndex cell = self.Origin();;) {
            cell = cell + CoordinateOffset{0, -1};
            auto* next = model.FindAtWithProperty(cell, Property::ChainedDamage.number);
            if (!next) return chain;
            chain.push_back(*next);
        }
    }

    struct Hit {
        GridEntity entity;
        EntityDamageData damage;
        int syncKey;
        GridEntityProperties before;
    };

    void Receive(const Hit& hit, GridResolver& resolver) const {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        int health = hit.before.Get(Property::Health);
        std::vector<GridEntityPropertyData> split;
        if (hit.before.TryGet(Property::SplitOrientation))
            split = HitExposedSide(hit, health, stage);
        else if (health >= 1)
            --health;

        std::vector<GridEntityPropertyData> colors;
        Name lastColor = useBlockerMultiMatchCategory ? TakeColor(hit.entity, colors, resolver) : Name();
        if (health < 1) return Remove(hit, lastColor, resolver);

        std::vector<GridEntityPropertyData> properties = {{Property::Health, health},
                                                          {Property::ReceivedDamageThisTurn, true}};
        properties.insert(properties.end(), split.begin(), split.end());
        stage.model.TryCopyProperty(Property::InitialHealth, hit.entity, properties);
        stage.model.TryCopyProperty(Property::BlockerMatchCategory, hit.entity, properties);
        stage.model.TryCopyProperty(Property::Activated, hit.entity, properties);
        stage.model.TryCopyProperty(Property::ShrinkDirection, hit.entity, properties);
        stage.model.TryCopyProperty(Property::CollectibleCurrency, hit.entity, properties);
        properties.insert(properties.end(), colors.begin(), colors.end());
        if (useBlockerMultiMatchCategory)
            stage.model.SetProperty(Property::LastMatchCategoryDamageApplied, hit.entity, lastColor);
        stage.AddResolutionAction(
            EntityTransformedData{.entity = hit.entity,
                                  .sourceGridIndex = hit.damage.sourceIndex,
                                  .transformData = BuildEntityDataWithProperties(hit.entity, properties),
                                  .sourceEntityID = hit.damage.sourceEntityID,
                                  .transformType = TransformType::UpdateProperty},
            resolver.GetScore(hit.entity.GridEntityTemplateID, ScoreType::TokenDamagedNotRemoved));
        if (shrink) Shrink(hit.entity, stage);
    }

    // A two-sided blocker: "A" shows its side B, "B" its side A.
    std::vector<GridEntityPropertyData> HitExposedSide(const Hit& hit, int& health, GridResolutionStage& stage) const {
        static const Name a = "A", b = "B";
        Name orientation = hit.before.Get(Property::SplitOrientation);
        int sideA = hit.before.Get(Property::HealthSplitA), sideB = hit.before.Get(Property::HealthSplitB);
        int* exposed = orientation == a ? &sideB : orientation == b ? &sideA : nullptr;
        if (exposed && *exposed >= 1) {
            --*exposed;
            --health;
        } else if (health >= 1)
            stage.AddResolutionAction(EntityUndamagedData{hit.entity, true, 1});
        if (damageWillFlipSplitOrientation) orientation = orientation == a ? b : a;
        return {{Property::SplitOrientation, orientation},
                {Property::HealthSplitA, sideA},
                {Property::HealthSplitB, sideB}};
    }

    // The colour that hit it, or any that it has left.
    static Name TakeColor(const GridEntity& entity, std::vector<GridEntityPropertyData>& properties,
                          GridResolver& resolver) {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        MultiMatchCategory colors(stage.model.GetProperty(Property::BlockerMultiMatchCategory, entity));
        for (auto& transformed : stage.All<EntityTransformedData>())
            if (transformed.entity == entity && transformed.transformType == TransformType::UpdateProperty)
                if (auto taken = transformed.transformData.TryGet(Property::LastMatchCategoryDamageApplied))
                    colors.RemoveMatchCategory(*taken);
        Name color = stage.model.GetProperty(Property::LastMatchCategoryDamageApplied, entity);
        if (color.empty() || !colors.ContainsMatchCategory(color))
            color = colors.PickRandomMatchCategory(resolver.unrepeatedRandom);
        colors.RemoveMatchCategory(color);
        properties = {{Property::BlockerMultiMatchCategory, colors.ToName()},
                      {Property::LastMatchCategoryDamageApplied, color}};
        return color;
    }

    void Remove(const Hit& hit, Name lastColor, GridResolver& resolver) const {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        if (!damageWillRemove || stage.WillEntityBeRemoved(hit.entity)) return;
        stage
            .AddResolutionAction(EntityRemovedData{.entity = hit.entity,
                                                   .sourceEntityID = hit.damage.sourceEntityID,
                                                   .SourceIndex = hit.damage.sourceIndex,
                                                   .lastDamageBlockerMatchCategory = lastColor,
                                                   .RemovalCause = hit.damage.DamageType == GridDamageType::AreaEffect
                                                                       ? EntityRemovalCause::AreaDamageReceived
                                                                       : EntityRemovalCause::DirectDamageReceived},
                                 resolver.GetScore(hit.entity.GridEntityTemplateID, ScoreType::TokenRemoved))
            .SyncKey = hit.syncKey;
        if (removeWillShuffle) resolver.MechanicHasTriggeredShuffle = true;
    }

    static void Shrink(const GridEntity& entity, GridResolutionStage& stage) {
        auto direction = stage.model.TryGetProperty(Property::ShrinkDirection, entity);
        if (direction == Direction::Right || direction == Direction::Left)
            stage.AddResolutionAction(RemovedIndicesData{
                entity, GetOuterIndices(entity.GridIndices, GridLayout::InverseDirection(*direction))});
    }
};
}

void AddHealthActions(GridActionTypes& types) {
    types.Add<GridActionReceiveDamage>(GridEntityActionType::ReceiveDamage);
}
