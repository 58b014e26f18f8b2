// Blockers that grow into their neighbours' cells.
#include "SmallActions.h"
#include "game/playback/templates/MovementRecords.h"

namespace {
// Lets a blocker grow from its source cell into a neighbouring one. The constructor makes the new
// view and keeps it hidden, Start shows it with the clip for its direction, and Finish clears away
// what stood there before.
class SpreadEntity : public IGridViewAction {
public:
    SpreadEntity(StagePlayback& stage, const EntitySpreadData& spread)
        : IGridViewAction(GridViewActionType::SpreadEntity, spread.destinationEntity),
          gridView(stage.gridView),
          cells{spread.sourceIndex, spread.destinationIndex},
          replaced(spread.existingTokenOnTarget) {
        // Made this early because the clip, and so the Duration that timing needs, comes from the
        // view's own record.
        view = gridView.CreateEntityView(Entity, stage.nextModel);
        if (!view) return;
        view->IsVisible = false;
        if (auto* info = view->Record<TokenAnimSpreadInfo>())
            clip = info->GetSpreadingAnimation(spread.spreadDirection);
        Duration = clip.Length();
    }
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {  // all of them together, after all else
        // Leaving out its own type keeps spreads from queueing: if all else ends at 2.0 and one
        // spread runs to 2.5, the next still starts at 2.0.
        StartTime = timeModel.MaxTimeExcludingViewActionTypes({GridViewActionType});
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        timeModel.SetTimeAtGridIndices(cells, StartTime, Duration, *this);
    }
    void Start() override {
        if (!view) return;
        view->IsVisible = true;
        view->PlayAnimationClip(clip);
    }
    void Finish() override {
        // The replaced token goes only now, so it stays beneath the growing clip until that ends.
        if (replaced) gridView.DestroyGridEntityView(replaced);
        if (view) view->RemoveAnimationClip(clip);
    }

private:
    GridView& gridView;
    const std::array<GridIndex, 2> cells;
    const GridEntity replaced;
    Ref<GridEntityView> view;
    ClipRef clip;
};
}

void AddSpreadViews(RecordViews& views) {
    views.Add<EntitySpreadData>([](StagePlayback& stage, auto& spread) {
        // Added first, because the objective below takes its time from this action's end.
        auto& action = stage.Add<SpreadEntity>(spread.SyncKey, spread);
        if (spread.isObjective)  // one more has to go
            stage.Add<UpdateGameObjective>(0,
                                           ClaimedObjectiveData{.entity = spread.destinationEntity,
                                                                .objectiveID = spread.objectiveID,
                                                                .scoreToAdd = -1},
                                           action.EndTime());
    });
}
