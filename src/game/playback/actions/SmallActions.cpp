// What needs no more than a moment, or a clip.
#include "SmallActions.h"

#include "game/board/objectives/ISharedEventWithMatchGameObjectives.h"
#include "game/playback/grid/EventObjectiveGridView.h"

// ---- Changes that take no time ----

void InstantChange::CalculateViewTimings(const MappedTimeModel& timeModel) {
    StartTime = timeModel.GetSynchronizedTime(Entity.GridIndices);
}

void InstantChange::ApplyViewTimings(MappedTimeModel& timeModel) {
    // Works the start out again, so that it fits the model as it stands now, even if other actions
    // have written to these cells since the first calculation.
    CalculateViewTimings(timeModel);
    // A length of 0 records the change in the cells without holding them up.
    timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, 0, *this);
}

// ---- Failed taps ----

FailedMove::FailedMove(GridView& gridView, const GridEntity& entity)
    : IGridViewAction(GridViewActionType::FailedMove, entity),
      gridView(gridView) {
    auto* view = gridView.GetGridEntityView(entity);
    auto* info = view ? view->Record<TokenAnimInvalidInputInfo>() : nullptr;
    // Without clips the Duration is left as it was. An empty list has to be turned away here,
    // since the pick below needs at least one clip.
    if (!info || info->failedInputAnimations.empty()) return;
    auto& clips = info->failedInputAnimations;
    // The seed depends on the entity's ID alone: an ID of 7 gives the seed 8 and so the same clip
    // at each failed tap, while other tokens may shake differently.
    shake.clip = clips[RandomNumberProvider(entity.ID.Value + 1).Next(0, (int)clips.size())];  // always the same one
    Duration = shake.clip.Length();
}

// ---- The interface ----

StarBarAction::StarBarAction(StagePlayback& stage, float startTime, int scoreToAdd)
    : IGridViewAction(GridViewActionType::GravitySyncNullAction),
      match3UI(stage.match3UI),
      scoreToAdd(scoreToAdd) {
    StartTime = startTime;
}

UpdateGameObjective::UpdateGameObjective(StagePlayback& stage, const ClaimedObjectiveData& claimed, float startTime)
    : IGridViewAction(GridViewActionType::UpdateGameObjective, claimed.entity),
      match3UI(stage.match3UI),
      claimed(claimed) {
    StartTime = startTime;
}

void UpdateGameObjective::CalculateViewTimings(const MappedTimeModel& timeModel) {
    // 0 stands for no time given, so a start at exactly 0 cannot be asked for. Any other value is
    // kept. Otherwise the later of two times counts: cells free at 1.2 and an objective reached at
    // 2 give 2.
    if (StartTime == 0)
        StartTime =
            std::max(timeModel.GetSynchronizedTime(Entity.GridIndices), timeModel.AtObjective(claimed.objectiveID));
}

void UpdateGameObjective::Start() {
    // A score of 0 or less takes a claim back, and its amount and timeToAdd are not passed on.
    if (claimed.scoreToAdd < 1)
        match3UI.UnclaimObjective(claimed.objectiveID);
    else
        match3UI.ClaimObjective(claimed.objectiveID, claimed.scoreToAdd, claimed.timeToAdd);
}

namespace {
// ---- Live events ----

class AnimateEventObjectiveClaimed : public IGridViewAction {
public:
    // Keeps a reference to the record, which must still exist when Start reads the cells, the
    // value and the event.
    AnimateEventObjectiveClaimed(StagePlayback& stage, const ClaimedEventObjectiveData& claimed)
        : IGridViewAction(GridViewActionType::AnimateEventObjectiveClaimed),
          gridView(stage.gridView),
          claimed(claimed) {}
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        // The start is worked out here and not in CalculateViewTimings, from the same model that
        // is written to in the next step.
        StartTime = timeModel.GetSynchronizedTime(claimed.GridIndices);
        timeModel.SetTimeAtGridIndices(claimed.GridIndices, StartTime, 0, *this);
    }
    void Start() override {
        if (!claimed.Event || !gridView.eventObjectives) return;
        GridIndex middle;
        for (GridIndex cell : claimed.GridIndices) middle.x += cell.x, middle.y += cell.y;
        // Average of the cells in whole numbers: columns 2 and 3 add up to 5 and give 2. An empty
        // list skips the division, which would otherwise be by zero.
        if (int count = (int)claimed.GridIndices.size()) middle.x /= count, middle.y /= count;
        gridView.eventObjectives->InstantiateEventInGameCollectibleView(
            {.GridIndex = middle,
             .Text = fmt::format("+{}", claimed.ValueToPresent),
             .Sprite = claimed.Event->GetInGameCollectionSprite(),
             .Priority = claimed.Event->HasPriorityOnBoard()});
    }

private:
    GridView& gridView;
    const ClaimedEventObjectiveData& claimed;
};

// ---- Looks ----

class ChangeEntityVisibility : public InstantChange {
public:
    ChangeEntityVisibility(StagePlayback& stage, const ChangeEntityVisibilityData& change)
        : InstantChange(GridViewActionType::ChangeEntityVisibility, change.entity),
          gridView(stage.gridView),
          isVisible(change.isVisible) {}
    void Start() override {
        auto* view = gridView.GetGridEntityView(Entity);
        // The claim settles which of several changes to one view counts. If it is refused, the
        // visibility stays as it is.
        if (view && view->TryClaimChange(*this)) view->SetVisible(isVisible);
    }

private:
    GridView& gridView;
    const bool isVisible;
};

// Follows the cells' time for icon updates, not the general one. Unlike a change of visibility it
// makes no claim, so of several actions on one view the last to start decides the order.
class SetSortOrderAction : public IGridViewAction {
public:
    SetSortOrderAction(StagePlayback& stage, const EntitySetSortOrderData& data)
        : IGridViewAction(GridViewActionType::SetSortOrderAction, data.entity),
          gridView(stage.gridView),
          sortOrder(data.sortOrder) {}
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        StartTime = timeModel.GetUpdateIconSynchronizedTime(Entity.GridIndices);
    }
    void Start() override {
        if (auto* view = gridView.GetGridEntityView(Entity)) view->SetSortingOrder(sortOrder);
    }

private:
    GridView& gridView;
    const int sortOrder;
};

// ---- Time ----

class Pause : public IGridViewAction {
public:
    // Shows nothing. Its whole effect is the time that it takes up in the model.
    Pause(StagePlayback&, const EntityPauseData& pause) : IGridViewAction(GridViewActionType::Pause, pause.entity) {
        Duration = pause.duration;
        DoesBlockMoreGridResolving = true;
    }
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        StartTime = timeModel.GetSynchronizedTime(Entity.GridIndices);
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        // The start waits for all cells of the entity, but only the origin cell is given the
        // pause.
        timeModel.SetTimeAtGridIndex(Entity.Origin(), StartTime, Duration, *this);
    }
};
}

void AddSmallViews(RecordViews& views) {
    views.Add<ChangeEntityVisibilityData>(
        [](StagePlayback& stage, auto& change) { stage.Add<ChangeEntityVisibility>(change.SyncKey, change); });
    // Passes 0 as the sync key, where the other actions added here pass their record's own.
    views.Add<ClaimedEventObjectiveData>(
        [](StagePlayback& stage, auto& claimed) { stage.Add<AnimateEventObjectiveClaimed>(0, claimed); });
    views.Add<EntityPauseData>([](StagePlayback& stage, auto& pause) { stage.Add<Pause>(pause.SyncKey, pause); });
    views.Add<EntitySetSortOrderData>(
        [](StagePlayback& stage, auto& data) { stage.Add<SetSortOrderAction>(data.SyncKey, data); });
    // This record and the next add no action here: they act on the stage itself while it is being
    // built.
    views.Add<FullBoardSyncData>([](StagePlayback& stage, auto&) { stage.SynchronizeBoard(); });
    views.Add<GridDamageData>([](StagePlayback& stage, auto& damage) { stage.AddDamage(damage); });
}
