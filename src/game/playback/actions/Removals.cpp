// Entities leave the board.
#include "Claims.h"
#include "game/playback/ViewRecords.h"
#include "game/playback/effects/IOnRemoveAction.h"
#include "game/playback/views/TokenAnimLinkedEntitiesInfo.h"

namespace {
class RemoveEntity : public IGridViewAction {
public:
    RemoveEntity(StagePlayback& stage, const EntityRemovedData& removed)
        : IGridViewAction(GridViewActionType::RemoveEntity, removed.entity),
          gridView(stage.gridView),
          model(stage.stage.model),
          source(removed.sourceEntityID),
          isSilent(removed.removeSilently) {
        Duration = GetRemoveAnimation(gridView.GetGridEntityView(Entity)).Length();
    }

    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        auto* view = gridView.GetGridEntityView(Entity);
        if (!view || !view->Record<TokenAnimForceNoDelayOnRemoving>()) StartTime = RemovalTime(view, Entity, timeModel);
        auto* hitBy = view && view->Object().Get<TokenAnimLinkedEntitiesInfo>() ? model.TryGet(source) : nullptr;
        if (hitBy) StartTime = std::max(StartTime, timeModel.GetSynchronizedTime(hitBy->GridIndices));
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        float blocked = BlockingDuration(gridView.GetGridEntityView(Entity), *this, Duration);
        timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, blocked, *this);
    }
    void Start() override {
        auto* view = gridView.GetGridEntityView(Entity);
        if (view && !isSilent) view->PlayAnimationClipExclusively(GetRemoveAnimation(view));
    }
    void Finish() override { gridView.DestroyGridEntityView(Entity); }

private:
    ClipRef GetRemoveAnimation(const GridEntityView* view) const {
        auto* hits = view ? view->Record<TokenAnimSpecialsEffectOnTokenInfo>() : nullptr;
        auto* hitBy = hits ? model.TryGet(source) : nullptr;
        if (auto* other = hitBy ? hits->FindOverride(hitBy->GridEntityTemplateID) : nullptr)
            if (other->regularRemoveAnimation) return other->regularRemoveAnimation;
        auto* info = view ? view->Record<TokenAnimRemoveRegularInfo>() : nullptr;
        return info ? info->GetRemoveAnimation(model.GetProperty(Property::MatchCategory, Entity)) : ClipRef();
    }
    GridView& gridView;
    const GridEntityModel& model;
    const NumericID source;
    const bool isSilent;
};
}

void AddRemovalViews(RecordViews& views) {
    views.Add<EntityRemovedData>([](StagePlayback& stage, auto& removed) {
        for (auto& combined : stage.stage.All<EntityCombineData>())
            if (Contains(combined.entities, removed.entity)) return;  // it goes into another one
        if (!TryAddRemoveEffect(stage, removed.entity, removed.SyncKey)) {
            if (IsShownByClaim(stage, removed.entity)) return;
            stage.Add<RemoveEntity>(removed.SyncKey, removed);
        }
        stage.MarkClearedForGravitySync(removed.entity.GridIndices);
    });
}
