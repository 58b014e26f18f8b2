// New entities drop in from above, or grow where they stand.
#include "CollectedIcons.h"
#include "Falls.h"
#include "game/playback/templates/MovementRecords.h"
#include "game/playback/templates/ViewRecords.h"

namespace {
// Has two modes, chosen by whether the record has a spawn direction. With one, the entity drops in
// along a FallMotion; without one, it grows in place with a clip. The view is made hidden in the
// constructor, from the model of the next stage, and shown in Start.
class SpawnEntity : public IGridViewAction {
public:
    SpawnEntity(StagePlayback& stage, const EntitySpawnData& spawned)
        : IGridViewAction(GridViewActionType::SpawnEntity, spawned.entity),
          gridView(stage.gridView),
          match3UI(stage.match3UI),
          settings(stage.settings),
          dropsIn(spawned.spawnDirection),
          chainSpawner(spawned.chainSpawn ? spawned.spawner : GridEntity()),
          endPosition(GridView::CalculatePositionForEntity(Entity, stage.nextModel)),
          view(gridView.CreateEntityView(Entity, stage.nextModel)) {
        if (!view) return;
        view->SetVisible(false);
        // Needs the view, so it must stay behind the test above.
        if (!dropsIn) clip = GetSpawnAnimation(spawned);
        // Takes the column one step back against the spawn direction. For an origin of (3, 5) and
        // a direction of (1, -1) that is cell (2, 6), so the token starts in column 2. The first
        // difference keeps the offset of a large entity from its origin.
        if (dropsIn)
            startColumn = endPosition - GridView::PositionOf(Entity.Origin())
                          + GridView::PositionOf(
                              Entity.Origin() - GridLayout::GetCoordinateOffsetFromDirection(*spawned.spawnDirection));
    }

    std::optional<FallMotion> motion;  // of those that drop in

    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        if (!dropsIn) {
            // A chain smashes what is in its way, instead of waiting for that.
            StartTime = timeModel.GetSynchronizedTime(chainSpawner ? chainSpawner.GridIndices : Entity.GridIndices);
            Duration = clip.Length();
            return;
        }
        using enum ::GridViewActionType;
        StartTime = std::max(
            FollowOthers(timeModel),
            timeModel.GetSynchronizedTime(Entity.GridIndices, {SpawnBubbleToken, SpawnEntity, FallWithGravity}));
        // FollowOthers has to run first, as it may raise offsetY. Only the column's x is used; the
        // height comes from the spawn line.
        startPosition = {startColumn.x, gridView.TokenSpawnLocationY + offsetY};
        // Measured in height alone: from 9.5 down to 4 it is 5.5, even if the token also moves
        // sideways.
        motion.emplace(settings, std::abs(startPosition.y - endPosition.y), settings.fallingMinVelocity);
        clips.emplace(settings, PlaybackBuilder::FallingInfo{}, motion->distance);
        Duration = motion->duration;
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        // Only drops take up time in their cells. An entity that grows leaves the model as it was.
        if (dropsIn) timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, Duration, *this);
    }
    void Start() override {
        if (!view) return;
        view->ClaimMovement(PlaybackCounter);
        view->SetVisible(true);
        view->PlayAnimationClip(clip);
        if (!dropsIn) return PlaceIcon(match3UI.TryCreateInGameCollectedIcon(Entity.GridEntityTemplateID), *view);
        clips->Start(*view);
        // For an end at y 7 this covers everything from 7.5 upwards, so the token comes into sight
        // as it crosses the upper edge of its cell. Finish lifts it again.
        view->hidden = {endPosition.y + 0.5f, INFINITY};
    }
    void Update(float elapsed) override {
        if (!view || !motion) return;
        // Another action may have taken over the movement. The position is then left to that one,
        // while the clips below go on.
        if (view->IsMovedBy(PlaybackCounter))
            view->SetTokenLocalPosition(startPosition + (endPosition - startPosition) * motion->FractionAt(elapsed));
        clips->Update(*view, elapsed);
    }
    void Finish() override {
        if (!view) return;
        if (dropsIn && view->IsMovedBy(PlaybackCounter)) view->SetTokenLocalPosition(endPosition);
        view->RemoveAnimationClip(clip);
        view->hidden = {};
    }
    std::string ToString() const override {
        return fmt::format("{}, Distance:{}", IGridViewAction::ToString(), motion ? motion->distance : 0);
    }

private:
    // A chain spawner's own clip comes first, picked by scroll and delay count. Next come thrown
    // tokens with their first landing clip, and then the regular spawn clip. Whatever is missing
    // gives an empty clip.
    ClipRef GetSpawnAnimation(const EntitySpawnData& spawned) const {
        using enum EntitySpawnContext;
        auto* spawner = spawned.chainSpawn ? gridView.GetGridEntityView(spawned.spawner) : nullptr;
        if (auto* chain = spawner ? spawner->Record<TokenAnimChainSpawnInfo>() : nullptr)
            return chain->SpawnClip(spawned.chainScrollCount, spawned.chainSpawnDelayCount);
        if (spawned.SpawnContext == RotarySpawner || spawned.SpawnContext == SpawnToken) {  // it was thrown there
            auto* landing = view->Record<TokenAnimFallingInfo>();
            return landing && !landing->landingAnimation.empty() ? landing->landingAnimation[0] : ClipRef();
        }
        auto* info = view->Record<TokenAnimSpawnInfo>();
        return info ? info->spawnAnimation : ClipRef();
    }

    // Right behind the one before it in the column, or as soon as the column gives way.
    float FollowOthers(const MappedTimeModel& timeModel) {
        using enum ::GridViewActionType;
        auto latest = [&](::GridViewActionType type) {
            return timeModel.TryGetLatestTimeWindowOfViewActionTypeAtGridIndices(Entity.GridIndices, type);
        };
        auto *spawn = latest(GridViewActionType::SpawnEntity), *fall = latest(FallWithGravity);
        // The spawn counts as the latest if no fall began after it, or if that fall is merely the
        // spawned entity falling on.
        bool isSpawnLatest = spawn && (!fall || fall->StartTime <= spawn->StartTime || IsSpawnFallingOn(*spawn, *fall));
        // Sets off together with the fall that empties the column, or at 0 if nothing has moved
        // there.
        if (!isSpawnLatest) return fall ? fall->StartTime : 0;
        float distance = settings.spawnSpacing + 1;
        // Waits until the one before has fallen far enough: a spacing of 0.2 means the time for a
        // fall of 1.2 from the minimum speed.
        if (!settings.spawnSpacingConstantWhenFalling)
            return spawn->StartTime + FallMotion(settings, distance, settings.fallingMinVelocity).duration;
        // Starts at the same moment but higher up, adding to the offset of the one before: 1.2,
        // then 2.4, then 3.6. The cast relies on each window of this type being owned by this
        // class.
        offsetY = distance + static_cast<const class SpawnEntity&>(*spawn->Owner).offsetY;
        return spawn->StartTime;
    }
    static bool IsSpawnFallingOn(const MappedTimeModel::TimeWindow& spawn, const MappedTimeModel::TimeWindow& fall) {
        // The same entity, with its fall beginning where the spawn ends. The small tolerance
        // absorbs rounding of the float times.
        return fall.Owner->Entity == spawn.Owner->Entity && std::abs(fall.StartTime - spawn.EndTime) < 1e-5f
               && !static_cast<const FallWithGravity&>(*fall.Owner).isFirstFall;
    }

    GridView& gridView;
    Match3UI& match3UI;
    const PlaybackSettings& settings;
    const bool dropsIn;
    const GridEntity chainSpawner;
    Vec2 startPosition, endPosition, startColumn;
    Ref<GridEntityView> view;
    ClipRef clip;
    std::optional<FallAnimationController> clips;
    float offsetY = 0;  // above the line from which new tokens come
};

void ShowSpawn(StagePlayback& stage, const Filed<EntitySpawnData>& spawned) {
    auto& spawn = stage.Add<SpawnEntity>(spawned.SyncKey, spawned);
    // The motion is set while timings are calculated, so Add must have done that before it
    // returns. Entities that grow have none, and need neither an end time nor a landing.
    if (!spawn.motion) return;
    std::uint32_t id = spawned.entity.ID.Value;
    stage.builder.m_fallngEndTimesPerGridEntity[id] = spawn.EndTime();
    // If it moves on in the next stage, its final speed and distance are kept for that and no
    // landing is added. Otherwise it lands here.
    if (stage.WillEntityMoveInNextStage(spawned.entity))
        stage.builder.m_currentFallingInfoPerGridEntity[id] = {spawn.motion->VelocityAtEnd(), spawn.motion->distance};
    else
        AddLanding(stage, spawned.SyncKey, spawned.entity, {});
}
}

void AddSpawnViews(RecordViews& views) {
    views.Add<EntitySpawnData>([](StagePlayback& stage, auto& spawned) { ShowSpawn(stage, spawned); });
}
