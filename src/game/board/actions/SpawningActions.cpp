// Spawners that put tokens on the board or send them to the goals, as long as the level needs them.
#include "game/board/content/BoardContent.h"
#include "game/board/objectives/SpawnerGoals.h"

namespace {
using enum ObjectiveType;

// Needs a list that isn't empty and a Next that leaves out its upper bound. Each call advances the
// stage's random sequence, so adding, dropping or reordering calls changes later draws.
int DrawIndex(GridResolutionStage& stage, const auto& list) { return stage.random.Next(0, (int)list.size()); }

// ---- Tokens thrown onto the board ----

std::vector<GridEntity> CandidatesWhere(GridEntityRuleID rule, const GridEntityModel& model, auto isCandidate) {
    // Keeps the order in which the model lists the entities. The draws pick by index, so the order
    // decides which entity a random number means.
    std::vector<GridEntity> candidates;
    for (const GridEntity& entity : model.EntitiesWithRule(rule))
        if (isCandidate(entity)) candidates.push_back(entity);
    return candidates;
}

struct GridActionSpawnToken : IGridAction {
    bool isSpawningBubble = false;  // which settles around a token and replaces nothing
    void Describe(Fields& fields) override { fields("isSpawningBubble", isSpawningBubble); }

    // Throws one token at most per call. Each early return leaves the stage without new actions,
    // though random numbers may have been used by then.
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        auto* tokens = TryGetSubObjective(self, resolver);
        if (!tokens) return;
        auto candidates = Candidates(*tokens, stage);
        if (candidates.empty()) return;
        // Drawn before the objective is checked, so the random sequence advances even when no
        // token turns out to be needed. A bubble's target has no replaced entity, which later
        // skips the removal in Spawn.
        SpawnTarget target = isSpawningBubble ? SpawnTarget{candidates[DrawIndex(stage, candidates)], {}}
                                              : DrawSpawnTarget(candidates, stage);
        auto* objective = FindObjectiveFor(*tokens, stage.objectives, {RemoveEntities, TimeAttackScore});
        if (!objective) return;
        bool isEndless = objective->Type == TimeAttackScore;
        // INT_MAX stands for no limit: a time attack neither stops at 0 nor reaches the 1 that
        // disables the spawners.
        int missing = isEndless ? INT_MAX : CountMissing(*objective, *tokens, stage, true);
        if (missing == 0) return;
        Spawn(self, tokens->entities[DrawIndex(stage, tokens->entities)], target, resolver);
        // The count was taken before this spawn, so 1 means that the token just thrown was the
        // last one needed.
        if (missing == 1) DisableSpawnerGroup(self, stage);
    }

    void Spawn(const GridEntity& self, const GridEntityData& token, const SpawnTarget& target,
               GridResolver& resolver) const {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        // Tells of the throw itself, while the spawn that follows brings the token; both point at
        // the same target.
        stage.AddResolutionAction(SpawnBoardTokenActionData{.spawnerEntity = self,
                                                            .targetEntityToReplace = target.Entity(),
                                                            .isBubble = isSpawningBubble,
                                                            .linearMovement = true});
        // The token takes over all the cells of its target, not just the origin.
        stage.AddResolutionAction(EntitySpawnData{.entityData = token.CloneWithCoordinates(target.Entity().GridIndices),
                                                  .spawner = self,
                                                  .SpawnContext = EntitySpawnContext::SpawnToken},
                                  resolver.GetScore(token.TemplateID, ScoreType::TokenCreated));
        if (target.replaced)
            stage.AddResolutionAction(EntityRemovedData{.entity = target.replaced,
                                                        .sourceEntityID = self.ID,
                                                        .SourceIndex = self.Origin(),
                                                        .RemovalCause = EntityRemovalCause::ReplacedBySpawnedToken});
    }

    std::vector<GridEntity> Candidates(const RawTokenSubObjectiveData& tokens, const GridResolutionStage& stage) const {
        // Entities that are about to go, or that another token already lands on, would give two
        // outcomes for one cell, so they are left out.
        if (!isSpawningBubble)
            return CandidatesWhere(GridEntityRuleID::ValidTokenSpawnTarget, stage.model, [&](auto& entity) {
                return !stage.WillEntityBeRemoved(entity) && !IsSpawnedUpon(entity, stage);
            });
        // A token is passed over when a spawn of this stage lies wholly within its cells and has
        // one of the wanted templates. This keeps a second bubble from settling around the same
        // token; the check reads the stage's actions, where a spawn made a moment ago can be
        // found.
        return CandidatesWhere(GridEntityRuleID::ValidBubbleSpawnTarget, stage.model, [&](auto& entity) {
            for (auto& spawn : stage.All<EntitySpawnData>())
                if (std::ranges::all_of(spawn.entityData.GridIndices,
                                        [&](GridIndex cell) { return Contains(entity.GridIndices, cell); })
                    && tokens.HasTemplate(spawn.entityData.TemplateID))
                    return false;
            return true;
        });
    }
};

// A spawner that turns by one step each time it is hit, and throws tokens when it comes to certain steps.
struct GridActionRotateAndSpawn : IGridAction {
    bool StrictTokenEquality = false;  // a spawned token counts for the goal by its properties too
    // Takes the first goal of a fitting type whatever its tokens are, and keeps the spawner from
    // ever being disabled by its own count.
    bool UnlimitedSpawns = false;
    // Handed on with the throw only; the spawn and the removal don't carry it.
    float Delay = 0;
    void Describe(Fields& fields) override {
        fields("StrictTokenEquality", StrictTokenEquality);
        fields("UnlimitedSpawns", UnlimitedSpawns);
        fields("Delay", Delay);
    }

    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        auto& model = stage.model;
        // Steps run from 0 to MaxRotations inclusive. With a maximum of 3 the spawner goes 0, 1,
        // 2, 3 and back to 0, which makes four steps.
        int rotation = model.GetProperty(Property::Rotation, self) + 1;
        if (rotation > model.GetProperty(Property::MaxRotations, self)) rotation = 0;
        Name stops = model.GetProperty(Property::SpawnOnRotateTo, self);
        // Whole entries of the list are compared, so step 1 isn't found in "12,3". It is the new
        // step that counts, not the one the spawner is leaving.
        if (Contains(Split(stops.ToText(), ","), std::to_string(rotation)))
            for (int i = model.GetProperty(Property::SpawnsPerMove, self); i > 0; --i) SpawnToken(self, resolver);

        // Recorded whether or not any token was thrown, so the spawner also turns when the goals
        // need nothing more.
        EntityTransformedData turned{.entity = self, .transformType = TransformType::UpdateProperty};
        turned.transformData = BuildEntityDataWithProperties(self, {{Property::Rotation, rotation}});
        // The turn is put down to the first damage of the stage, whichever entity that hit.
        // Without damage the source fields keep their defaults.
        if (auto damages = stage.All<EntityDamageData>(); !damages.empty()) {
            turned.sourceGridIndex = damages[0].sourceIndex;
            turned.sourceEntityID = damages[0].sourceEntityID;
        }
        stage.AddResolutionAction(std::move(turned),
                                  resolver.GetScore(self.GridEntityTemplateID, ScoreType::TokenDamagedNotRemoved));
    }

    // Runs once for each token, and looks up targets and goal anew each time. Tokens thrown by
    // earlier runs are on the stage by then, so their targets drop out and the last one needed can
    // stop the rest.
    void SpawnToken(const GridEntity& self, GridResolver& resolver) const {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        const std::string subIDs = stage.model.GetProperty(Property::TokenSubObjective, self).ToText();
        // The property may list several sub-objectives, as in "a|b"; each token draws one of them
        // for itself.
        auto parts = Split(subIDs, "|");
        auto* tokens = resolver.content->tokenSubObjectiveTypes.TryGetRawDataFromSubID(parts[DrawIndex(stage, parts)]);
        // DrawToken indexes the entities without a check of its own and relies on this one.
        if (!tokens || tokens->entities.empty()) return;
        auto candidates = Candidates(*tokens, stage);
        if (candidates.empty()) return;
        SpawnTarget target = DrawSpawnTarget(candidates, stage);

        const GameObjective* objective = FindObjective(*tokens, stage);
        // Even unlimited spawns need a goal to exist; only its count is ignored.
        if (!objective) return;
        int missing = UnlimitedSpawns ? INT_MAX : CountMissing(*objective, *tokens, stage, StrictTokenEquality);
        if (missing == 0) return;

        // The target's colour chooses the token, so the target has to be drawn first.
        GridEntityData token =
            DrawToken(*tokens, target.Entity(), stage).CloneWithCoordinates(target.Entity().GridIndices);
        // Looks at the whole list and not at the drawn part, so one entry with the marker makes
        // each token take the target's colour.
        if (subIDs.contains("{TargetColour}"))
            stage.model.TryCopyProperty(Property::MatchCategory, target.Entity(), token.Properties);
        // Currency on the target would be lost with it, so the new token takes it over. The rule
        // is tested first because only then is the property read.
        if (stage.model.HasRule(target.Entity(), GridEntityRuleID::HasCollectibleCurrency)
            && stage.model.GetProperty(Property::CollectibleCurrency, target.Entity()) >= 1)
            stage.model.TryCopyProperty(Property::CollectibleCurrency, target.Entity(), token.Properties);
        Replace(self, target, std::move(token), resolver);
        // Never true for unlimited spawns, whose count is INT_MAX.
        if (missing == 1) DisableSpawnerGroup(self, stage);
    }

    // Plain tokens that nothing happens to, but for cells that have the colour already.
    static std::vector<GridEntity> Candidates(const RawTokenSubObjectiveData& tokens,
                                              const GridResolutionStage& stage) {
        static const Name plain = "Token";
        // Damage is looked up on the stage because a hit token may stay on the board, and
        // WillEntityBeRemoved alone wouldn't rule it out.
        auto isDamaged = [&](const GridEntity& entity) {
            for (auto& damage : stage.All<EntityDamageData>())
                if (damage.entity == entity) return true;
            return false;
        };
        auto candidates = CandidatesWhere(GridEntityRuleID::ValidTokenSpawnTarget, stage.model, [&](auto& entity) {
            return entity.GridEntityTemplateID == plain && !isDamaged(entity) && !stage.WillEntityBeRemoved(entity)
                   && !IsSpawnedUpon(entity, stage);
        });
        // Holds a single colour. If several tokens in the list have one, the last of them decides:
        // red, then blue, leaves out blue.
        std::optional<Name> omitted;
        for (const GridEntityData& token : tokens.entities)
            if (auto color = token.TryGet(Property::MatchCategory)) omitted = color;
        // Cells are collected first and candidates erased afterwards, so that every candidate
        // sharing an origin with a token of that colour goes too, whatever its own colour. When no
        // token has a colour, nothing is erased.
        std::vector<GridIndex> omittedCells;
        for (const GridEntity& entity : candidates)
            if (omitted && stage.model.TryGetProperty(Property::MatchCategory, entity) == omitted)
                omittedCells.push_back(entity.Origin());
        std::erase_if(candidates, [&](const GridEntity& entity) { return Contains(omittedCells, entity.Origin()); });
        return candidates;
    }

    const GameObjective* FindObjective(const RawTokenSubObjectiveData& tokens, const GridResolutionStage& stage) const {
        auto& objectives = stage.objectives.Objectives;
        // A limited spawner needs a goal that asks for these very tokens, while an unlimited one
        // takes the first goal of either type below. The pointer leads into the stage's objectives
        // and is null when none fits.
        if (!UnlimitedSpawns) return FindObjectiveFor(tokens, stage.objectives, {RemoveEntities, CollectSpawnedTokens});
        auto any = std::ranges::find_if(objectives, [](auto& objective) {
            return objective.Type == RemoveEntities || objective.Type == CollectSpawnedTokens;
        });
        return any == objectives.end() ? nullptr : &*any;
    }

    static const GridEntityData& DrawToken(const RawTokenSubObjectiveData& tokens, const GridEntity& target,
                                           GridResolutionStage& stage) {
        auto color = stage.model.TryGetProperty(Property::MatchCategory, target);
        // A target without a colour gives no hint, so any token may come. This is the only case
        // here that uses a random number.
        if (!color) return tokens.entities[DrawIndex(stage, tokens.entities)];
        // The first token with the target's colour as its special category wins, and entities[0]
        // stands in when none has it. With tokens for red and blue, a blue target gives blue and a
        // green one gives red.
        for (const GridEntityData& token : tokens.entities)
            if (token.TryGet(Property::SpecialMatchCategory) == color) return token;
        return tokens.entities[0];
    }

    void Replace(const GridEntity& self, const SpawnTarget& target, GridEntityData token,
                 GridResolver& resolver) const {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        stage.AddResolutionAction(
            SpawnBoardTokenActionData{.spawnerEntity = self, .targetEntityToReplace = target.Entity(), .delay = Delay});
        // The spawn is scored by the spawner's template, not by the token's.
        stage
            .AddResolutionAction(EntitySpawnData{.entityData = std::move(token),
                                                 .spawner = self,
                                                 .SpawnContext = EntitySpawnContext::RotarySpawner},
                                 resolver.GetScore(self.GridEntityTemplateID, ScoreType::TokenSpawnedAnother))
            .SyncKey = int(self.ID.Value);
        // The removal gets the same SyncKey as the spawn above, the spawner's ID, which marks the
        // two as belonging together.
        if (target.replaced)
            stage
                .AddResolutionAction(EntityRemovedData{.entity = target.replaced,
                                                       .sourceEntityID = self.ID,
                                                       .SourceIndex = self.Origin(),
                                                       .removeSilently = true,
                                                       .RemovalCause = EntityRemovalCause::ReplacedByRotarySpawner})
                .SyncKey = int(self.ID.Value);
    }
};

// ---- Tokens that fly to the goals ----

struct GridActionSpawnObjectiveToken : IGridAction {
    // Together they say which goal entries fit, and joined as text they are the key for the score.
    Name SpawnType, SpawnedTemplateId;
    bool AllowMultiSpawn = false;  // one for each hit that the spawner took
    bool TakesVisibleTokenFromSpawner = false;
    bool SkipSoloSpawnRemoveCheck = false;  // a single token is never the spawner's last
    // If this and the next flag are both set, the next one wins, because Invoke assigns its colour
    // later.
    bool SetMatchCategoryToLastDamageAppliedMatchCategory = false;
    bool SetMatchCategoryToSpawnerBlockerMatchCategory = false;
    void Describe(Fields& fields) override {
        fields("SpawnType", SpawnType);
        fields("SpawnedTemplateId", SpawnedTemplateId);
        fields("AllowMultiSpawn", AllowMultiSpawn);
        fields("TakesVisibleTokenFromSpawner", TakesVisibleTokenFromSpawner);
        fields("SkipSoloSpawnRemoveCheck", SkipSoloSpawnRemoveCheck);
        fields("SetMatchCategoryToLastDamageAppliedMatchCategory", SetMatchCategoryToLastDamageAppliedMatchCategory);
        fields("SetMatchCategoryToSpawnerBlockerMatchCategory", SetMatchCategoryToSpawnerBlockerMatchCategory);
    }

    // Works out how many tokens to send, finds the goal that wants them, and sends them all or
    // none. What happened to the spawner is read from the stage's actions, so its hits and its
    // removal must be recorded before this runs.
    void Invoke(const GridEntity& self, GridResolver& resolver) const override {
        GridResolutionStage& stage = resolver.CurrentResolutionStage();
        bool isRemoved = stage.WillEntityBeRemoved(self);
        int count = AllowMultiSpawn ? CalculateMultiSpawn(self, isRemoved, stage) : 1;
        // Only a spawner that is being removed can send a last token. For single spawns
        // SkipSoloSpawnRemoveCheck turns the mark off; with AllowMultiSpawn it has no effect.
        bool isLast = isRemoved && (AllowMultiSpawn || !SkipSoloSpawnRemoveCheck);

        Name color;
        if (SetMatchCategoryToLastDamageAppliedMatchCategory)
            color = stage.model.GetProperty(Property::LastMatchCategoryDamageApplied, self);
        if (SetMatchCategoryToSpawnerBlockerMatchCategory)
            color = stage.model.GetProperty(Property::BlockerMatchCategory, self);
        // A count of 0 or less skips the search and ends in the same return as a goal that isn't
        // found.
        const GameObjective* objective = count < 1 ? nullptr : FindObjective(color, stage.objectives);
        if (!objective) return;
        // Tokens already on their way count as if they had arrived. With a quota of 10, progress 8
        // and 2 pending, nothing is sent; with 1 pending, 9 < 10 lets the spawn through. The test
        // is made once, so a count of 3 then sends all three, even past the quota.
        bool isNeeded = !objective->IsMet() && objective->Progress + Pending(self, color, stage) < objective->Quota;
        // Time attack goals go on taking tokens after the quota.
        if (!objective->IsTimeAttack && !isNeeded) return;

        SpawnObjectiveTokenActionData spawn{
            .spawnedEntityData = {SpawnedTemplateId, self.GridIndices, {{Property::SpawnType, SpawnType}}},
            .spawnerEntity = self,
            .objectiveID = objective->ID,
            .takesVisibleTokenFromSpawner = TakesVisibleTokenFromSpawner,
            .damagedBlockerMatchCategory = color,
            .timeToAdd = objective->AdditionalTimeSeconds};
        // Without either colour flag the property is left off altogether, instead of being added
        // with an empty name.
        if (HasColor()) spawn.spawnedEntityData.Properties.push_back({Property::BlockerMatchCategory, color});
        auto score = resolver.GetScore(SpawnedTemplateId.ToText() + SpawnType.ToText(), ScoreType::TokenCreated);
        // Counts down so that the last token is the one with count == 1. For 3 tokens of a removed
        // spawner the final mark is false, false, true.
        for (; count > 0; --count) {
            spawn.isFinalSpawnFromThisSpawner = isLast && count == 1;
            stage.AddResolutionAction(spawn, score);
        }
    }

    bool HasColor() const {
        return SetMatchCategoryToLastDamageAppliedMatchCategory || SetMatchCategoryToSpawnerBlockerMatchCategory;
    }

    static int CalculateMultiSpawn(const GridEntity& self, bool isRemoved, const GridResolutionStage& stage) {
        // The removal counts as one hit and each transformation as another, less the tokens
        // already sent in this stage. Two transformations and a removal give 3; with one token
        // sent before, 2 are left. The subtraction keeps a second call from paying for the same
        // hits again, and the result may be 0 or lower.
        int count = isRemoved;
        for (auto& transformed : stage.All<EntityTransformedData>()) count += transformed.entity == self;
        for (auto& spawn : stage.All<SpawnObjectiveTokenActionData>()) count -= spawn.spawnerEntity == self;
        return count;
    }

    const GameObjective* FindObjective(Name color, const GameObjectiveModel& objectives) const {
        // What the new token will look like, for comparison with the goals' entries.
        const GridEntityPropertyData own[] = {{Property::SpawnType, SpawnType},
                                              {Property::BlockerMatchCategory, color}};
        auto isWanted = [&](const GridEntityData& entry) {
            if (entry.TemplateID != SpawnedTemplateId) return false;
            bool result = true;  // as the last of these properties says
            // Only property types found in own are compared, and each comparison overwrites the
            // one before. An entry whose SpawnType differs but whose later BlockerMatchCategory
            // agrees is therefore wanted, and so is one with neither property.
            for (const GridEntityPropertyData& property : entry.Properties)
                for (const GridEntityPropertyData& data : own)
                    if (property.type == data.type) result = property == data;
            return result;
        };
        // The goals' order matters: the first fitting one is taken, even if it is already met and
        // a later one is not.
        for (const GameObjective& objective : objectives.Objectives)
            if ((objective.Type == CollectSpawnedTokens || objective.Type == TimeAttackScore)
                && std::ranges::any_of(objective.Entries(), isWanted))
                return &objective;
        return nullptr;
    }

    // Such tokens from other spawners that are on their way.
    int Pending(const GridEntity& self, Name color, const GridResolutionStage& stage) const {
        // Counts only what this stage holds, and leaves out the spawner's own tokens.
        int count = 0;
        for (auto& spawn : stage.All<SpawnObjectiveTokenActionData>())
            count += spawn.spawnerEntity != self
                     && std::ranges::all_of(spawn.spawnedEntityData.Properties, [&](auto& property) {
                            // The SpawnType must agree. The colour matters only when this spawner
                            // sets one itself, and other properties are ignored, so a token
                            // without any of these counts as pending too.
                            if (property.Is(Property::SpawnType)) return property.value == PropertyValue(SpawnType);
                            return !HasColor() || !property.Is(Property::BlockerMatchCategory)
                                   || property.value == PropertyValue(color);
                        });
        return count;
    }
};
}

void AddSpawningActions(GridActionTypes& types) {
    types.Add<GridActionSpawnToken>(GridEntityActionType::SpawnToken);
    types.Add<GridActionRotateAndSpawn>(GridEntityActionType::RotateAndSpawn);
    types.Add<GridActionSpawnObjectiveToken>(GridEntityActionType::SpawnObjectiveToken);
}
