// Entities turn into others.
#include "CollectedIcons.h"
#include "engine/Engine.h"
#include "game/playback/templates/ViewRecords.h"
#include "game/playback/timing/PlaybackBuilder.h"
#include "game/playback/views/MomentumAnim.h"
#include "game/playback/views/ObjectiveTokenViewQueue.h"
#include "game/playback/views/TokenIconController.h"
#include "game/playback/views/ViewTransformationController.h"

namespace {
// An entity that stays what it is goes on to its next state; else a new view takes the place of the old one.
class TransformEntity : public IGridViewAction {
public:
    // Chooses one of two ways, and the members it fills tell the other methods which one: states
    // and state for a view that stays, newView and the two clips for a view that is exchanged.
    // With neither an old view nor an entity in the next model, all of them stay empty.
    TransformEntity(StagePlayback& stage, const EntityTransformedData& transformed)
        : IGridViewAction(GridViewActionType::TransformEntity, transformed.entity),
          gridView(stage.gridView),
          match3UI(stage.match3UI),
          transformed(transformed),
          oldView(gridView.GetGridEntityView(Entity)) {
        // An update lays its changes over all properties the entity has now, while a replacement
        // starts from none and holds the changed ones alone.
        if (transformed.transformType == TransformType::UpdateProperty)
            properties = stage.stage.model.Properties(Entity);
        for (auto& changed : transformed.transformData.Properties) properties.Set(changed);
        auto* entity = stage.nextModel.TryGet(Entity);
        // The old view stays when its look is also the one for the next model, or when the entity
        // is no longer in that model and there is nothing to make a new view from.
        if (oldView && (!entity || gridView.LookOf(*entity, stage.nextModel) == &oldView->Look())) {
            states = oldView->Object().Get<ViewTransformationController>();
            if (states) state = states->GetDataForState(properties);
            if (state) Duration = states->SpawnClipOf(*state).Length();
        } else if (entity)
            ExchangeViews(stage);
    }

    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        static const CompatibleGridViewActionsInformation besideOthers{true,
                                                                       CompatibleGridViewActionMode::IsInList,
                                                                       CompatibleGridViewActionFindOrder::Last,
                                                                       CompatibleGridViewActionScheduleTime::Start,
                                                                       {GridViewActionType}};
        bool isBesideOthers = states && states->settings.allowMultiTransformAnims;
        // Each earlier transformation of this entity adds one delay: with two of them and 0.1 per
        // animation, this one changes 0.2 after its start. They are marked as overtaken so that
        // their Finish does not set the view back to an older state. The type is compared before
        // the cast, which relies on it.
        if (isBesideOthers)
            for (auto& window : timeModel.GetAllTimeWindowsAt(Entity.Origin()))
                if (window.Owner->GridViewActionType == GridViewActionType && window.Owner->Entity == Entity) {
                    delay += states->settings.multiTransformDelayPerAnim;
                    static_cast<const class TransformEntity&>(*window.Owner).isOvertaken = true;
                }
        // Update counts from StartTime with the delay included, so the action has to last that
        // much longer.
        Duration += delay;
        StartTime = timeModel.GetSynchronizedTime(Entity.GridIndices, isBesideOthers ? &besideOthers : nullptr);
        // What the controller is still playing comes to its end first.
        if (states) StartTime += states->RemainingPlaybackTime();
        bool isFreeAtOnce = states && states->settings.transformsOffBoard;
        // When the transformation plays off the board, the cells are booked for the delay alone,
        // and later actions there need not wait for the clip. The action itself still runs for its
        // whole Duration.
        timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, isFreeAtOnce ? delay : Duration, *this);
    }
    void Start() override {
        auto& view = newView ? newView : oldView;
        if (!view) return;
        if (transformed.transformType == TransformType::ReplaceEntity)
            PlaceIcon(match3UI.TryCreateInGameCollectedIcon(transformed.transformData.TemplateID), *view);
        if (auto momentum = view->Object().Get<MomentumAnim>()) momentum->Boost();
        if (oldView && destroyClip) oldView->PlayAnimationClip(destroyClip);
    }
    void Update(float elapsed) override {
        // With a removal clip of 0.3 the views change places at 0.3. A view that stays has no such
        // clip, so its delay alone counts.
        if (elapsed >= delay + destroyClip.Length()) Change();
    }
    void Finish() override {
        // Update may not have reached the moment of change before the action ends, so it is made
        // up for here; Change does its work only once.
        Change();
        if (newView) newView->RemoveAnimationClip(spawnClip);
        // From here on only a view that stayed is meant. states is taken from oldView, so there
        // was one if states is set.
        if (!states || !state) return;
        ObjectiveTokenViewQueue::Disconnect(*oldView, state->collectibleTokenToDisconnect);
        if (!isOvertaken) states->RefreshState(state, properties, true, PlaybackCounter);
    }
    std::string ToString() const override {
        bool isUpdate = transformed.transformType == TransformType::UpdateProperty;
        std::string text =
            fmt::format("{}, Change:{}", IGridViewAction::ToString(), isUpdate ? "UpdateProperty" : "ReplaceEntity");
        if (!states) return text;
        std::vector<std::string> all;
        for (auto& each : transformed.transformData.Properties)
            all.push_back(fmt::format("{}={}", each.TypeName(), each.ValueText()));
        return fmt::format("{} Props:{}", text, fmt::join(all, ","));
    }

private:
    // Prepares the exchange while the old view is still seen: the new one is made, hidden and
    // linked, and the clips are picked. Change does the visible part later.
    void ExchangeViews(StagePlayback& stage) {
        newView = gridView.RefreshEntityView(Entity, stage.nextModel);
        stage.replacedViews.emplace(Entity.ID.Value, oldView);
        // The old view's own clip for being transformed comes first. Only without one is the
        // regular removal clip used, which is looked up in the new view's record by its match
        // category.
        if (oldView)
            if (auto* info = oldView->Record<TokenAnimRemoveWhenTransformedInfo>())
                destroyClip = info->transformedRemoveAnimation;
        if (newView) {
            newView->SetVisible(false);
            if (auto* info = newView->Record<TokenAnimSpawnInfo>())
                spawnClip = info->spawnAnimation, spawnSound = info->audioEventNameSpawnedFromTransform;
            if (auto* info = destroyClip ? nullptr : newView->Record<TokenAnimRemoveRegularInfo>())
                destroyClip = info->GetRemoveAnimation(stage.nextModel.GetProperty(Property::MatchCategory, Entity));
        }
        if (oldView && newView) {  // both go where one of them falls
            oldView->linkedViews.push_back(newView);
            newView->linkedViews.push_back(oldView);
            auto oldIcon = oldView->Object().Get<TokenIconController>();
            // The new icon carries on the count of the old one, if both views have an icon.
            if (auto icon = newView->Object().Get<TokenIconController>(); icon && oldIcon)
                icon->ContinueCountOf(*oldIcon);
        }
        // The clips follow one another, so 0.3 for leaving and 0.4 for appearing make 0.7. states
        // is empty on this way, hence no delay is added later.
        Duration = destroyClip.Length() + spawnClip.Length();
    }
    // The token that leaves with this state is still seen while its clip plays.
    void BeginState() {
        const std::string& leaving = state->collectibleTokenToDisconnect;
        // Has to be read before the refresh and put back after it, or the picture of the leaving
        // token would be lost to the new state.
        std::string picture = oldView->PictureOf(leaving);
        states->RefreshState(state, properties, false, PlaybackCounter);
        if (!leaving.empty()) oldView->SetPicture(leaving, picture);
    }
    void Change() {
        // Both Update, on each call past the moment, and Finish come here; only the first call
        // passes.
        if (std::exchange(hasChanged, true)) return;
        if (states && state) BeginState();
        if (!newView) return;
        // The old view goes before the new one is shown, so the two are not seen on top of each
        // other.
        if (oldView) oldView->Object().Destroy();
        newView->SetVisible(true);
        newView->PlayAnimationClip(spawnClip);
        if (!spawnSound.empty()) Engine::Current().sounds.Play(spawnSound);
    }
    GridView& gridView;
    Match3UI& match3UI;
    // Only a reference, so the record has to outlive the action.
    const EntityTransformedData& transformed;
    Ref<GridEntityView> oldView, newView;
    ClipRef destroyClip, spawnClip;
    std::string spawnSound;
    GridEntityProperties properties;  // as this change leaves them: others of the same stage may follow
    Ref<ViewTransformationController> states;
    // Stays null when the controller has no entry for the properties; the view is then left in the
    // state it has.
    const ViewTransformationController::StateEntry* state = nullptr;
    float delay = 0;
    bool hasChanged = false;
    mutable bool isOvertaken = false;  // by one that plays beside it: the view rests in that one's state
};
}

void AddTransformationViews(RecordViews& views) {
    views.Add<EntityTransformedData>([](StagePlayback& stage, auto& transformed) {
        // Made before anything is booked, since the time window below needs the action as its
        // owner.
        auto action = std::make_shared<TransformEntity>(stage, transformed);
        if (transformed.transformType == TransformType::ReplaceEntity) {  // when the wave has reached it
            auto& cells = transformed.entity.GridIndices;
            auto* source = stage.stage.model.TryGet(transformed.sourceEntityID);
            // The later of the two times counts, and a source that is not in the model counts as
            // 0. With the source at 1.0, the cells at 0.6 and a stagger of 0.2, the cells are
            // booked from 1.0 to 1.2, before the action is added and asks for its own time.
            float start = std::max(source ? stage.timeModel.GetSynchronizedTime(source->GridIndices) : 0,
                                   stage.timeModel.GetSynchronizedTime(cells));
            stage.timeModel.SetTimeAtGridIndices(cells, start, stage.StaggerOf(cells), *action);
        }
        stage.Add(transformed.SyncKey, std::move(action));
    });
}
