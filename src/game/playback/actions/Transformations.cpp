// Entities turn into others.
#include "game/playback/PlaybackBuilder.h"
#include "game/playback/ViewRecords.h"

namespace {
class TransformEntity : public IGridViewAction {
public:
    TransformEntity(StagePlayback& stage, const EntityTransformedData& transformed)
        : IGridViewAction(GridViewActionType::TransformEntity, transformed.entity),
          gridView(stage.gridView),
          oldView(gridView.GetGridEntityView(Entity)) {
        // What changes nothing of the look shows nothing.
        auto* entity = stage.nextModel.TryGet(Entity);
        if (!entity || (oldView && gridView.LookOf(*entity, stage.nextModel) == &oldView->Look())) return;
        newView = gridView.RefreshEntityView(Entity, stage.nextModel);
        stage.replacedViews.emplace(Entity.ID.Value, oldView);
        if (oldView)
            if (auto* info = oldView->Record<TokenAnimRemoveWhenTransformedInfo>())
                destroyClip = info->transformedRemoveAnimation;
        if (newView) {
            newView->SetVisible(false);
            if (auto* info = newView->Record<TokenAnimSpawnInfo>()) spawnClip = info->spawnAnimation;
        }
        if (oldView && newView) {  // both go where one of them falls
            oldView->linkedViews.push_back(newView);
            newView->linkedViews.push_back(oldView);
        }
        Duration = destroyClip.Length() + spawnClip.Length();
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        StartTime = timeModel.GetSynchronizedTime(Entity.GridIndices);
        timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, Duration, *this);
    }
    void Start() override {
        if (oldView && destroyClip) oldView->PlayAnimationClip(destroyClip);
    }
    void Update(float elapsed) override {
        if (elapsed >= destroyClip.Length()) Exchange();
    }
    void Finish() override {
        Exchange();
        if (newView) newView->RemoveAnimationClip(spawnClip);
    }

private:
    void Exchange() {
        if (!newView || std::exchange(isExchanged, true)) return;
        if (oldView) oldView->Object().Destroy();
        newView->SetVisible(true);
        newView->PlayAnimationClip(spawnClip);
    }
    GridView& gridView;
    Ref<GridEntityView> oldView, newView;
    ClipRef destroyClip, spawnClip;
    bool isExchanged = false;
};
}

void AddTransformationViews(RecordViews& views) {
    views.Add<EntityTransformedData>([](StagePlayback& stage, auto& transformed) {
        auto action = std::make_shared<TransformEntity>(stage, transformed);
        if (transformed.transformType == TransformType::ReplaceEntity) {  // when the wave has reached it
            auto& cells = transformed.entity.GridIndices;
            auto* source = stage.stage.model.TryGet(transformed.sourceEntityID);
            float start = std::max(source ? stage.timeModel.GetSynchronizedTime(source->GridIndices) : 0,
                                   stage.timeModel.GetSynchronizedTime(cells));
            stage.timeModel.SetTimeAtGridIndices(cells, start, stage.StaggerOf(cells), *action);
        }
        stage.Add(transformed.SyncKey, std::move(action));
    });
}
