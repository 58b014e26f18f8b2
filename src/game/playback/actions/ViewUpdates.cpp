// Views that change without moving: icons, lids, containers, what bounces or is switched off.
#include "SmallActions.h"

#include "game/playback/templates/MovementRecords.h"
#include "game/playback/views/CoveringTileController.h"
#include "game/playback/views/EntityViewContainer.h"
#include "game/playback/views/TokenIconController.h"
#include "game/playback/views/ViewTransformationController.h"

namespace {
// ---- Icons and glow ----

using Type = GridViewActionType;
// Ties a change to the start of the first spawn, fall, removal or claim on its cells, instead of
// waiting for these to be over. It is used only for groups that ask for it with
// shouldTriggerAtStartOfFallOrRemove.
static const CompatibleGridViewActionsInformation withFirstMove{
    true,
    CompatibleGridViewActionMode::IsInList,
    CompatibleGridViewActionFindOrder::First,
    CompatibleGridViewActionScheduleTime::Start,
    {Type::SpawnEntity, Type::FallWithGravity, Type::RemoveEntity, Type::ClaimTokenRemovedObjective}};

// Common timing for changes to a group of tokens, which all happen at one moment. Derived classes
// add what Start does and may choose another time.
class UpdateTokenGroup : public IGridViewAction {
public:
    UpdateTokenGroup(Type type, StagePlayback& stage, const TokenGroupData& group)
        : IGridViewAction(type),
          gridView(stage.gridView),
          group(group),
          nextModel(stage.nextModel) {
        // The cells of all entities in one list, so that the group gets a single start time and
        // not one for each token.
        for (const GridEntity& entity : group.groupGridEntities)
            cells.insert(cells.end(), entity.GridIndices.begin(), entity.GridIndices.end());
    }
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        // The related cells can hold the change back, but they are not booked by it:
        // ApplyViewTimings uses the group's own cells alone.
        std::vector<GridIndex> all = cells;
        all.insert(all.end(), group.relatedGridIndicesForTiming.begin(), group.relatedGridIndicesForTiming.end());
        // Must come after earlier icon changes as well as after what moves on the cells: with
        // icons at 1.2 and cells at 0.9 it starts at 1.2.
        StartTime = std::max(
            timeModel.GetUpdateIconSynchronizedTime(cells),
            timeModel.GetSynchronizedTime(all, group.shouldTriggerAtStartOfFallOrRemove ? &withFirstMove : nullptr));
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        // Moves on only the icon time, which is kept apart from the time windows. A later icon
        // change queues behind this one, yet no window is booked for the cells.
        timeModel.SetUpdateIconTimeAtGridIndices(cells, StartTime);
    }

protected:
    GridView& gridView;
    // The group and the model are held by reference and read again in Start, so both have to live
    // until the action has played.
    const TokenGroupData& group;
    const GridEntityModel& nextModel;
    std::vector<GridIndex> cells;
};

// Changes icons at the first of three times that applies: with a boost before the game, hidden in
// a shuffle, or at the common time of the group.
class UpdateTokenIcon : public UpdateTokenGroup {
public:
    UpdateTokenIcon(StagePlayback& stage, const TokenGroupData& group, std::uint64_t dataCounter)
        : UpdateTokenGroup(Type::UpdateTokenIconAction, stage, group),
          dataCounter(dataCounter) {}
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        // The shuffle is looked at only when there is no boost. Either time replaces the common
        // one entirely, so earlier icon changes are not waited for.
        if (auto time = WithBoost(timeModel).or_else([&] { return DuringShuffle(timeModel); }))
            StartTime = *time;
        else
            UpdateTokenGroup::CalculateViewTimings(timeModel);
    }
    void Start() override {
        for (const GridEntity& entity : group.groupGridEntities) {
            auto* view = gridView.GetGridEntityView(entity);
            auto icon = view ? view->Object().Get<TokenIconController>() : nullptr;
            // Taken from the next model, since the icon has to fit the token as it will be. Tokens
            // without a category, a view or an icon are passed over.
            auto category = nextModel.TryGetProperty(Property::MatchCategory, entity);
            if (icon && category) icon->TryUpdateIconWithSpecialTokenID(group.specialTokenName, dataCounter, *category);
        }
    }

private:
    std::optional<float> WithBoost(const MappedTimeModel& timeModel) const {
        if (!group.isPreGameBoostReplacement) return std::nullopt;
        // Searched at the related cells, where the boost transforms something, and not at the
        // cells of the group. Without such a window the other times are tried.
        auto* boost = timeModel.TryGetLatestTimeWindowOfViewActionTypeAtGridIndices(group.relatedGridIndicesForTiming,
                                                                                    Type::PreGameBoostTransformEntity);
        return boost ? std::optional(boost->StartTime) : std::nullopt;
    }
    // Where nobody sees it: halfway, or when all tokens are in the bowl.
    std::optional<float> DuringShuffle(const MappedTimeModel& timeModel) const {
        if (!group.isShuffleRelated) return std::nullopt;
        // A shuffle move from 2.0 to 3.0 puts the change at 2.5.
        if (auto* move = timeModel.TryGetLastTimeWindowOfViewActionTypeAtGridIndices(cells, Type::MoveByShuffle))
            return (move->StartTime + move->EndTime) / 2;
        static constexpr GridIndex corner;  // that a ceremony books
        auto* ceremony =
            timeModel.TryGetLastTimeWindowOfViewActionTypeAtGridIndices({&corner, 1}, Type::ShuffleCeremony);
        if (!ceremony) return std::nullopt;
        auto* controller = gridView.GetGridEntityView(ceremony->Owner->Entity);
        auto* info = controller ? controller->Record<ShuffleCeremonyController>() : nullptr;
        // A ceremony that starts at 1.0 and takes 1.5 to gather the tokens puts the change at 2.5.
        // Without the controller's record it happens as the ceremony starts.
        return ceremony->StartTime + (info ? info->tokenToShuffleTimings.TotalDuration() : 0);
    }

    const std::uint64_t dataCounter;
};

// Switches the idle glow of a group, at the common time of the base class. A group with a special
// token name glows and one without a name stops glowing, so the same action serves for both.
class UpdateSpecialsGlowAction : public UpdateTokenGroup {
public:
    UpdateSpecialsGlowAction(StagePlayback& stage, const TokenGroupData& group)
        : UpdateTokenGroup(Type::UpdateSpecialsGlowAction, stage, group) {}
    void Start() override {
        // A view has to grant the change before its glow is touched; one that refuses is left as
        // it is.
        for (const GridEntity& entity : group.groupGridEntities)
            if (auto* view = gridView.GetGridEntityView(entity); view && view->TryClaimChange(*this))
                CombineAnimationInformation::SetIdleGlowEnabled(*view, !group.specialTokenName.empty());
    }
};

// ---- Lids and containers ----

class UpdateCoveringTileAction : public IGridViewAction {
public:
    // Keeps the record by reference, because the source cells are needed for timing and the new
    // health only in Start.
    UpdateCoveringTileAction(StagePlayback& stage, const CoveringTileEntityUpdateData& update)
        : IGridViewAction(Type::UpdateCoveringTileAction, update.entity),
          gridView(stage.gridView),
          update(update) {}
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        // The lid waits for its own cells and also for those the hit came from: with 0.8 and 1.1
        // it changes at 1.1.
        StartTime = std::max(timeModel.GetSynchronizedTime(Entity.GridIndices),
                             timeModel.GetSynchronizedTime(update.sourceGridIndices));
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, 0, *this);
    }
    void Start() override {
        auto* view = gridView.GetGridEntityView(Entity);
        // The change is claimed only if there is a view, and the controller is fetched only once
        // the claim is granted.
        if (auto lid = view && view->TryClaimChange(*this) ? view->Object().Get<CoveringTileController>() : nullptr)
            lid->RefreshVisual(Entity, update.newHealth);
    }

private:
    GridView& gridView;
    const CoveringTileEntityUpdateData& update;
};

// Puts the view of one entity into the container of another. It needs both views and a container
// on the outer one, or else it does nothing.
class CopyEntityViewToContainer : public InstantChange {
public:
    CopyEntityViewToContainer(StagePlayback& stage, const CopyEntityViewToContainerData& captured)
        : InstantChange(Type::CaptureEntityInContainer, captured.entity),
          gridView(stage.gridView),
          inner(captured.internalEntity) {}
    void Start() override {
        // Looked up as the action starts, not when it is made, so that views exchanged in between
        // are found in their present form.
        auto *view = gridView.GetGridEntityView(Entity), *innerView = gridView.GetGridEntityView(inner);
        if (auto container = view && innerView ? view->Object().Get<EntityViewContainer>() : nullptr)
            container->UpdateContainedEntity(*innerView);
    }

private:
    GridView& gridView;
    const GridEntity inner;
};

// ---- Clips ----

// It gives way under what lands on it.
class CushionFall : public IGridViewAction {
public:
    // Takes only the clip from the view, for its length is needed before Start. Without a record
    // the clip stays empty.
    CushionFall(StagePlayback& stage, const CushionFallViewData& landings)
        : IGridViewAction(Type::CushionFall, landings.entity),
          gridView(stage.gridView),
          cells(landings.gridIndexes) {
        auto* view = gridView.GetGridEntityView(Entity);
        if (auto* info = view ? view->Record<TokenAnimCushionInfo>() : nullptr)
            bounce.clip = info->cushionFallAnimation;
    }
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        // With no clip or no landing there is nothing to time, and times[0] below needs at least
        // one entry.
        if (!bounce.clip || cells.empty()) return;
        std::vector<float> times;
        for (GridIndex cell : cells) times.push_back(timeModel.AtGridIndex(cell));
        // Sorted so that the first landing sets the start, whatever order the cells came in.
        std::ranges::sort(times);
        StartTime = times[0];
        Duration = bounce.clip.Length();
        for (float time : times)
            if (time - StartTime >= Duration) Duration += time - StartTime + bounce.clip.Length();
    }
    void Start() override { bounce.Start(gridView.GetGridEntityView(Entity)); }
    void Finish() override { bounce.Finish(); }

private:
    GridView& gridView;
    const std::vector<GridIndex> cells;
    PlayedClip bounce;
};

class DisableSpawnerToken : public IGridViewAction {
public:
    // One action switches off all spawners of the record together, so it has a list of cells and
    // views and no entity of its own.
    DisableSpawnerToken(StagePlayback& stage, const DisableSpawnerActionData& disabled)
        : IGridViewAction(Type::GravitySyncNullAction) {
        for (const GridEntity& entity : disabled.entitiesToDisable) {
            // Added before the view is checked, so a spawner without a view still counts for the
            // start time.
            cells.push_back(entity.Origin());
            auto* view = stage.gridView.GetGridEntityView(entity);
            if (!view) continue;
            views.push_back(view);
            auto* info = view->Record<TokenAnimSpawnerDisableInfo>();
            // The first clip with a length sets the time for all: after one of 0.5, one of 0.8 no
            // longer changes it, and every view goes idle at 0.5.
            if (info && Duration == 0) Duration = info->disableAnimation.Length();
        }
    }
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        StartTime = timeModel.GetSynchronizedTime(cells);
    }
    void Start() override {
        ForEach([](GridEntityView& view, const TokenAnimSpawnerDisableInfo* info) {
            // Done even for views without a record, which have no clip to play but must not
            // transform any more either.
            if (auto states = view.Object().Get<ViewTransformationController>()) states->DisableTransformations();
            if (info) view.PlayAnimationClip(info->disableAnimation);
        });
    }
    void Finish() override {
        ForEach([](GridEntityView& view, const TokenAnimSpawnerDisableInfo* info) {
            if (!info) return;
            // The disabling clip is taken off before the idle one starts, which then stays on the
            // view.
            view.RemoveAnimationClip(info->disableAnimation);
            view.PlayAnimationClip(info->disabledIdle);
        });
    }

private:
    // Passes the record on even if it is null, so each callback has to check it. Empty views are
    // left out here.
    void ForEach(auto change) {
        for (auto& view : views)
            if (view) change(*view, view->Record<TokenAnimSpawnerDisableInfo>());
    }
    std::vector<Ref<GridEntityView>> views;
    std::vector<GridIndex> cells;
};

// ---- Cells ----

class RemoveEntityIndices : public IGridViewAction {
public:
    // Shrinks an entity that loses some of its cells while the rest of it stays.
    RemoveEntityIndices(StagePlayback& stage, const RemovedIndicesData& removed)
        : IGridViewAction(Type::RemoveEntityIndices, removed.entity),
          gridView(stage.gridView),
          removed(removed) {}
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        auto* view = gridView.GetGridEntityView(Entity);
        auto* schedule = view ? view->Record<TokenAnimRemovalTimingSchedulerInfo>() : nullptr;
        // Waits only for the cells that are lost. The view's template may bring its own rule for
        // how to fit in with other actions.
        StartTime = timeModel.GetSynchronizedTime(removed.removedIndices,
                                                  schedule ? &schedule->claimOrRemoveScheduleTiming : nullptr);
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        // Books all cells of the entity, not just the lost ones, because the whole view changes
        // its size and place.
        float blocked = BlockingDuration(gridView.GetGridEntityView(Entity), *this, 0);
        timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, blocked, *this);
    }
    void Start() override {
        auto* view = gridView.GetGridEntityView(Entity);
        if (!view) return;
        GridIndexList left;
        for (GridIndex cell : Entity.GridIndices)
            if (!Contains(removed.removedIndices, cell)) left.push_back(cell);
        // Compares the number of cells left with those now shown: 2 left of a view of 2 by 2
        // shrinks it, but 4 left changes nothing when it already shows 2 by 1.
        if (float(left.size()) >= view->Cells().x * view->Cells().y) return;  // a later move has shown more
        // The view is placed by its first remaining cell; when none is left, the entity's origin
        // keeps the position defined.
        view->SetTokenLocalPosition(GridView::PositionOf(left.empty() ? Entity.Origin() : left.front()));
        view->SetCells(left);
    }

private:
    GridView& gridView;
    const RemovedIndicesData& removed;
};
}

// Ties each kind of record to its action. Records with several token groups get one action per
// group, so each group finds its own time.
void AddViewUpdates(RecordViews& views) {
    views.Add<UpdateTokenInfoData>([](StagePlayback& stage, auto& icons) {
        for (const TokenGroupData& group : icons.specialTokenGroups)
            stage.Add<UpdateTokenIcon>(icons.SyncKey, group, icons.DataCounter);
    });
    views.Add<UpdateTokenGroupGlowData>([](StagePlayback& stage, auto& glow) {
        for (const TokenGroupData& group : glow.tokenGlowGroups)
            stage.Add<UpdateSpecialsGlowAction>(glow.SyncKey, group);
    });
    views.Add<CoveringTileEntityUpdateData>(
        [](StagePlayback& stage, auto& update) { stage.Add<UpdateCoveringTileAction>(update.SyncKey, update); });
    views.Add<CopyEntityViewToContainerData>(
        [](StagePlayback& stage, auto& captured) { stage.Add<CopyEntityViewToContainer>(captured.SyncKey, captured); });
    views.Add<CushionFallViewData>(
        [](StagePlayback& stage, auto& landings) { stage.Add<CushionFall>(landings.SyncKey, landings); });
    views.Add<DisableSpawnerActionData>(
        [](StagePlayback& stage, auto& disabled) { stage.Add<DisableSpawnerToken>(disabled.SyncKey, disabled); });
    views.Add<RemovedIndicesData>([](StagePlayback& stage, auto& removed) {
        stage.Add<RemoveEntityIndices>(removed.SyncKey, removed);
        // Only the lost cells are marked, since the entity still stands on the others.
        stage.MarkClearedForGravitySync(removed.removedIndices);
    });
}
