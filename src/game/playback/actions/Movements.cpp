// Entities that move by other means than falling: rows that turn, leaps, shuffles, chains.
#include "Movements.h"

#include "engine/Engine.h"
#include "game/playback/grid/BoardParticles.h"
#include "game/playback/templates/MovementRecords.h"
#include "game/playback/templates/ViewRecords.h"
#include "game/playback/views/TokenAnimLinkedEntitiesInfo.h"
#include "game/playback/views/TokenFreezeController.h"
#include "game/playback/views/ViewTransformationController.h"

namespace {
// Views that slide from where they are to a place, unless another movement has taken them since.
class Slide {
public:
    // The view is a Ref and is tested before each use, since it may be gone before the slide ends.
    struct Sliding {
        Ref<GridEntityView> view;
        Vec2 start, end;
        const ViewClip* clip;
    };
    std::vector<Sliding> all;

    // The pushing entity's record sets the speed, the curve and the clips for all the views that
    // slide with it. If it has no view or no such record, info stays null and the defaults apply.
    Slide(GridView& gridView, const GridEntity& mover) {
        auto* view = gridView.GetGridEntityView(mover);
        info = view ? view->Record<RowTokenMovingViewController>() : nullptr;
        isFlipped = view && view->isMirrored;
    }
    const RowTokenMovingViewController* info;  // of the one that pushes
    bool isFlipped;                            // it pushes to the right
    // The owner has to copy its own counter here before the first Claim; both owners do it in
    // CalculateViewTimings.
    int playbackCounter = 0;
    // Without a record a slide takes half a second.
    float Duration() const { return info ? info->tokenMoveTime : 0.5f; }

    // Claiming may not succeed, so the answer is read back from the view. A false result means
    // that the view must be left alone.
    bool Claim(GridEntityView* view) const {
        if (!view) return false;
        view->ClaimMovement(playbackCounter);
        return view->IsMovedBy(playbackCounter);
    }
    // The start is where the view is at this moment, so whoever wants another start must move the
    // view before the call, as Teleport does.
    void Add(GridEntityView& view, Vec2 end, const ViewClip* clip) {
        all.push_back({&view, view.GetTokenLocalPosition(), end, clip});
        view.PlayAnimationClip(clip);
    }
    void Update(float elapsed) {
        // A duration of zero counts as arrived, which avoids the division. Otherwise 0.25 of 0.5
        // seconds gives 0.5, which the curve may then bend. The clamp comes after the curve, so a
        // curve that overshoots can't carry a view past its end.
        float part = Duration() > 0 ? elapsed / Duration() : 1;
        if (info && info->tokenMoveVelocityCurve) part = info->tokenMoveVelocityCurve->At(part, 0);
        for (Sliding& each : all) Place(each, std::clamp(part, 0.0f, 1.0f));
    }
    void Finish() {
        // The last Update may fall short of the end, so each view is put there exactly. The clip
        // is removed even if another movement has taken the view, because this slide started it.
        for (Sliding& each : all) {
            Place(each, 1);
            if (each.view) each.view->RemoveAnimationClip(each.clip);
        }
    }

private:
    void Place(Sliding& each, float part) const {
        // The claim is checked at every step, so a newer movement can take over in the middle
        // without the two pulling the view back and forth.
        if (each.view && each.view->IsMovedBy(playbackCounter))
            each.view->SetTokenLocalPosition(each.start + (each.end - each.start) * part);
    }
};

class FixedEntityGroupMovement : public IGridViewAction {
public:
    // The model gives the places before the move and nextModel the entities after it; both, like
    // the movement record, are held by reference and must outlive the action.
    FixedEntityGroupMovement(StagePlayback& stage, const FixedEntityGroupMovementData& movement)
        : IGridViewAction(GridViewActionType::FixedEntityGroupMovement, movement.sourceEntity),
          gridView(stage.gridView),
          model(stage.stage.model),
          nextModel(stage.nextModel),
          movement(movement),
          slide(gridView, Entity) {
        Duration = slide.Duration();
        DoesBlockMoreGridResolving = true;
        // Both the cells that are left and those that are entered count for the timings. In a row
        // that turns, a cell can be in the list twice, once as a start and once as a destination.
        for (const GroupMovementData& group : movement.movementGroups)
            cells.insert(cells.end(), {group.StartIndex, group.DestinationIndex});
    }
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        // This has to be set before Start, where the views are claimed with it.
        slide.playbackCounter = PlaybackCounter;
        StartTime = timeModel.GetSynchronizedTime(cells);
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        // The board can be blocked for a different time than the views slide, if the record says
        // so.
        float blocked = slide.info ? slide.info->durationToBlockBoardFor : Duration;
        timeModel.SetTimeAtGridIndices(cells, StartTime, blocked, *this);
    }
    void Start() override {
        for (const GroupMovementData& group : movement.movementGroups) StartGroup(group);
    }
    void Update(float elapsed) override { slide.Update(elapsed); }
    void Finish() override {
        // The views reach their ends before the copies and overlays go, and the links are set up
        // last, when everything is in place.
        slide.Finish();
        for (auto& [view, copy] : teleported) {
            if (view && slide.info) view->RemoveAnimationClip(slide.info->teleportAppearTokenAnim);
            if (copy) copy->Object().Destroy();
        }
        for (auto& overlay : overlays)
            if (overlay) overlay->Object().Destroy();
        JoinAnew();
    }

private:
    // Linked views that were carried along get their links from the next model, since their
    // neighbours may have changed. Only entities whose origin is in one of the moved cells are
    // looked at.
    void JoinAnew() {
        for (const GridEntity& entity : nextModel.Entities()) {
            auto* view = Contains(cells, entity.Origin()) ? gridView.GetGridEntityView(entity) : nullptr;
            if (auto joined = view ? view->Object().Get<TokenAnimLinkedEntitiesInfo>() : nullptr)
                joined->Setup(entity, nextModel);
        }
    }
    void StartGroup(const GroupMovementData& group) {
        // All entities of a group share one offset, so an entity that covers several cells moves
        // as a whole.
        CoordinateOffset offset = group.DestinationIndex - group.StartIndex;
        // Each group gets at most one overlay of each kind. A flag that starts as true means that
        // none is wanted; without a record both do, which also keeps the null info from being read
        // below. If an entity yields no overlay, the next one in the group tries.
        bool hasStaticOverlay = !slide.info, hasMovingOverlay = !slide.info || group.IsTeleporting;
        for (const GridEntity& entity : group.Entities) {
            auto* view = gridView.GetGridEntityView(entity);
            if (!slide.Claim(view)) continue;
            // The end is reckoned from the model and not from the view, so a view that is slightly
            // out of place still arrives exactly: a place at x 2 with an offset of 1 ends at 3.
            Vec2 end = GridView::CalculatePositionForEntity(entity, model) + Vec2(float(offset.x), float(offset.y));
            // The overlay starts at the view's own x but at the height of the destination.
            Vec2 start = {view->GetTokenLocalPosition().x, end.y};
            auto* own = view->Record<RowTokenMovingViewController>();
            // The static overlay gets the same start and end, so it stands still, while the moving
            // one travels with the entity. An entity's own record takes precedence over that of
            // the pusher.
            if (!hasStaticOverlay)
                hasStaticOverlay = TryAddOverlay(
                    own ? own->selfTileStaticEffectOverlay : slide.info->tileStaticEffectOverlay, start, start);
            if (!hasMovingOverlay)
                hasMovingOverlay = TryAddOverlay(
                    own ? own->selfTileMovingEffectOverlay : slide.info->tileMovingEffectOverlay, start, end);
            // The teleport must come before the slide is added: the view is then already at its
            // end, so the slide begins and ends there and nothing is seen to cross the board.
            if (group.IsTeleporting) Teleport(*view, end);
            // A frozen entity is still carried along, but without its own moving clip.
            slide.Add(*view, end, own && !TokenFreezeState::IsFrozen(*view) ? own->selfMoveAnimClip.clip : nullptr);
        }
    }
    // It is there at once, while a copy vanishes where it was.
    void Teleport(GridEntityView& view, Vec2 end) {
        // The copy is made before the view is moved, so that it stays behind at the old place.
        GridEntityView& copy = gridView.CopyEntityView(view);
        teleported.emplace_back(&view, &copy);
        view.SetTokenLocalPosition(end);
        // Without a record there is no clip to vanish with, so the copy is hidden at once. It is
        // still in the list and is destroyed in Finish.
        if (!slide.info) return copy.SetVisible(false);
        view.PlayAnimationClip(slide.info->teleportAppearTokenAnim);
        copy.PlayAnimationClip(slide.info->teleportDisappearTokenAnim);
    }
    bool TryAddOverlay(const ViewRef& look, Vec2 start, Vec2 end) {
        if (!look) return false;
        GridEntityView& overlay = SpawnView(gridView, *look, start);
        overlay.isMirrored = slide.isFlipped;
        // It is listed before the claim, so that Finish destroys it even if it never slides.
        overlays.push_back(&overlay);
        if (slide.Claim(&overlay)) slide.Add(overlay, end, nullptr);
        return true;
    }

    GridView& gridView;
    const GridEntityModel &model, &nextModel;
    const FixedEntityGroupMovementData& movement;
    std::vector<GridIndex> cells;
    Slide slide;
    std::vector<std::pair<Ref<GridEntityView>, Ref<GridEntityView>>> teleported;  // with their copies
    std::vector<Ref<GridEntityView>> overlays;
};

// It would push, but something holds the row.
class RowMoverBump : public IGridViewAction {
public:
    // The place is the entity's own in the model, with no offset. A view at rest there slides from
    // its place to the same place, so only the clip shows the effort, and one that was displaced
    // is brought back.
    RowMoverBump(StagePlayback& stage, const RowMoverBumpData& bump)
        : IGridViewAction(GridViewActionType::RowMoverBump, bump.sourceEntity),
          gridView(stage.gridView),
          slide(gridView, Entity),
          place(GridView::CalculatePositionForEntity(Entity, stage.stage.model)) {
        Duration = slide.Duration();
    }
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        slide.playbackCounter = PlaybackCounter;
        StartTime = timeModel.GetSynchronizedTime(Entity.GridIndices);
    }
    void Start() override {
        auto* view = gridView.GetGridEntityView(Entity);
        if (!slide.Claim(view)) return;
        // A frozen mover gets no clip, though it is still claimed and slid.
        bool struggles = slide.info && !TokenFreezeState::IsFrozen(*view);
        slide.Add(*view, place, struggles ? slide.info->selfFailToMoveAnimClip.clip : nullptr);
    }
    void Update(float elapsed) override { slide.Update(elapsed); }
    void Finish() override { slide.Finish(); }

private:
    GridView& gridView;
    Slide slide;
    const Vec2 place;
};

void Land(GridEntityView& view) {
    // Only the first of the landing clips is used; a view without a falling record, or with an
    // empty list, lands without one. The view must exist, so callers check it.
    auto* info = view.Record<TokenAnimFallingInfo>();
    if (info && !info->landingAnimation.empty()) view.PlayAnimationClip(info->landingAnimation[0]);
}

// ---- Leaps ----

class LeapingMove : public IGridViewAction {
public:
    // The leap's length and path are fixed here from the view as it is when the stage is planned.
    // Without a curve record the path stays empty and the leap goes in a straight line.
    LeapingMove(StagePlayback& stage, const EntityMovementData& movement)
        : IGridViewAction(GridViewActionType::LeapToTarget, movement.entity),
          gridView(stage.gridView),
          target(Entity.Origin() + movement.offset),
          start(GridView::CalculatePositionForEntity(Entity, stage.stage.model)),
          end(start + Vec2(float(movement.offset.x), float(movement.offset.y))) {
        auto* view = gridView.GetGridEntityView(Entity);
        if (auto* info = view ? view->Record<LeapAnimationInformation>() : nullptr)
            way = BezierFlight(info->curveData, start, end);
        // One second is used when no next state can be found.
        Duration = LengthOfNextState(view, Entity, stage.nextModel).value_or(1);
    }
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        // Normally it waits for the target cell. If the same entity has a change of state filed at
        // its origin, the start of the first such window replaces that time, even if it is
        // earlier, so that leap and change run together.
        StartTime = timeModel.GetSynchronizedTime({&target, 1});
        for (auto& window : timeModel.GetAllTimeWindowsAt(Entity.Origin()))
            if (window.Owner->GridViewActionType == GridViewActionType::TransformEntity
                && window.Owner->Entity == Entity) {  // it changes while it leaps
                StartTime = window.StartTime;
                break;
            }
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        // The target is taken until it lands, but the cell that it leaves only gets a window of no
        // length, so it needn't wait for the landing.
        timeModel.SetTimeAtGridIndex(target, StartTime, Duration, *this);
        timeModel.SetTimeAtGridIndex(Entity.Origin(), StartTime, 0, *this);
    }
    void Start() override {
        view = gridView.GetGridEntityView(Entity);
        if (view) view->ClaimMovement(PlaybackCounter);
    }
    void Update(float elapsed) override {
        float part = Duration > 0 ? elapsed / Duration : 1;
        // Without a curve the position is a plain blend of start and end: halfway through, it is
        // the midpoint.
        Place(way ? way->At(part) : start + (end - start) * part);
    }
    void Finish() override {
        Place(end);
        // The landing clip plays even if another movement has claimed the view and Place did
        // nothing.
        if (view) Land(*view);
    }

private:
    // It leaps as long as it takes to come to its next state.
    static std::optional<float> LengthOfNextState(const GridEntityView* view, const GridEntity& entity,
                                                  const GridEntityModel& next) {
        // An entity that is not in the next model has no properties there to compare with, so this
        // is checked before they are read.
        auto states = view && next.TryGet(entity) ? view->Object().Get<ViewTransformationController>() : nullptr;
        if (!states) return {};
        // The first entry that fits decides, so the order of the entries matters when several fit.
        for (auto& state : states->settings.entries)
            if (state.properties.Fit(next.Properties(entity))) return states->SpawnClipOf(state).Length();
        return {};
    }
    void Place(Vec2 position) {
        // If the claim is lost, the linked views are left alone as well; they follow only while
        // this leap moves the main view.
        if (!view || !view->IsMovedBy(PlaybackCounter)) return;
        view->SetTokenLocalPosition(position);
        for (auto& linked : view->linkedViews)
            if (linked) linked->SetTokenLocalPosition(position);
    }
    GridView& gridView;
    const GridIndex target;
    const Vec2 start, end;
    std::optional<BezierFlight> way;
    Ref<GridEntityView> view;
};

// ---- Shuffles ----

class MoveByShuffle : public IGridViewAction {
public:
    // Every move of a shuffle gets the same earliest start and the same centre from
    // AddShuffleMoves, and exactly one of them is the first.
    MoveByShuffle(StagePlayback& stage, const EntityMovementData& movement, const ShuffleAnimationSettings& shuffle,
                  float minStartTime, Vec2 centre, bool isFirst)
        : IGridViewAction(GridViewActionType::MoveByShuffle, movement.entity),
          gridView(stage.gridView),
          shuffle(shuffle),
          minStartTime(minStartTime),
          centre(centre),
          end(GridView::CalculatePositionForEntity(Entity, stage.stage.model)
              + Vec2(float(movement.offset.x), float(movement.offset.y))),
          isFirst(isFirst) {
        Duration = shuffle.MovementDuration;
        DoesBlockMoreGridResolving = true;
    }
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        // The shared start is only a lower bound; a move whose cells are busy for longer begins
        // later.
        StartTime = std::max(minStartTime, timeModel.GetSynchronizedTime(Entity.GridIndices));
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, Duration, *this);
    }
    void Start() override {
        // The sound and the particles belong to the whole shuffle, so one move plays them for all.
        // This comes before the view is looked up, so they play even if that entity has no view.
        if (isFirst) {
            if (!shuffle.ShuffleAudioEventName.empty()) Engine::Current().sounds.Play(shuffle.ShuffleAudioEventName);
            gridView.Emit(shuffle.shufflePFX, {centre, {}, 0, nullptr});
        }
        view = gridView.GetGridEntityView(Entity);
        if (!view) return;
        view->ClaimMovement(PlaybackCounter);
        // The path begins where the view is seen now, not at its place in the model, so that it
        // doesn't jump.
        start = view->GetTokenLocalPosition();
    }
    void Update(float elapsed) override { Place(shuffle.PositionAt(elapsed, start, end, centre)); }
    void Finish() override {
        Place(end);
        if (view) Land(*view);
    }

private:
    void Place(Vec2 position) {
        if (view && view->IsMovedBy(PlaybackCounter)) view->SetTokenLocalPosition(position);
    }
    GridView& gridView;
    const ShuffleAnimationSettings& shuffle;
    const float minStartTime;
    const Vec2 centre, end;
    const bool isFirst;
    Vec2 start;
    Ref<GridEntityView> view;
};

// ---- Chains ----

class Scroll : public IGridViewAction {
public:
    Scroll(StagePlayback& stage, const EntityScrollData& scroll)
        : IGridViewAction(GridViewActionType::ScrollEffect, scroll.entity),
          gridView(stage.gridView) {
        auto* view = gridView.GetGridEntityView(Entity);
        // If there is no spawn record, the clip stays empty and its length is used as the duration
        // all the same.
        if (auto* info = view ? view->Record<TokenAnimChainSpawnInfo>() : nullptr)
            clip = info->ScrollClip(scroll.scrollCount, scroll.isScrollBlocked);
        Duration = clip.Length();
    }
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        StartTime = timeModel.GetSynchronizedTime(Entity.GridIndices);
    }
    void Start() override {
        if (auto* view = gridView.GetGridEntityView(Entity)) view->PlayAnimationClip(clip);
    }
    void Finish() override {
        // The view is looked up anew and not kept from Start, as it may have gone in the meantime.
        if (auto* view = gridView.GetGridEntityView(Entity)) view->RemoveAnimationClip(clip);
    }

private:
    GridView& gridView;
    ClipRef clip;
};
}

static bool IsShuffle(const EntityMovementData& movement) {
    return movement.cause == EntityMovementCause::Shuffle || movement.cause == EntityMovementCause::ShuffleSwirl;
}

void AddShuffleMoves(StagePlayback& stage) {
    // The first pass finds the box around all the cells that are shuffled, and the second adds the
    // moves around its centre. Cells at (1, 2) and (4, 0) give a box from (1, 0) to (4, 2), whose
    // centre is (2.5, 1).
    std::optional<Rect> bounds;
    for (auto& movement : stage.stage.All<EntityMovementData>())
        if (IsShuffle(movement))
            for (GridIndex cell : movement.entity.GridIndices) {
                // For the first cell there is no box yet, so both corners start at the cell itself
                // and not at zero, which would pull the box towards the origin.
                Vec2 place = GridView::PositionOf(cell), min = bounds ? bounds->Min() : place,
                     max = bounds ? bounds->Max() : place;
                bounds = Rect::Between({std::min(min.x, place.x), std::min(min.y, place.y)},
                                       {std::max(max.x, place.x), std::max(max.y, place.y)});
            }
    // No box means no shuffle in this stage, so there is nothing to add.
    if (!bounds) return;
    // This is read once, before any move is added. Read inside the loop, it could already include
    // the moves before, and they would run one after another instead of together.
    float start = stage.timeModel.MaxTime();
    bool isFirst = true;
    // The exchange hands true to the first move that is added and false to the rest.
    for (auto& movement : stage.stage.All<EntityMovementData>())
        if (IsShuffle(movement))
            stage.Add<MoveByShuffle>(movement.SyncKey, movement,
                                     movement.cause == EntityMovementCause::Shuffle
                                         ? stage.settings.shuffleSettignsNormal
                                         : stage.settings.shuffleSettingsSwirl,
                                     start, bounds->Center(), std::exchange(isFirst, false));
}

void AddLeap(StagePlayback& stage, const Filed<EntityMovementData>& movement) {
    stage.Add<LeapingMove>(movement.SyncKey, movement);
}

// Shuffles and leaps are not registered here, as they share one record type with other movements.
// They are added through AddShuffleMoves and AddLeap.
void AddMovementViews(RecordViews& views) {
    views.Add<FixedEntityGroupMovementData>(
        [](StagePlayback& stage, auto& movement) { stage.Add<FixedEntityGroupMovement>(movement.SyncKey, movement); });
    views.Add<RowMoverBumpData>([](StagePlayback& stage, auto& bump) { stage.Add<RowMoverBump>(bump.SyncKey, bump); });
    views.Add<EntityScrollData>([](StagePlayback& stage, auto& scroll) { stage.Add<Scroll>(scroll.SyncKey, scroll); });
}
