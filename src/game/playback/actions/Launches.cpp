// Spawners throw tokens: onto the board, or to the goals.
#include "CollectedIcons.h"
#include "ObjectiveFlight.h"
#include "SmallActions.h"
#include "engine/Engine.h"
#include "game/playback/grid/EntityAnimationQueue.h"
#include "game/playback/templates/ViewRecords.h"
#include "game/playback/views/ObjectiveTokenViewQueue.h"
#include "game/playback/views/ViewTransformationController.h"

namespace {
// It looks as the entity does in its state, but the board does not know it.
GridEntityView* CreateFlyingView(const StagePlayback& stage, const GridEntity& entity, const GridEntityData& data) {
    // Its look is taken from the next model, so an entity that has no look there gives a null
    // view, and both launch classes have to cope with a null token.
    auto* look = stage.gridView.LookOf(entity, stage.nextModel);
    if (!look) return nullptr;
    GridEntityView& view = stage.gridView.CreateView(*look, GridView::PositionOf(entity.Origin()));
    // It stays hidden until the action's Start shows it, because views are created while the stage
    // is still being planned.
    view.SetVisible(false);
    if (auto* settings = look->Get<ViewTransformationController::Settings>()) {
        // Attach has to run before the controller is fetched from the view. The state then comes
        // from the properties recorded with the spawn, not from a lookup in the model.
        settings->Attach(view, entity, stage.nextModel);
        auto states = view.Object().Get<ViewTransformationController>();
        GridEntityProperties properties(data.Properties);
        states->RefreshState(states->GetDataForState(properties), properties, true);
    }
    // The caller has to destroy this view; both launch classes do so in Finish.
    return &view;
}

// ---- Onto the board ----

class SpawnBoardToken : public IGridViewAction {
public:
    // All the views and clips are gathered here, since Duration and the timings need their lengths
    // before anything plays. The action keeps a reference to the launch record, which must
    // therefore outlive it.
    SpawnBoardToken(StagePlayback& stage, const SpawnBoardTokenActionData& launch)
        : IGridViewAction(launch.isBubble ? GridViewActionType::SpawnBubbleToken : GridViewActionType::SpawnBoardToken,
                          launch.spawnerEntity),
          gridView(stage.gridView),
          settings(stage.settings),
          launch(launch),
          spawner(gridView.GetGridEntityView(Entity)),
          end(GridView::PositionOf(launch.targetEntityToReplace.Origin())) {
        DoesBlockMoreGridResolving = launch.blockInputUntilResolved();
        auto* info = spawner ? spawner->Record<TokenAnimBoardTokenSpawnerActivateInfo>() : nullptr;
        if (info) activateClip = info->activateAnimation, opening = info->initialPrefabParent;
        // A helper prefab named by the spawner takes precedence; only without one is a view built
        // for the entity that is spawned.
        token = info && info->helperPrefabToSpawn ? &gridView.CreateView(*info->helperPrefabToSpawn, end)
                                                  : CreateViewOfSpawned(stage);
        if (token) token->SetVisible(false);
        flightInfo = token ? token->Record<TokenAnimSpawnOnBoardFromSpawnerInfo>() : nullptr;
        if (flightInfo) {
            // Three clips play in a row: spawn, travel, landing. The end of the first calls
            // TakeOff and the end of the second calls Land. Both callbacks hold this action's
            // address, so it must stay where it is in memory while the queue can run.
            animations = EntityAnimationQueue(token);
            animations.AddAnimation(flightInfo->spawnAnimation).OnAnimationEnded = [this] { TakeOff(); };
            // The travel step is given travelTime, the same number by which Update divides, so the
            // clip and the path end together.
            animations.AddAnimation(flightInfo->travelAnimation, flightInfo->travelTime).OnAnimationEnded = [this] {
                Land();
            };
            animations.AddAnimation(flightInfo->landingAnimation);
        }
        // The longer of the two decides: an activation of 0.5 and a flight of 1.2 give 1.2.
        Duration = std::max(activateClip.Length(), animations.TotalLength());
    }

    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        StartTime =
            timeModel.GetSynchronizedTime(Entity.GridIndices, {::GridViewActionType::SpawnBoardToken}) + launch.delay;
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        // The target cells are taken for the whole flight but the spawner's cells only for its
        // activation clip, and for no time at all if it is a bubble. So the spawner's cells can be
        // free again while the token is still in the air.
        timeModel.SetTimeAtGridIndices(launch.targetEntityToReplace.GridIndices, StartTime, animations.TotalLength(),
                                       *this);
        timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, launch.isBubble ? 0 : activateClip.Length(),
                                       *this);
    }
    void Start() override {
        if (spawner) spawner->PlayAnimationClip(activateClip);
        if (!token || !flightInfo) return;
        // Without a spawner view there is no place to fly from, so the token starts where it ends.
        token->SetTokenLocalPosition(spawner ? spawner->Middle() + opening : end);
        token->SetSortingOrder(GridEntityView::orderInFront);
        token->SetVisible(true);
        animations.Start();
    }
    void Update(float elapsed) override {
        // The queue goes first because it may call TakeOff or Land, which set or clear the path
        // that is read just below. After Land the token keeps its end position, as the path is
        // gone.
        animations.Update(elapsed);
        if (way && token) {
            // The spawn clip's time is taken off first: with a spawn clip of 0.4 and a travelTime
            // of 0.8, an elapsed time of 0.8 gives 0.5. The flight info can't be null here, since
            // a path exists only after TakeOff, which is hooked up only when there is flight info.
            float part = std::min((elapsed - flightInfo->spawnAnimation.Length()) / flightInfo->travelTime, 1.0f);
            if (flightInfo->travelPositionCurve) part = flightInfo->travelPositionCurve->At(part, 0);
            token->SetTokenLocalPosition(way->At(part));
        }
        if (spawner && elapsed >= activateClip.Length()) spawner->RemoveAnimationClip(activateClip);
    }
    void Finish() override {
        // The queue is stopped before the view that it animates is destroyed.
        animations.Stop();
        if (token) token->Object().Destroy();
        auto* info = spawner ? spawner->Record<TokenAnimSpecialsEffectOnTokenInfo>() : nullptr;
        if (!info) return;
        // The effect is shown on whatever view the replaced entity has at this moment; if it has
        // none, only the sound is left.
        if (auto* target = gridView.GetGridEntityView(launch.targetEntityToReplace))
            target->Emit(info->SpawnedPfx.name);
        if (!info->SpawnedSfxEvent.empty()) Engine::Current().sounds.Play(info->SpawnedSfxEvent);
    }

private:
    // One spawner may have several spawns in the stage, so the origin of the cell to be replaced
    // picks the right one. The first match is used, and none gives null.
    GridEntityView* CreateViewOfSpawned(const StagePlayback& stage) const {
        for (auto& spawned : stage.stage.All<EntitySpawnData>())
            if (spawned.spawner == Entity && spawned.entity.Origin() == launch.targetEntityToReplace.Origin())
                return CreateFlyingView(stage, spawned.entity, spawned.entityData);
        return nullptr;
    }
    void TakeOff() {
        if (!token) return;
        Vec2 start = token->GetTokenLocalPosition();
        // The middle column counts as left: a width of 9 gives 4, so a start at 4 is not in the
        // right half but one at 4.5 is.
        bool isRightHalf = start.x > float(gridView.Layout().Width - 1) / 2;
        way = launch.linearMovement ? BezierFlight::Straight(start, end)
                                    : BezierFlight(settings.tokenBezierCurveData, start, end, isRightHalf);
    }
    void Land() {
        way.reset();
        if (token) token->SetTokenLocalPosition(end);
    }

    GridView& gridView;
    const PlaybackSettings& settings;
    // Only a reference to the record in the stage, read again in the timings and in Finish.
    const SpawnBoardTokenActionData& launch;
    Ref<GridEntityView> spawner, token;
    const Vec2 end;
    Vec2 opening;
    ClipRef activateClip;
    const TokenAnimSpawnOnBoardFromSpawnerInfo* flightInfo = nullptr;
    EntityAnimationQueue animations;
    std::optional<BezierFlight> way;  // while it flies
};

// ---- To the goals ----

class SpawnObjectiveToken : public IGridViewAction {
public:
    // The flight exists only if the token has a view and that view has a fly-up record. Without it
    // the token stays hidden, and the action lasts just as long as the spawner's clip.
    SpawnObjectiveToken(StagePlayback& stage, const SpawnObjectiveTokenActionData& launch)
        : IGridViewAction(GridViewActionType::SpawnObjectiveToken, launch.spawnerEntity),
          gridView(stage.gridView),
          match3UI(stage.match3UI),
          launch(launch),
          spawner(gridView.GetGridEntityView(Entity)) {
        if (auto* info = spawner ? spawner->Record<TokenAnimObjectiveTokenSpawnerActivateInfo>() : nullptr)
            activateClip = info->activateAnimation;
        token = CreateFlyingView(stage, launch.spawnedEntity, launch.spawnedEntityData);
        if (auto* info = token ? token->Record<TokenAnimClaimFlyUpInfo>() : nullptr)
            flight.emplace(stage, launch.objectiveID, *info);
        Duration = std::max(activateClip.Length(), flight ? flight->Duration() : 0);
    }
    // It builds on StartTime, so it means something only after CalculateViewTimings has run.
    // Without a flight the hit falls on the start itself.
    float TimeUntilHitObjectiveView() const { return StartTime + (flight ? flight->Duration() : 0); }

    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        StartTime = timeModel.GetSynchronizedTime(Entity.GridIndices, {::GridViewActionType::RemoveEntity});
        // A token that can be seen on the spawner must not leave before the spawner lets go of it.
        // The last one waits for part of the removal, which is added to the start; an earlier one
        // waits for the end of a change, which replaces the start. If no such change is found, the
        // synchronized time stands.
        if (!launch.takesVisibleTokenFromSpawner) return;
        if (launch.isFinalSpawnFromThisSpawner)
            StartTime += TimeUntilRemovalFreesIt(timeModel);
        else if (auto* change = ChangeThatFreesIt(timeModel))
            StartTime = change->EndTime;
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        // The objective's time is never moved back: if it is already at 3.0, a launch at 2.5
        // leaves it at 3.0.
        timeModel.SetTimeForObjective(launch.objectiveID,
                                      std::max(StartTime, timeModel.AtObjective(launch.objectiveID)), *this);
        timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, activateClip.Length(), *this);
    }
    void Start() override {
        if (launch.timeToAdd > 0) match3UI.AddBonusTime(launch.timeToAdd);
        if (launch.timeToAdd > 0 && spawner) PlaceIcon(match3UI.TryCreateBonusTimeIcon(), *spawner);
        if (spawner) spawner->PlayAnimationClip(activateClip);
        if (!token || !flight) return;
        if (spawner) token->SetTokenLocalPosition(spawner->Middle());
        // The queue is needed only when the token was visible on the spawner before; otherwise
        // there is nothing to hand over.
        if (spawner && launch.takesVisibleTokenFromSpawner) queue = spawner->Object().Get<ObjectiveTokenViewQueue>();
        token->SetVisible(true);
        flight->Start(token, PlaybackCounter);
    }
    void Update(float elapsed) override {
        // The spawner may let go of it a frame later.
        if (queue && token && queue->TryHandOver(*token)) queue = nullptr;
        // The flight goes on whether or not the handover has worked yet.
        if (flight) flight->Update(elapsed);
    }
    void Finish() override {
        if (flight) flight->Finish();
        if (spawner) spawner->RemoveAnimationClip(activateClip);
        if (token) token->Object().Destroy();
    }

private:
    float TimeUntilRemovalFreesIt(const MappedTimeModel& timeModel) const {
        auto* info = spawner ? spawner->Record<TokenAnimRemoveSpawnTokenInfo>() : nullptr;
        GridIndex origin = Entity.Origin();
        // If the spawner has a change of state filed at its origin, no removal time is added.
        if (!info
            || timeModel.TryGetLastTimeWindowOfViewActionTypeAtGridIndices({&origin, 1},
                                                                           ::GridViewActionType::TransformEntity))
            return 0;
        return info->GetSpawnTokenClipAndTokenToDisconnect(*spawner, launch.damagedBlockerMatchCategory).first.Length();
    }
    // Each token leaves with a change of its spawner: the first with the first one, and so on.
    const MappedTimeModel::TimeWindow* ChangeThatFreesIt(const MappedTimeModel& timeModel) const {
        auto windows = timeModel.GetAllTimeWindowsAt(Entity.Origin());
        // The enum needs its leading colons as a parameter type, because inside the class the bare
        // name is the member that holds this action's own type.
        auto isOf = [&](::GridViewActionType type) {
            return [this, type](const MappedTimeModel::TimeWindow& window) {
                return window.Owner->GridViewActionType == type && window.Owner->Entity == Entity;
            };
        };
        // The launches of this spawner that are already filed tell how many changes are used up.
        // With two of them, the loop passes over two changes and returns the third. This relies on
        // each launch filing its window in ApplyViewTimings before the next one is calculated.
        auto before = std::ranges::count_if(windows, isOf(GridViewActionType));
        for (auto& window : windows | std::views::filter(isOf(::GridViewActionType::TransformEntity)))
            if (before-- == 0) return &window;
        return nullptr;
    }

    GridView& gridView;
    Match3UI& match3UI;
    const SpawnObjectiveTokenActionData& launch;
    Ref<GridEntityView> spawner, token;
    ClipRef activateClip;
    Ref<ObjectiveTokenViewQueue> queue;  // until it has handed over the token
    std::optional<ObjectiveFlight> flight;
};
}

void AddLaunchViews(RecordViews& views) {
    views.Add<SpawnBoardTokenActionData>(
        [](StagePlayback& stage, auto& launch) { stage.Add<SpawnBoardToken>(launch.SyncKey, launch); });
    views.Add<SpawnObjectiveTokenActionData>([](StagePlayback& stage, auto& launch) {
        // Without a valid objective there is nowhere to fly to, so neither the launch nor the
        // score update is added.
        if (!launch.objectiveID.IsValid()) return;
        auto& action = stage.Add<SpawnObjectiveToken>(launch.SyncKey, launch);
        // The goal counts the token when it arrives, not when it leaves. The launch must be added
        // first, as the time of the hit is read from it.
        stage.Add<UpdateGameObjective>(0,
                                       ClaimedObjectiveData{.entity = launch.spawnedEntity,
                                                            .objectiveID = launch.objectiveID,
                                                            .scoreToAdd = 1,
                                                            .sourceEntity = launch.spawnerEntity},
                                       action.TimeUntilHitObjectiveView());
    });
}
