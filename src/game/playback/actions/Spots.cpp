// Entities that were hit without being harmed.
#include "game/playback/templates/ViewRecords.h"
#include "game/playback/timing/PlaybackBuilder.h"

namespace {
// Shows the reaction of an entity that was hit but took no harm. The constructor copies what it
// needs from the record, the timing methods book the synchronized time of the entity's cells with
// no length, and Start looks the view up only then. It plays either a clip or a particle effect
// with a sound, never both.
class SpotEffect : public IGridViewAction {
public:
    SpotEffect(StagePlayback& stage, const EntityUndamagedData& undamaged)
        : IGridViewAction(GridViewActionType::SpotEffect, undamaged.entity),
          gridView(stage.gridView),
          pfxMode(undamaged.pfxMode),
          clipKey(undamaged.clipKey) {}
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        StartTime = timeModel.GetSynchronizedTime(Entity.GridIndices);
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, 0, *this);
    }
    void Start() override {
        auto* view = gridView.GetGridEntityView(Entity);
        auto* info = view ? view->Record<TokenAnimSpotClip>() : nullptr;
        // Nothing is shown when the entity has no view or its template has no such record.
        if (!info) return;
        if (!pfxMode) return void(view->PlayAnimationClip(info->GetClip(clipKey)));
        view->Emit(info->undamagedPfx.name);
        view->Emit("Sound(Undamaged)");
    }

private:
    GridView& gridView;
    const bool pfxMode;
    const int clipKey;
};
}

void AddSpotViews(RecordViews& views) {
    views.Add<EntityUndamagedData>(
        [](StagePlayback& stage, auto& undamaged) { stage.Add<SpotEffect>(undamaged.SyncKey, undamaged); });
}
