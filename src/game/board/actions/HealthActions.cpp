// What a hit does to the one that is hit.
#include "game/board/content/BoardContent.h"
#include "game/board/model/BoardQueries.h"
#include "game/board/model/MatchCategories.h"

namespace {
// Answers damage already recorded in the current resolution stage by adding more records to it:
// changed properties, removals, spawned tokens. The three damage actions start from the entity's
// last damage record and do nothing without one. Since several hits can fall within a stage, they
// look at the entity's latest transform first and at the model second. The source id kept in a
// transform lets two of them tell that a hit has been dealt with. The regeneration and flip
// actions can read the ReceivedDamageThisTurn flag that Receive writes.
const Filed<EntityDamageData>* LastDamageOf(const GridEntity& entity, const GridResolutionStage& stage) {
    const Filed<EntityDamageData>* last = nullptr;
    // No early exit: a later record has to replace an earlier one.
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

// True once a transform of the entity carries this source id. If source 7 damages the entity twice
// in a stage, the first answer files a transform with id 7 and the second call finds it and stops.
bool WasAnswered(const GridEntity& entity, NumericID source, const GridResolutionStage& stage) {
    for (auto& transformed : stage.All<EntityTransformedData>())
        if (transformed.entity == entity && transformed.sourceEntityID == source) return true;
    return false;
}

// Whatever is not "A" becomes "A", so a name that is neither side also ends up as "A".
Name OtherSide(Name splitOrientation) { return splitOrientation == "A" ? "B" : "A"; }

// As the last hit of this stage left it.
int CurrentHealth(const GridEntity& entity, const GridResolutionStage& stage) {
    // The latest transform wins outright: if it carries no health the result is 0, with no fall
    // back to the model. A change recorded for an entity that has health must therefore carry that
    // health along.
    if (auto* latest = LastTransformOf(entity, stage))
        return latest->transformData.TryGet(Property::Health).value_or(0);
    return stage.model.GetProperty(Property::Health, entity);
}

// Invoke settles who is hit and from which state, Receive works out the new values, and the
// outcome is one property update or one removal per entity hit.
struct GridActionReceiveDamage : IGridAction {
    bool useBlockerMultiMatchCategory = false;  // each hit takes one of its colours
    bool shrink = false;                        // a hit that it survives also takes its outer column
    // When off, a hit that leaves no health files neither an update nor a removal, because Receive
    // hands over to Remove and that returns at once.
    bool damageWillRemove = true;
    bool removeWillShuffle = false;
    // Matters only for entities with a SplitOrientation, and there even for a hit that costs no
    // health.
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
        // An entity already due to be removed takes no more hits, and one source gets one answer
        // per entity however many damage records it filed.
        if (!damage || stage.WillEntityBeRemoved(self) || WasAnswered(self, damage->sourceEntityID, stage)) return;

        auto* latest = LastTransformOf(self, stage);
        // Stays empty when this is the first change to the entity in the stage; the model's
        // properties are used then.
        std::optional<GridEntityProperties> recorded;
        if (latest) recorded.emplace(latest->transformData.Properties);
        bool isChained = (recorded ? *recorded : stage.model.Properties(self)).Get(Property::ChainedDamage);
        for (const GridEntity& entity : isChained ? ChainBelow(self, resolver) : std::vector{self}) {
            // Links of a chain share the id of the struck entity as their sync key; an entity hit
            // alone gets 0.
            Hit hit{entity, *damage, isChained ? int(self.ID.Value) : 0,
                    recorded ? *recorded : stage.model.Properties(entity)};
            Receive(hit, resolver);
        }
    }

    // The entity and all that hang below it.
    static std::vector<GridEntity> ChainBelow(const GridEntity& self, const GridResolver& resolver) {
        std::vector<GridEntity> chain = {self};
        auto& model = resolver.CurrentResolutionStage().model;
        // The loop has no end condition of its own and relies on the lookup giving null below the
        // last link, also past the edge of the board. From an origin at (3,5) it tries (3,4), then
        // (3,3); with a link at the first and none at the second, the chain has two entries.
        for (GridIndex cell = self.Origin();;) {
            cell = cell + CoordinateOffset{0, -1};
            auto* next = model.FindAtWithProperty(cell, Property::ChainedDamage.number);
            if (!next) return chain;
            chain.push_back(*next);
        }
    }

    // One entity's share of a hit. The damage is the same for a whole chain, while the entity
    // differs from link to link.
    struct Hit {
        GridEntity entity;
        EntityDamageData damage;
        int syncKey;
        // The values that the new ones are worked out from. They may come from an earlier record
        // of this stage instead of the model.
        GridEntityProperties before;
    };

    // Health is settled first, then the colour, then whether the entity goes. Health 2 becomes 1
    // and is filed as an update; health 1 becomes 0 and leads to Remove; health 0 is not lowered
    // further but leads there too.
    void Receive(const Hit& hit, GridResolver& resolver) const {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        int health = hit.before.Get(Property::Health);
        std::vector<GridEntityPropertyData> split;
        // Having the property at all makes the entity two-sided, and HitExposedSide then lowers
        // health itself through its reference parameter.
        if (hit.before.TryGet(Property::SplitOrientation))
            split = HitExposedSide(hit, health, stage);
        else if (health >= 1)
            --health;

        std::vector<GridEntityPropertyData> colors;
        // Has to come before the check on health, since a removal record also names the colour
        // that was taken last.
        Name lastColor = useBlockerMultiMatchCategory ? TakeColor(hit.entity, colors, resolver) : Name();
        if (health < 1) return Remove(hit, lastColor, resolver);

        // The flag is what keeps GridActionRegenHealth from healing a blocker in a turn that has
        // hurt it.
        std::vector<GridEntityPropertyData> properties = {{Property::Health, health},
                                                          {Property::ReceivedDamageThisTurn, true}};
        properties.insert(properties.end(), split.begin(), split.end());
        properties.insert(properties.end(), colors.begin(), colors.end());
        if (useBlockerMultiMatchCategory)
            stage.model.SetProperty(Property::LastMatchCategoryDamageApplied, hit.entity, lastColor);
        // The source id in this record is what WasAnswered finds when the same source comes up
        // again.
        stage.AddResolutionAction(
            EntityTransformedData{.entity = hit.entity,
                                  .sourceGridIndex = hit.damage.sourceIndex,
                                  .transformData = BuildEntityDataWithProperties(hit.entity, properties),
                                  .sourceEntityID = hit.damage.sourceEntityID,
                                  .transformType = TransformType::UpdateProperty},
            resolver.GetScore(hit.entity.GridEntityTemplateID, ScoreType::TokenDamagedNotRemoved));
        // Reached only by a hit that was survived, as Remove has returned before this otherwise.
        if (shrink) Shrink(hit.entity, stage);
    }

    // A two-sided blocker: "A" shows its side B, "B" its side A.
    std::vector<GridEntityPropertyData> HitExposedSide(const Hit& hit, int& health, GridResolutionStage& stage) const {
        Name orientation = hit.before.Get(Property::SplitOrientation);
        int sideA = hit.before.Get(Property::HealthSplitA), sideB = hit.before.Get(Property::HealthSplitB);
        // The side that shows is the opposite of the orientation's name. With "A", sides A 2 and B
        // 1 and health 3, a hit leaves B 0 and health 2. A further hit on that same side costs
        // nothing and files an EntityUndamagedData instead. A name that is neither "A" nor "B"
        // exposes no side.
        int* exposed = orientation == "A" ? &sideB : orientation == "B" ? &sideA : nullptr;
        if (exposed && *exposed >= 1) {
            --*exposed;
            --health;
        } else if (health >= 1)
            stage.AddResolutionAction(EntityUndamagedData{hit.entity, true, 1});
        // Comes after the damage, so that the hit falls on the side that was showing when it
        // arrived.
        if (damageWillFlipSplitOrientation) orientation = OtherSide(orientation);
        return {{Property::SplitOrientation, orientation},
                {Property::HealthSplitA, sideA},
                {Property::HealthSplitB, sideB}};
    }

    // The colour that hit it, or any that it has left.
    static Name TakeColor(const GridEntity& entity, std::vector<GridEntityPropertyData>& properties,
                          GridResolver& resolver) {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        MultiMatchCategory colors(stage.model.GetProperty(Property::BlockerMultiMatchCategory, entity));
        // The model's list does not reflect updates filed earlier in this stage, so the colours
        // they took are struck out here. With red and blue in the model and red taken by an
        // earlier hit, blue alone is left.
        for (auto& transformed : stage.All<EntityTransformedData>())
            if (transformed.entity == entity && transformed.transformType == TransformType::UpdateProperty)
                if (auto taken = transformed.transformData.TryGet(Property::LastMatchCategoryDamageApplied))
                    colors.RemoveMatchCategory(*taken);
        Name color = stage.model.GetProperty(Property::LastMatchCategoryDamageApplied, entity);
        // The applied colour counts only while the blocker still has it; otherwise one of those
        // left is drawn through the resolver's random source.
        if (color.empty() || !colors.ContainsMatchCategory(color))
            color = colors.PickRandomMatchCategory(resolver.unrepeatedRandom);
        colors.RemoveMatchCategory(color);
        properties = {{Property::BlockerMultiMatchCategory, colors.ToName()},
                      {Property::LastMatchCategoryDamageApplied, color}};
        return color;
    }

    void Remove(const Hit& hit, Name lastColor, GridResolver& resolver) const {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // The second test keeps one entity from being filed for removal twice, for instance when
        // it was reached before as a link of a chain.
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
        // Set after the removal has been filed, so a blocker that stays never asks for a shuffle.
        if (removeWillShuffle) resolver.MechanicHasTriggeredShuffle = true;
    }

    static void Shrink(const GridEntity& entity, GridResolutionStage& stage) {
        // Without the property the optional is empty and equals neither direction, so nothing is
        // removed. With Right, the outer cells are asked for on the Left, the side the blocker
        // shrinks away from.
        auto direction = stage.model.TryGetProperty(Property::ShrinkDirection, entity);
        if (direction == Direction::Right || direction == Direction::Left)
            stage.AddResolutionAction(RemovedIndicesData{
                entity, GetOuterIndices(entity.GridIndices, GridLayout::InverseDirection(*direction))});
    }
};

// A large blocker loses one health for every hit on one of its cells.
struct GridActionReceiveMultiCellDamage : IGridAction {
    std::vector<Name> requiredDamagingEntityIDs;  // their hits count on the cells beside it instead
    void Describe(Fields& fields) override { fields("requiredDamagingEntityIDs", requiredDamagingEntityIDs); }

    // Turns the number of hits into that many single steps of health, each filed and scored as its
    // own update, until the hits run out or the blocker goes.
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        auto* damage = LastDamageOf(self, stage);
        if (!damage || stage.WillEntityBeRemoved(self) || WasAnswered(self, damage->sourceEntityID, stage)) return;

        int health = CurrentHealth(self, stage);
        // CountHits runs once, before the loop files anything: the new transforms carry the source
        // id, and CountHits passes over sources that have been answered.
        for (int hits = CountHits(self, stage); hits > 0; --hits) {
            // Health 3 with 2 hits files updates to 2 and 1. Health 2 with 5 hits files an update
            // to 1, then the removal; no update to 0 is filed and the other three hits lapse.
            if (--health <= 0) return Remove(self, *damage, resolver);
            stage.AddResolutionAction(EntityTransformedData{.entity = self,
                                                            .sourceGridIndex = self.Origin(),
                                                            .transformData = BuildEntityDataWithProperties(
                                                                self, {{Property::Health, health}}),
                                                            .sourceEntityID = damage->sourceEntityID,
                                                            .transformType = TransformType::UpdateProperty},
                                      resolver.GetScore(self.GridEntityTemplateID, ScoreType::TokenDamagedNotRemoved));
        }
    }

    // Works from the damage to cells, not to entities, because it matters how many of the
    // blocker's cells were struck.
    int CountHits(const GridEntity& self, const GridResolutionStage& stage) const {
        int hits = 0;
        for (auto& damage : stage.All<GridDamageData>()) {
            if (WasAnswered(self, damage.sourceEntityID, stage)) continue;
            // The source may no longer be found in the model; it then counts as one that is not
            // listed.
            auto* source = stage.model.TryGet(damage.sourceEntityID);
            bool countsBeside = source && Contains(requiredDamagingEntityIDs, source->GridEntityTemplateID);
            // A listed source is passed over once the blocker has a transform with itself as the
            // source. Any other source counts only with area damage.
            if (countsBeside ? WasAnswered(self, self.ID, stage) : damage.damageType != GridDamageType::AreaEffect)
                continue;
            // Pairs of cells are counted, not damaged cells: an area that covers two of the
            // blocker's cells gives 2, and one struck cell adjacent to two of them also gives 2
            // for a listed source.
            for (GridIndex own : self.GridIndices)
                for (GridIndex cell : damage.damagedIndices)
                    hits += countsBeside ? GridLayout::IsAdjacentGridIndex(own, cell) : own == cell;
        }
        return hits;
    }

    static void Remove(const GridEntity& self, const EntityDamageData& damage, GridResolver& resolver) {
        resolver.CurrentResolutionStage().AddResolutionAction(
            EntityRemovedData{.entity = self,
                              .sourceEntityID = damage.sourceEntityID,
                              .SourceIndex = damage.sourceIndex,
                              .RemovalCause = EntityRemovalCause::MultiCellDamageReceived},
            resolver.GetScore(self.GridEntityTemplateID, ScoreType::TokenRemoved));
    }
};

// One of several blockers that touch: each hit releases a token for a goal, and they go together once all are empty.
struct GridActionReceiveDamageOnLinkedEntity : IGridAction {
    // SpawnType has two uses: it is the kind of token released, and it decides which neighbours
    // belong to the group.
    Name SpawnType, SpawnedTemplateId;
    bool TakesVisibleTokenFromSpawner = false;
    void Describe(Fields& fields) override {
        fields("SpawnType", SpawnType);
        fields("SpawnedTemplateId", SpawnedTemplateId);
        fields("TakesVisibleTokenFromSpawner", TakesVisibleTokenFromSpawner);
    }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        auto* damage = LastDamageOf(self, stage);
        // Without damage the health is taken as 0, so the single check below covers both a missing
        // hit and a blocker that is already empty.
        int health = damage ? CurrentHealth(self, stage) : 0;
        if (health < 1) return;

        // The group starts with the entity itself, so the walk cannot come back to it and find the
        // health of 1 that it still has on record.
        std::vector<GridEntity> group = {self};
        bool isLast = health == 1 && AreLinkedOnesEmpty(self, group, resolver);
        // The last hit is scored as a removal here, because the removals filed below carry no
        // score.
        Answer(self, *damage, health - 1, isLast ? ScoreType::TokenRemoved : ScoreType::TokenDamagedNotRemoved,
               resolver);
        // Each hit that costs health releases a token, the one that ends the group included.
        SpawnToken(self, resolver);
        if (!isLast) return;
        for (const GridEntity& member : group)
            stage.AddResolutionAction(EntityRemovedData{.entity = member,
                                                        .sourceEntityID = self.ID,
                                                        .SourceIndex = self.Origin(),
                                                        .RemovalCause = EntityRemovalCause::LinkedEntityDestroyed});
    }

    // Adds all that are linked to the entity to the group, until one is met that has health left.
    bool AreLinkedOnesEmpty(const GridEntity& entity, std::vector<GridEntity>& group,
                            const GridResolver& resolver) const {
        const GridResolutionStage& stage = resolver.CurrentResolutionStage();
        for (GridIndex cell : entity.GridIndices)
            for (Direction direction : GridLayout::AdjacencyDirections) {
                auto next = resolver.Layout.TryGetAdjacentGridIndexInDirection(cell, direction);
                // Neighbouring cells of the same entity are no link and are skipped.
                if (!next || Contains(entity.GridIndices, *next)) continue;
                auto* neighbour = stage.model.FindAt(*next, entity.GridEntityTemplateID);
                // A different SpawnType makes a separate group even when the templates match. The
                // check against the group stops two neighbours from visiting each other without
                // end.
                if (!neighbour || stage.model.TryGetProperty(Property::SpawnType, *neighbour) != SpawnType
                    || Contains(group, *neighbour))
                    continue;
                // The group may be half filled at this point; Invoke uses it only when the result
                // is true.
                if (CurrentHealth(*neighbour, stage) > 0) return false;
                // Added before the recursion so that the neighbour's own walk knows it. In a row
                // with health 1, 0 and 0 a hit on the first gathers all three; with 1, 0 and 2 the
                // third ends the walk with false.
                group.push_back(*neighbour);
                if (!AreLinkedOnesEmpty(*neighbour, group, resolver)) return false;
            }
        return true;
    }

    void Answer(const GridEntity& self, const EntityDamageData& damage, int health, ScoreType score,
                GridResolver& resolver) const {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        std::vector<GridEntityPropertyData> properties = {{Property::Health, health}, {Property::SpawnType, SpawnType}};
        // An empty blocker stays on the board until its group goes, and this property makes
        // TargetTest::Passes refuse it as a target meanwhile.
        if (health < 1) properties.push_back({Property::DisableInGameBoostTargetRule, true});
        stage.AddResolutionAction(
            EntityTransformedData{.entity = self,
                                  .sourceGridIndex = damage.sourceIndex,
                                  .transformData = BuildEntityDataWithProperties(self, std::move(properties)),
                                  .sourceEntityID = damage.sourceEntityID,
                                  .transformType = TransformType::UpdateProperty},
            resolver.GetScore(self.GridEntityTemplateID, score));
    }

    void SpawnToken(const GridEntity& self, GridResolver& resolver) const {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        const GridEntityPropertyData kind(Property::SpawnType, SpawnType);
        SpawnObjectiveTokenActionData spawn{
            .spawnedEntityData = {SpawnedTemplateId, self.GridIndices, {kind}},
            .spawnerEntity = self,
            .takesVisibleTokenFromSpawner = TakesVisibleTokenFromSpawner,
        };
        // The search does not stop at a match, so the last fitting goal supplies the id and the
        // time. Without one, both keep the values they were built with.
        for (const GameObjective& objective : stage.objectives.Objectives)
            if (objective.Type == ObjectiveType::CollectSpawnedTokens
                && std::ranges::any_of(objective.Entries(), [&](const GridEntityData& entry) {
                       return entry.TemplateID == SpawnedTemplateId && Contains(entry.Properties, kind);
                   })) {
                spawn.objectiveID = objective.ID;
                spawn.timeToAdd = objective.AdditionalTimeSeconds;
            }
        // Scores are looked up by template and kind joined together, as "Token" and "Red" would
        // give "TokenRed".
        Name scored = SpawnedTemplateId.ToText() + SpawnType.ToText();
        stage.AddResolutionAction(std::move(spawn), resolver.GetScore(scored, ScoreType::TokenCreated));
    }
};

// A blocker at its last health recovers when a turn leaves it alone.
struct GridActionRegenHealth : IGridAction {
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // A missing health does not equal 1 either, so such an entity is left alone, as is one
        // with 2 or more.
        if (stage.model.GetProperty(Property::ReceivedDamageThisTurn, self)
            || stage.model.TryGetProperty(Property::Health, self) != 1)
            return;
        UpdateOwnProperties(self, {{Property::Health, 2}}, stage);
    }
};

// A two-sided blocker shows its other side.
struct GridActionFlipSplitOrientation : IGridAction {
    bool alwaysFlip = true;  // or only when a turn left it alone
    void Describe(Fields& fields) override { fields("alwaysFlip", alwaysFlip); }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        const GridEntityProperties& now = stage.model.Properties(self);
        if (!alwaysFlip && now.Get(Property::ReceivedDamageThisTurn)) return;
        // Only the orientation changes; health and the values of both sides are passed on as they
        // stand.
        UpdateOwnProperties(self,
                            {{Property::Health, now.Get(Property::Health)},
                             {Property::SplitOrientation, OtherSide(now.Get(Property::SplitOrientation))},
                             {Property::HealthSplitA, now.Get(Property::HealthSplitA)},
                             {Property::HealthSplitB, now.Get(Property::HealthSplitB)}},
                            stage);
    }
};
}

// The structs have no name outside this unit, so a new action here also needs its line in this
// function.
void AddHealthActions(GridActionTypes& types) {
    types.Add<GridActionReceiveDamage>(GridEntityActionType::ReceiveDamage);
    types.Add<GridActionReceiveMultiCellDamage>(GridEntityActionType::ReceiveMultiCellDamage);
    types.Add<GridActionReceiveDamageOnLinkedEntity>(GridEntityActionType::ReceiveDamageOnLinkedEntity);
    types.Add<GridActionRegenHealth>(GridEntityActionType::RegenHealth);
    types.Add<GridActionFlipSplitOrientation>(GridEntityActionType::FlipSplitOrientation);
}
