// Entities leave the board.
#include "Claims.h"
#include "game/playback/effects/IOnRemoveAction.h"
#include "game/playback/templates/ViewRecords.h"
#include "game/playback/views/ObjectiveTokenViewQueue.h"
#include "game/playback/views/TokenAnimLinkedEntitiesInfo.h"

namespace {
// Plays up to two clips one after the other, the spawner's clip for its last token and then the
// removal clip, and destroys the view in Finish. Views are looked up anew at each step, since the
// entity may have none.
class RemoveEntity : public IGridViewAction {
public:
    RemoveEntity(StagePlayback& stage, const EntityRemovedData& removed)
        : IGridViewAction(GridViewActionType::RemoveEntity, removed.entity),
          gridView(stage.gridView),
          model(stage.stage.model),
          source(removed.sourceEntityID),
          isSilent(removed.removeSilently) {
        auto* view = gridView.GetGridEntityView(Entity);
        if (auto* info = view ? view->Record<TokenAnimRemoveSpawnTokenInfo>() : nullptr)
            std::tie(tokenSpawnClip, tokenToDisconnect) =
                info->GetSpawnTokenClipAndTokenToDisconnect(*view, removed.lastDamageBlockerMatchCategory);
        // Both clips count, one behind the other: 0.3 and 0.5 give 0.8. A silent removal keeps
        // this length too, as isSilent only decides what is played.
        Duration = tokenSpawnClip.Length() + GetRemoveAnimation(view).Length();
    }

    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        auto* view = gridView.GetGridEntityView(Entity);
        if (!view || !view->Record<TokenAnimForceNoDelayOnRemoving>()) StartTime = RemovalTime(view, Entity, timeModel);
        if (tokenSpawnClip) MeetReleasedToken(timeModel);
        auto* hitBy = view && view->Object().Get<TokenAnimLinkedEntitiesInfo>() ? model.TryGet(source) : nullptr;
        // An entity with linked entities also waits for the cells of what hit it, provided that
        // the source is still in the model.
        if (hitBy) StartTime = std::max(StartTime, timeModel.GetSynchronizedTime(hitBy->GridIndices));
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        float blocked = BlockingDuration(gridView.GetGridEntityView(Entity), *this, Duration);
        timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, blocked, *this);
    }
    void Start() override {
        auto* view = gridView.GetGridEntityView(Entity);
        if (view && !isSilent && tokenSpawnClip) view->PlayAnimationClip(tokenSpawnClip);
    }
    void Update(float elapsed) override {
        // The order of the two tests matters: the flag is set only once the spawner's clip has run
        // its length, so what follows happens a single time.
        if (elapsed < tokenSpawnClip.Length() || std::exchange(hasStartedRemoveClip, true)) return;
        auto* view = gridView.GetGridEntityView(Entity);
        if (!view) return;
        if (tokenSpawnClip) ObjectiveTokenViewQueue::Disconnect(*view, tokenToDisconnect);
        view->PlayAnimationClipExclusively(isSilent ? ClipRef() : GetRemoveAnimation(view));
    }
    void Finish() override { gridView.DestroyGridEntityView(Entity); }

private:
    // It lets go of its last token just when that sets off, and stays while the spawner's own clip plays.
    void MeetReleasedToken(const MappedTimeModel& timeModel) {
        GridIndex origin = Entity.Origin();
        auto* release = timeModel.TryGetLatestTimeWindowOfViewActionTypeAtGridIndices(
            {&origin, 1}, GridViewActionType::SpawnObjectiveToken);
        if (!release) return;
        // Time left between the end of the spawner's clip and the end of the token's release.
        // Starting at 1 with a clip of 0.4 and a release from 0.8 to 2, it is 0.6, and Duration
        // grows by that. Starting at 3 it is -1.4, so the start moves back to 0.4 and the clip
        // ends at 0.8, just as the release begins.
        float delay = release->EndTime - StartTime - tokenSpawnClip.Length();
        if (delay < 0)
            StartTime = std::max(release->StartTime - tokenSpawnClip.Length(), 0.0f);
        else
            Duration += delay;
    }
    // The first match wins: the clip of a token spawner, then the override for the template that
    // hit the entity, then the regular clip for its match category. A source that is gone from the
    // model, or an override without a clip, falls through to the regular one.
    ClipRef GetRemoveAnimation(const GridEntityView* view) const {
        if (auto* info = view ? view->Record<TokenAnimRemoveSpawnTokenInfo>() : nullptr) return info->removeAnimation;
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
    ClipRef tokenSpawnClip;  // before the one with which it goes
    std::string tokenToDisconnect;
    bool hasStartedRemoveClip = false;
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
        // Reached both with a remove effect and with the plain action. Entities that merge into
        // another or are shown by a claim have returned before, so their cells are not marked
        // here.
        stage.MarkClearedForGravitySync(removed.entity.GridIndices);
    });
}
