/*
 * Turns the stages of one move into a batch of timed view actions for the director. Stages are
 * handled in order, and an action finds its start among the bookings in the MappedTimeModel and
 * then books its own cells, so the order of adding decides the timing. Gravity sync groups live in
 * the builder across stages: damage opens them, clearing fills in their times, and their release
 * makes falls wait for the last cleared cell.
 */
#include "PlaybackBuilder.h"

#include "game/playback/actions/Movements.h"
#include "game/playback/actions/SmallActions.h"
#include "game/playback/effects/IOnRemoveAction.h"
#include "game/playback/views/TokenAnimLinkedEntitiesInfo.h"

// Does not reset timeModel, so whatever is booked there already holds back the new actions. The
// move needs at least one stage when falls are carried over, as their entities are looked up in
// the first.
void PlaybackBuilder::Build(Stages moveStages, const std::optional<PlayerInputActionData>& input,
                            MappedTimeModel& timeModel) {
    stages = std::make_shared<Stages>(std::move(moveStages));
    // Before InitializePlayback, which sets back to 0 the clock that tells how much of the old
    // falls has passed.
    CarryFallsOver(timeModel);
    m_currentFallingInfoPerGridEntity.clear();
    m_gravitySyncGroups.clear();

    director.PlaybackSpeedMultiplier = gridView.playbackSpeed = settings.playbackSpeed;
    director.InitializePlayback();
    timeModel.CurrentPlaybackCounter = ++director.CurrentPlaybackCounter;
    if (input && !input->AnySucceeded()) AddFailedInput(*input);
    bool isWhole = true;
    for (int i = 0; i < (int)stages->size(); ++i) {
        timeModel.CurrentPlaybackCounter = ++director.CurrentPlaybackCounter;
        bool isShown = false;
        // isShown is set by the result of Populate, so it stays false if that throws.
        Guard("showing a stage", [&] { isShown = StagePlayback(*this, stages, i, timeModel).Populate(); });
        isWhole &= isShown;
    }
    // The views are corrected when the playback is complete, and only one with an action ever is.
    if (!isWhole) batch.push_back(std::make_shared<IGridViewAction>(GridViewActionType::NullViewAction));
    director.QueuePlaybackActions(std::exchange(batch, {}));
}

// What still falls has its cell until it has landed, even if it pops on the way: or new tokens would overtake those
// below it.
void PlaybackBuilder::CarryFallsOver(MappedTimeModel& timeModel) {
    float passed = director.CurrentPlaybackTime;
    bool goesOn = director.HasIncompleteActions();
    // If the director has nothing left to play, no fall is still on its way and all are forgotten.
    std::erase_if(m_fallngEndTimesPerGridEntity, [&](auto& fall) { return !goesOn || fall.second <= passed; });
    auto marker = std::make_shared<IGridViewAction>(GridViewActionType::GravitySyncNullAction);
    for (auto& [id, end] : m_fallngEndTimesPerGridEntity) {
        // Turned to the new clock: an end at 3.2 with 2.5 passed becomes 0.7. The changed value
        // stays in the map, so a further tap can subtract from it again.
        end -= passed;
        // An entity that the first stage does not have books nothing.
        if (auto* entity = stages->front()->model.TryGet(NumericID(id)))
            timeModel.SetTimeAtGridIndices(entity->GridIndices, end, 0, *marker);
    }
    timeModel.Keep(std::move(marker));
}

// A tap on joined tokens lets all of them show the failure. The actions go straight into the
// batch, so no start is looked up for them and no cells are booked.
void PlaybackBuilder::AddFailedInput(const PlayerInputActionData& input) {
    if (!input.Entity) return;
    std::vector<GridEntity> tapped = {input.Entity};
    auto* view = gridView.GetGridEntityView(input.Entity);
    if (auto joined = view ? view->Object().Get<TokenAnimLinkedEntitiesInfo>() : nullptr) {
        tapped.clear();
        for (auto* each : joined->GetAllLinkedEntities()) tapped.push_back(each->OriginalGridEntity());
    }
    for (const GridEntity& entity : tapped) batch.push_back(std::make_shared<FailedMove>(gridView, entity));
}

// ---- One stage ----

static const GridResolutionStage* StageAt(const PlaybackBuilder::Stages& stages, int index) {
    return index >= 0 && index < (int)stages.size() ? stages[(std::size_t)index].get() : nullptr;
}

// The move pointer is given away to stages, so what reads *move must be initialised before that
// and what reads *stages after it. The order is that of the declarations in the class. The last
// stage has no next one and takes its own model as nextModel.
StagePlayback::StagePlayback(PlaybackBuilder& builder, std::shared_ptr<const PlaybackBuilder::Stages> move, int index,
                             MappedTimeModel& timeModel)
    : builder(builder),
      timeModel(timeModel),
      stage(*StageAt(*move, index)),
      nextModel(StageAt(*move, index + 1) ? StageAt(*move, index + 1)->model : stage.model),
      index(index),
      stages(std::move(move)),
      previous(StageAt(*stages, index - 1)),
      next(StageAt(*stages, index + 1)),
      staggers(builder.gridView.Layout()) {}

// The order counts: removals are held back first, then cells are released for falls and delays are
// worked out, and only then do the records ask for their times.
bool StagePlayback::Populate() {
    SynchronizeRemovals();
    bool hadGravity = previous
                      && (!previous->All<EntityMovementData>().empty()
                          || std::ranges::any_of(previous->All<EntitySpawnData>(),
                                                 [](auto& spawn) { return spawn.spawnDirection.has_value(); }));
    // The first stage with movements after one without gravity releases all groups, even those
    // with cells that were never marked as cleared. While a fall goes on over several stages this
    // is not repeated.
    if (!hadGravity && HasMovements()) ReleaseGravitySyncGroups(true);
    CalculateStaggers();
    AddShuffleMoves(*this);
    heroChainTime = boostChainTime = timeModel.MaxTime();

    auto& views = RecordViews::All();
    bool isWhole = true;
    for (const ResolutionAction* record : RecordsInOrder()) {
        // With &= the call is made even after an earlier failure, so the remaining records are
        // still shown.
        isWhole &= Guard("showing a record", [&] { views.Show(*this, *record); });
        if (!record->score) continue;
        // The first tokens of a move may add nothing themselves: they go into a special, or fly to a goal.
        float start = builder.batch.empty() ? 0 : builder.batch.back()->StartTime;
        Add<StarBarAction>(record->SyncKey, start, *record->score);
    }
    // Unforced, so a group with cells still to be cleared waits for a later stage.
    ReleaseGravitySyncGroups(false);
    return isWhole;
}

bool StagePlayback::HasMovements() const {
    return !stage.All<EntityMovementData>().empty() || !stage.All<EntitySpawnData>().empty();
}

bool StagePlayback::WillEntityMoveInNextStage(NumericID entity) const {
    return next && std::ranges::any_of(next->All<EntityMovementData>(), [&](auto& movement) {
               return movement.entity.ID == entity;
           });
}

// A spawner goes after the last token that it has released.
std::vector<const ResolutionAction*> StagePlayback::RecordsInOrder() const {
    std::vector<const ResolutionAction*> records;
    for (auto& record : stage.ChronologicalActions()) records.push_back(record.get());
    // With the records removal, token, other, token, the removal is taken out and put behind the
    // second token. Records are compared by address, so All and ChronologicalActions have to give
    // the same objects.
    for (auto& removed : stage.All<EntityRemovedData>()) {
        const ResolutionAction* last = nullptr;
        for (auto& spawned : stage.All<SpawnObjectiveTokenActionData>())
            if (spawned.spawnerEntity == removed.entity) last = &spawned;
        if (!last) continue;
        std::erase(records, &removed);
        records.insert(std::ranges::find(records, last) + 1, &removed);
    }
    return records;
}

// ---- Adding ----

void StagePlayback::AddStageViewAction(int syncKey, std::shared_ptr<IGridViewAction> action) {
    action->StageIndex = index;
    action->PlaybackCounter = timeModel.CurrentPlaybackCounter;
    action->SyncKey = syncKey;
    action->move = stages;
    action->CalculateViewTimings(timeModel);
    if (syncKey != 0) {
        auto together = std::ranges::find(synced, syncKey, &Synced::key);
        if (together == synced.end()) together = synced.insert(together, {syncKey, action->StartTime, {}});
        // The latest start counts for all of one key: with 1.0 and then 1.4, both start at 1.4.
        together->start = std::max(together->start, action->StartTime);
        together->actions.push_back(action.get());
        for (IGridViewAction* each : together->actions) each->StartTime = together->start;
    }
    action->ApplyViewTimings(timeModel);
    // Two holders are needed: the model, whose windows point to the action, and the batch, which
    // gives it to the director.
    timeModel.Keep(action);
    builder.batch.push_back(std::move(action));
}

// An instant on some cells, after which others may begin there.
void StagePlayback::AddMarker(GridViewActionType type, std::span<const GridIndex> cells, float time) {
    if (cells.empty()) return;
    auto marker = std::make_shared<IGridViewAction>(type);
    marker->StartTime = time;
    // The marker has no place in the batch and is never played; it exists as a booking, and Keep
    // holds it for that.
    timeModel.SetTimeAtGridIndices(cells, time, 0, *marker);
    timeModel.Keep(std::move(marker));
}

// Puts an instant at the latest time on all cells and goals. A cell free at 1 on a board busy
// until 3 is then free at 3, unless the question excludes NullViewAction.
void StagePlayback::SynchronizeBoard() {
    auto marker = std::make_shared<IGridViewAction>(GridViewActionType::NullViewAction);
    timeModel.SetTimeAtAllGridIndices(timeModel.MaxTime(), 0, *marker);
    timeModel.Keep(std::move(marker));
}

// ---- Removals ----

// What goes, moves or changes in this stage does so after all that happened before, but for falls.
void StagePlayback::SynchronizeRemovals() {
    auto removals = stage.All<EntityRemovedData>();
    // Without removals there is no marker, not even for cells that move or change.
    if (removals.empty()) return;
    std::vector<GridIndex> ignored, cells;
    // Cells hit by an area effect need not wait for the whole board, unless the stage demands it.
    // One such cell is enough to leave out the removed entity that covers it.
    if (!stage.MustSyncAllRemovedEntities)
        for (auto& damage : stage.All<GridDamageData>())
            if (damage.damageType == GridDamageType::AreaEffect)
                ignored.insert(ignored.end(), damage.damagedIndices.begin(), damage.damagedIndices.end());
    auto add = [&](const GridEntity& entity) {
        cells.insert(cells.end(), entity.GridIndices.begin(), entity.GridIndices.end());
    };
    auto isIgnored = [&](GridIndex cell) { return Contains(ignored, cell); };
    for (auto& removed : removals)
        if (std::ranges::none_of(removed.entity.GridIndices, isIgnored)) add(removed.entity);
    for (auto& moved : stage.All<EntityMovementData>()) add(moved.entity);
    for (auto& spread : stage.All<EntitySpreadData>()) add(spread.sourceEntity);
    for (auto& transformed : stage.All<EntityTransformedData>())
        if (transformed.transformType == TransformType::ReplaceEntity) add(transformed.entity);
    using enum GridViewActionType;
    // One time for all these cells, taken from the whole board and the goals. With a pop until 1.5
    // and a fall until 2, it is 1.5.
    AddMarker(WaitForRemoveSyncNullAction, cells,
              timeModel.MaxTimeExcludingViewActionTypes({SpawnEntity, FallWithGravity, GravitySyncNullAction}));
}

// ---- Waves ----

void StagePlayback::CalculateStaggers() {
    std::vector<StaggerDataParameters> waves;
    for (auto& damage : stage.All<GridDamageData>())
        waves.push_back({damage.sourceEntityID, damage.sourceGridIndex, damage.damagedIndices, damage.orderedIndices});
    std::size_t damages = waves.size();
    for (auto& transformed : stage.All<EntityTransformedData>()) {
        // The search begins behind the damage waves, so a source that both damages and transforms
        // gets separate waves. What lies from index damages on is thus known to be a
        // transformation.
        auto known = std::find_if(waves.begin() + damages, waves.end(),
                                  [&](auto& wave) { return wave.sourceEntityID == transformed.sourceEntityID; });
        if (known == waves.end())
            known = waves.insert(known, {transformed.sourceEntityID, transformed.sourceGridIndex, {}, {}});
        // Insertion may move the vector, which is why known is taken anew from insert before it is
        // used here.
        for (GridIndex cell : transformed.entity.GridIndices) known->damagedIndices.push_back(cell);
    }
    auto transforms = [&](NumericID source) {
        return std::any_of(waves.begin() + damages, waves.end(),
                           [&](auto& wave) { return wave.sourceEntityID == source; });
    };

    // Distinct sources in order of appearance: the default case below starts from delays that an
    // earlier source has written.
    std::vector<NumericID> sources;
    for (auto& wave : waves)
        if (!Contains(sources, wave.sourceEntityID)) sources.push_back(wave.sourceEntityID);
    for (NumericID source : sources) {
        std::vector<StaggerDataParameters> group;
        std::ranges::copy_if(waves, std::back_inserter(group),
                             [&](auto& wave) { return wave.sourceEntityID == source; });
        auto* entity = stage.model.TryGet(source);
        auto* view = gridView.GetGridEntityView(source);
        auto* stagger = view ? view->Record<StaggerDataInformation>() : nullptr;
        // A copy that the effect may change, leaving the record of the view as it was. It is
        // declared out here because stagger points to it until the calculation is done.
        std::optional<StaggerDataInformation> adjusted;
        if (auto* effect = stagger ? IOnRemoveAction::Of(view) : nullptr) {
            std::size_t cells = 0;
            for (auto& wave : group) cells += wave.damagedIndices.size();
            effect->OnStaggerDataAboutToBeUsed(adjusted.emplace(*stagger), cells);
            stagger = &*adjusted;
        }
        if (stagger)
            stagger->CalculateStaggerTime(staggers, group, entity ? *entity : GridEntity(), transforms(source));
        else
            for (auto& wave : group) {  // a wave from where another one has just arrived goes on from there
                // If the source cell was reached at 0.3, all cells of this wave get 0.3; without a
                // delay there, they get 0. It is read before the loop, which may overwrite the
                // source cell too.
                float delay = staggers[wave.sourceGridIndex].value_or(0);
                for (GridIndex cell : wave.damagedIndices) staggers[cell] = delay;
            }
    }
}

float StagePlayback::StaggerOf(std::span<const GridIndex> cells) {
    std::optional<float> first;
    for (GridIndex cell : cells)
        if (auto delay = staggers[cell]) first = std::min(first.value_or(*delay), *delay);
    return first.value_or(0);
}

static constexpr GridViewActionTypes notWaitedForByDamage = {
    GridViewActionType::FallWithGravity, GridViewActionType::SpawnEntity, GridViewActionType::GravitySyncNullAction,
    GridViewActionType::SpawnBubbleToken};

void StagePlayback::AddDamage(const GridDamageData& damage) {
    auto freeAt = [&](std::span<const GridIndex> cells) {
        return timeModel.GetSynchronizedTime(cells, notWaitedForByDamage);
    };
    // Damage may list cells where nothing is hurt. A marker is set for the two source cells and
    // for those under a damaged or removed entity.
    auto isHit = [&](GridIndex cell) {
        auto covers = [&](auto& record) { return Contains(record.entity.GridIndices, cell); };
        return cell == damage.sourceGridIndex || cell == damage.alternateSourceGridIndex
               || std::ranges::any_of(stage.All<EntityDamageData>(), covers)
               || std::ranges::any_of(stage.All<EntityRemovedData>(), covers);
    };
    auto* source = stage.model.TryGet(damage.sourceEntityID);
    // A source that is not in the model of the stage holds nothing back.
    float sourceTime = source ? freeAt(source->GridIndices) : 0;
    std::vector<GridIndex> group, cells = damage.damagedIndices;
    std::ranges::stable_sort(cells, {}, &GridIndex::x);
    for (GridIndex cell : cells) {
        if (!isHit(cell)) continue;
        // The wave's delay counts from the time the source entity is free, but no cell is hit
        // before both source cells are free. With the entity free at 1, a delay of 0.2 and a
        // source cell free at 1.5, the time is 1.5.
        float time = std::max(sourceTime + StaggerOf({&cell, 1}), freeAt({&damage.sourceGridIndex, 1}));
        time = std::max(time, freeAt({&damage.alternateSourceGridIndex, 1}));
        AddMarker(GridViewActionType::NullViewAction, {&cell, 1}, time);
        group.push_back(cell);
    }
    if (!damage.skipCreatingGravitySyncGroup.empty() || cells.empty()) return;
    // The sources belong to the group even if not listed as damaged, so that a later blow from one
    // of them finds it.
    for (GridIndex from : {damage.sourceGridIndex, damage.alternateSourceGridIndex})
        if (!Contains(group, from)) group.push_back(from);

    bool isKnown = false;
    // A blow from inside a known group extends it, so falls wait for the whole chain. Cells that
    // had been cleared already count as pending again when they are added once more.
    for (GravitySyncGroup& known : builder.m_gravitySyncGroups)
        if (Contains(known.allIndices, damage.sourceGridIndex)
            || Contains(known.allIndices, damage.alternateSourceGridIndex))
            known.AddExtraIndices(group), isKnown = true;
    if (!isKnown) AddGravitySyncGroup(std::move(group));
}

// ---- Falls into what was cleared ----

void StagePlayback::AddGravitySyncGroup(std::vector<GridIndex> cells) {
    builder.m_gravitySyncGroups.emplace_back().AddExtraIndices(cells);
}

// The clearing action must have booked its cells before this call, or its end is missing from the
// time. Falls and spawns are left out of it, and cells that a group is not waiting for change
// nothing.
void StagePlayback::MarkClearedForGravitySync(std::span<const GridIndex> cells) {
    if (builder.m_gravitySyncGroups.empty()) return;
    float time = timeModel.GetSynchronizedTime(cells, notWaitedForByDamage);
    for (GravitySyncGroup& group : builder.m_gravitySyncGroups) group.MarkGridIndicesCleared(cells, time);
}

// All cells of a group get the latest clearing time: if one is clear at 0.5 and another at 0.9,
// falls into either wait until 0.9. The marker's type is among those that damage and removals do
// not wait for, so they are not delayed by it.
void StagePlayback::ReleaseGravitySyncGroups(bool force) {
    std::erase_if(builder.m_gravitySyncGroups, [&](GravitySyncGroup& group) {
        if (!force && !group.AllIndicesCleared()) return false;
        AddMarker(GridViewActionType::GravitySyncNullAction, group.allIndices, group.syncTime);
        return true;
    });
}
