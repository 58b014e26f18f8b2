/*
 * Turns the movement records of a stage into falls that look like one motion, although each stage
 * has its own action. ShowFall carries speed and distance from stage to stage in the builder's
 * maps, and lowers the speed if the entity has paused or follows a slower one. When the entity
 * will not move on in the next stage, a landing is added and CloseGaps shifts its earlier falls so
 * that they join up. While playing, FallMotion gives the position and FallAnimationController
 * picks the clips. Timings must be calculated before the speed ahead is asked for, since that
 * compares start times.
 */
#include "Falls.h"

#include "Movements.h"
#include "game/playback/templates/ViewRecords.h"

// ---- Motion ----

FallMotion::FallMotion(const PlaybackSettings& settings, float distance, float initialVelocity)
    : distance(distance),
      initialVelocity(initialVelocity),
      acceleration(settings.fallingAcceleration),
      maxVelocity(settings.fallingMaxVelocity),
      timeToMaxVelocity((maxVelocity - initialVelocity) / acceleration) {
    // The distance covered until top speed is the mean speed times the time. From rest with
    // acceleration 10 and top speed 10 that is 5 * 1 = 5 cells. The acceleration is a divisor and
    // must be above 0.
    float accelerated = (initialVelocity + maxVelocity) / 2 * timeToMaxVelocity;
    if (distance <= accelerated) {
        // A short fall ends before top speed, so its end speed follows from v² = v0² + 2as: one
        // cell from rest at acceleration 10 ends at about 4.47 after 0.447 seconds. A fall of 8
        // cells takes 1 second for the first 5 and 0.3 for the other 3.
        float velocityAtEnd = std::sqrt(initialVelocity * initialVelocity + 2 * acceleration * distance);
        duration = (velocityAtEnd - initialVelocity) / acceleration;
    } else
        duration = timeToMaxVelocity + (distance - accelerated) / maxVelocity;
}

float FallMotion::FractionAt(float elapsed) const {
    // Start and end are the same place then, and the division below would fail.
    if (distance == 0) return 0;
    float accelerating = std::min(timeToMaxVelocity, elapsed);
    // Accelerated part plus the part at top speed: for 8 cells from rest with both settings at 10,
    // after 1.2 seconds this is 5 + 2 = 7, so the fraction is 0.875. The clamp holds the view at
    // its end if time runs over.
    float covered = initialVelocity * accelerating + acceleration * accelerating * accelerating / 2
                    + maxVelocity * std::max(0.0f, elapsed - timeToMaxVelocity);
    return std::clamp(covered / distance, 0.0f, 1.0f);
}

// ---- Clips ----

FallAnimationController::FallAnimationController(const PlaybackSettings& settings, PlaybackBuilder::FallingInfo before,
                                                 float distance)
    : settings(settings),
      animationIndex((std::size_t)before.distance),
      fallingDistance(distance),
      velocity(before.velocity) {}

const ViewClip* FallAnimationController::ClipNow(const TokenAnimFallingInfo& info) const {
    // The index counts cells fallen since the entity last rested, earlier stages included. With
    // three clips, cells 0 to 2 have their own, and from cell 3 on the idle clip plays.
    return animationIndex < info.fallingAnimation.size() ? info.fallingAnimation[animationIndex]
                                                         : info.fallingIdleAnimation;
}

void FallAnimationController::AddSegment() {  // as long as it takes to cross the next cell
    // The speed first gains what the previous segment added, up to the maximum. From rest at
    // acceleration 10 the first cell takes 0.447 seconds and the second 0.185, so the second ends
    // at 0.632, just as in one fall of two cells.
    velocity = std::min(settings.fallingMaxVelocity, velocity + segmentTime * settings.fallingAcceleration);
    segmentTime = FallMotion(settings, 1, velocity).duration;
    segmentEnd += segmentTime;
}

void FallAnimationController::Start(GridEntityView& view) {
    if (auto* info = view.Record<TokenAnimFallingInfo>()) view.PlayAnimationClip(ClipNow(*info));
    AddSegment();
}

void FallAnimationController::Update(GridEntityView& view, float elapsed) {
    auto* info = view.Record<TokenAnimFallingInfo>();
    // Once the clips for single cells are used up, the idle clip keeps playing and there is
    // nothing more to switch.
    if (!info || animationIndex >= info->fallingAnimation.size() || elapsed < segmentEnd) return;
    // Must come before the index changes, because ClipNow depends on it.
    view.RemoveAnimationClip(ClipNow(*info));
    ++animationIndex;
    // No new clip starts after the last cell: with a distance of 2 one starts after the first
    // cell, but not after the second.
    if (float(++cellsCrossed) < fallingDistance) view.PlayAnimationClip(ClipNow(*info), true);
    AddSegment();
}

// ---- Falls ----

static float DistanceOf(CoordinateOffset offset) { return float(std::max(std::abs(offset.x), std::abs(offset.y))); }

static GridIndexList Moved(const GridIndexList& cells, CoordinateOffset offset) {
    GridIndexList moved;
    for (GridIndex cell : cells) moved.push_back(cell + offset);
    return moved;
}

FallWithGravity::FallWithGravity(StagePlayback& stage, const EntityMovementData& movement,
                                 PlaybackBuilder::FallingInfo before, float previousFallingEndTime)
    : IGridViewAction(GridViewActionType::FallWithGravity, movement.entity),
      motion(stage.settings, DistanceOf(movement.offset), before.velocity),
      isFirstFall(before.distance == 0),
      gridView(stage.gridView),
      model(stage.stage.model),
      destinations(Moved(Entity.GridIndices, movement.offset)),
      clips(stage.settings, before, motion.distance),
      startPosition(GridView::CalculatePositionForEntity(Entity, model)),
      endPosition(startPosition + Vec2(float(movement.offset.x), float(movement.offset.y))),
      gap{float(std::ranges::max(destinations, {}, &GridIndex::y).y) + 0.5f,
          float(std::ranges::min(Entity.GridIndices, {}, &GridIndex::y).y) - 0.5f},
      previousFallingEndTime(previousFallingEndTime) {
    // The distance is the larger of the two offsets, so a diagonal step of (1, -1) takes as long
    // as a straight fall of one cell.
    Duration = motion.duration;
}

// Of the one that is leaving the cell which this one falls into.
const MappedTimeModel::TimeWindow* FallWithGravity::FallAhead(const MappedTimeModel& timeModel) const {
    auto* latest = timeModel.TryGetLatestTimeWindowOfViewActionTypeAtGridIndices(destinations, GridViewActionType);
    auto isLeft = [&](GridIndex cell) {
        // A large entity may fall into cells that it holds itself; those do not count as left by
        // another. The lambda reads latest, which is why the null check below stands in front of
        // it.
        return !Contains(Entity.GridIndices, cell) && Contains(latest->Owner->Entity.GridIndices, cell);
    };
    return latest && std::ranges::any_of(destinations, isLeft) ? latest : nullptr;
}

float FallWithGravity::VelocityAhead(const MappedTimeModel& timeModel) const {
    constexpr float together = 0.05f;  // seconds
    auto* ahead = FallAhead(timeModel);
    // INFINITY means no limit. A fall that starts clearly earlier or later does not bind this one;
    // one that starts within 0.05 seconds does, so that the two do not run into each other.
    if (!ahead || std::abs(ahead->Owner->StartTime - StartTime) >= together) return INFINITY;
    // The cast holds because FallAhead asks for windows of this action type only.
    return static_cast<const FallWithGravity*>(ahead->Owner)->motion.initialVelocity;
}

void FallWithGravity::CalculateViewTimings(const MappedTimeModel& timeModel) {
    static constexpr GridViewActionTypes excluded = {GridViewActionType::SpawnBubbleToken};
    StartTime = std::max(previousFallingEndTime, timeModel.GetSynchronizedTime(Entity.GridIndices, excluded));

    if (auto* ahead = FallAhead(timeModel)) {
        // Starts together with the fall ahead and need not wait until it has ended, so a column
        // moves as one. Without a fall ahead, the destination must be free first.
        StartTime = std::max(StartTime, ahead->StartTime);
        return;
    }

    // A large one falls past gaps, and waits for what lies below them too.
    std::vector<GridIndex> cells(destinations.begin(), destinations.end());
    auto isGap = [&](GridIndex cell) { return model.FindAt(cell, GridEntityRuleID::AppliesGap) != nullptr; };
    // Every round moves the whole shape down one row until it touches no gap. With rows 5 and 6 as
    // destination and a gap in row 5, it goes to rows 4 and 5, then to 3 and 4, so rows 3 to 5 are
    // waited for as well.
    if (Entity.MultiCell())
        for (GridIndexList below = destinations; std::ranges::any_of(below, isGap);) {
            below = Moved(below, {0, -1});
            for (GridIndex cell : below)
                if (gridView.Layout().IsValidCoordinate(cell)) cells.push_back(cell);
        }
    StartTime = std::max(StartTime, timeModel.GetSynchronizedTime(cells, excluded));
}

void FallWithGravity::ApplyViewTimings(MappedTimeModel& timeModel) {
    // The cells it leaves get a window of no length: they are free as soon as the fall starts, and
    // through this entry the next one above finds it in FallAhead.
    timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, 0, *this);
    timeModel.SetTimeAtGridIndices(destinations, StartTime, Duration, *this);
}

void FallWithGravity::Start() {
    view = gridView.GetGridEntityView(Entity);
    if (!view) return;
    view->ClaimMovement(PlaybackCounter);
    // A landing clip from an earlier fall may still be on the view and would mix with the falling
    // clips.
    if (auto* info = view->Record<TokenAnimFallingInfo>())
        for (auto& landing : info->landingAnimation) view->RemoveAnimationClip(landing);
    clips.Start(*view);
}

void FallWithGravity::Update(float elapsed) {
    if (!view) return;
    // The gap lies between the top edge of the destination and the bottom edge of the start:
    // falling from row 5 to row 2 gives 2.5 to 4.5. For a single cell both values are equal, so
    // nothing lies between.
    Place(startPosition + (endPosition - startPosition) * motion.FractionAt(elapsed), gap);
    clips.Update(*view, elapsed);
}

void FallWithGravity::Place(Vec2 position, GridEntityView::Heights hidden) {
    if (!view || !view->IsMovedBy(PlaybackCounter)) return;
    auto place = [&](GridEntityView& each) {
        each.SetTokenLocalPosition(position);
        each.hidden = hidden;
    };
    place(*view);
    // Linked views get the very same place and hidden band, so they stay together with the main
    // view.
    for (auto& linked : view->linkedViews)
        if (linked) place(*linked);
}

std::string FallWithGravity::ToString() const {
    return fmt::format("{}, Distance:{}, FirstFall:{}, InitialVelocity:{}", IGridViewAction::ToString(),
                       motion.distance, isFirstFall, motion.initialVelocity);
}

// ---- Landing ----

MovementLanding::MovementLanding(StagePlayback& stage, const GridEntity& entity, CoordinateOffset offset)
    : IGridViewAction(GridViewActionType::MovementLanding, entity),
      gridView(stage.gridView),
      offset(offset) {
    auto* view = gridView.GetGridEntityView(entity);
    auto* info = view ? view->Record<TokenAnimFallingInfo>() : nullptr;
    if (info && !info->landingAnimation.empty()) landing.clip = info->landingAnimation[0];
    Duration = landing.clip.Length();
}

void MovementLanding::CalculateViewTimings(const MappedTimeModel& timeModel) {
    // The entity still holds the cells from before the fall, so the offset is added to wait at the
    // cells where it comes to rest.
    StartTime =
        timeModel.GetSynchronizedTime(Moved(Entity.GridIndices, offset), {GridViewActionType::SpawnBubbleToken});
}

void MovementLanding::Start() {
    auto* view = gridView.GetGridEntityView(Entity);
    auto* info = view ? view->Record<TokenAnimFallingInfo>() : nullptr;
    if (!info || view->IsMovedAfter(PlaybackCounter)) return;  // the next tap has taken its ground away
    view->RemoveAnimationClip(info->fallingIdleAnimation);
    // Which clip played last depends on how far it fell, so all of them are removed.
    for (auto& falling : info->fallingAnimation) view->RemoveAnimationClip(falling);
    landing.Start(view);
}

void MovementLanding::Finish() { landing.Finish(); }

std::string MovementLanding::ToString() const {
    return fmt::format("{}, Offset:({}, {}), Duration:{}", IGridViewAction::ToString(), offset.x, offset.y, Duration);
}

static void CloseGaps(StagePlayback& stage, NumericID entity, float landing) {
    auto& batch = stage.builder.batch;
    auto moveUpTo = [&](GridViewActionType type, auto moved) {
        for (auto& action : std::views::reverse(batch)) {
            if (action->GridViewActionType != type || action->Entity.ID != entity) continue;
            // Actions are only moved later. With falls of 0.2 at 1.0 and at 1.5 and a landing at
            // 1.7, the second stays, and the first moves to 1.3 so that it ends as the second
            // begins.
            if (action->EndTime() < landing) {
                action->StartTime = landing - action->Duration;
                moved(*action);
            }
            landing = action->StartTime;
        }
    };
    // The falls go first: they leave in landing the start of the earliest one, and the spawn is
    // then moved up to that.
    moveUpTo(GridViewActionType::FallWithGravity, [](auto&) {});
    moveUpTo(GridViewActionType::SpawnEntity, [&](IGridViewAction& spawn) {  // what it replaces leaves as it comes
        auto replaced = std::ranges::find_if(batch, [&](auto& action) {
            // A sync key of 0 pairs nothing, so an unkeyed spawn does not drag along an unrelated
            // removal.
            return spawn.SyncKey != 0 && action->SyncKey == spawn.SyncKey
                   && action->GridViewActionType == GridViewActionType::RemoveEntity;
        });
        if (replaced != batch.end()) (*replaced)->StartTime = spawn.StartTime;
    });
}

void AddLanding(StagePlayback& stage, int syncKey, const GridEntity& entity, CoordinateOffset offset) {
    // The landing has to be added first, as its start is the time up to which the gaps are closed.
    CloseGaps(stage, entity, stage.Add<MovementLanding>(syncKey, entity, offset).StartTime);
}

// ---- Records ----

static bool FallsOnFrom(StagePlayback& stage, const GridEntity& entity, float time) {
    auto& batch = stage.builder.batch;
    auto before = std::ranges::find_if(batch, [&](auto& action) {
        return action->GridViewActionType == GridViewActionType::FallWithGravity && action->Entity == entity
               && action->StageIndex == stage.index - 1;
    });
    // With no fall in the stage before there is no pause to find, so the result is true. Otherwise
    // the earlier fall must end where this one starts, within a small tolerance for rounding.
    return before == batch.end() || std::abs((*before)->EndTime() - time) < 1e-5f;
}

static void ShowFall(StagePlayback& stage, const Filed<EntityMovementData>& movement) {
    PlaybackBuilder& builder = stage.builder;
    std::uint32_t id = movement.entity.ID.Value;
    auto known = builder.m_currentFallingInfoPerGridEntity.find(id);
    PlaybackBuilder::FallingInfo info{stage.settings.fallingMinVelocity, 0};
    if (known != builder.m_currentFallingInfoPerGridEntity.end()) info = known->second;
    // Creates an entry of 0 for an entity not seen before, which holds nothing back.
    float previousEnd = builder.m_fallngEndTimesPerGridEntity[id];

    // This first fall serves to find the start time. Motion and clips are fixed when it is built,
    // so a lower speed needs a new one; the start does not depend on the speed and comes out the
    // same.
    auto fall = std::make_shared<FallWithGravity>(stage, movement, info, previousEnd);
    fall->CalculateViewTimings(stage.timeModel);
    // It may have stopped in between, or run into a slower one.
    float limit = FallsOnFrom(stage, movement.entity, fall->StartTime) ? fall->VelocityAhead(stage.timeModel) : 0;
    // A pause gives the limit 0, so it starts again from rest. A carried speed of 6 behind one
    // that starts at 4 becomes 4. The distance is kept in both cases, so the clips go on where
    // they were.
    if (limit < info.velocity) {
        info.velocity = limit;
        fall = std::make_shared<FallWithGravity>(stage, movement, info, previousEnd);
    }
    stage.Add(movement.SyncKey, fall);
    info = {fall->motion.VelocityAtEnd(), info.distance + fall->motion.distance};
    builder.m_fallngEndTimesPerGridEntity[id] = fall->EndTime();
    // The carried speed and distance are for a fall that goes on. One that comes to rest gives
    // them up and gets its landing.
    if (!stage.WillEntityMoveInNextStage(movement.entity)) {
        info = {};
        AddLanding(stage, movement.SyncKey, movement.entity, movement.offset);
    }
    builder.m_currentFallingInfoPerGridEntity[id] = info;
}

void AddFallViews(RecordViews& views) {
    views.Add<EntityMovementData>([](StagePlayback& stage, auto& movement) {
        // Movements with a cause other than these three add no view here.
        if (movement.cause == EntityMovementCause::GravityCascade || movement.cause == EntityMovementCause::GravityFall)
            ShowFall(stage, movement);
        else if (movement.cause == EntityMovementCause::LeapTo)
            AddLeap(stage, movement);
    });
}
