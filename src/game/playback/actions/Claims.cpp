// What a goal counts flies to it.
#include "Claims.h"
#include "CollectedIcons.h"
#include "ObjectiveFlight.h"
#include "SmallActions.h"
#include "game/playback/effects/IOnRemoveAction.h"
#include "game/playback/views/ViewVaryController.h"

namespace {
// The view as it was before what happens in this stage.
GridEntityView* ViewBefore(const StagePlayback& stage, const GridEntity& entity) {
    // An entity whose view was replaced in this stage is found here under its ID; the grid already
    // holds the new view. The result may be null.
    auto replaced = stage.replacedViews.find(entity.ID.Value);
    return replaced == stage.replacedViews.end() ? stage.gridView.GetGridEntityView(entity) : replaced->second.Get();
}

bool IsCombined(const StagePlayback& stage, const GridEntity& entity) {
    return std::ranges::any_of(stage.stage.All<EntityCombineData>(),
                               [&](auto& combined) { return Contains(combined.entities, entity); });
}

bool IsShown(const StagePlayback& stage, const ClaimedObjectiveData& claimed) {
    auto& objectives = stage.stage.objectives.Objectives;
    auto objective = std::ranges::find(objectives, claimed.objectiveID, &GameObjective::ID);
    using enum ObjectiveType;
    // These two types, and a goal that is not in the list, get no flight; AddClaimViews then just
    // updates the count.
    if (objective == objectives.end() || objective->Type == SpreadEntity || objective->Type == CollectSpawnedTokens)
        return false;
    // Combined entities are left out because CombineTokens already moves and destroys their views.
    return ViewBefore(stage, claimed.entity) && !IsCombined(stage, claimed.entity);
}

// Of what does not fly to its goal.
ClipRef ClaimRemoveClip(const GridEntityView& view, const ClaimedObjectiveData& claimed, const GridEntityModel& model) {
    // The most specific clip wins: first the one set for the template of the source that hit the
    // token, then the general claim clip, then the regular one for its match category. With none
    // of them the result is an empty clip.
    if (auto* hits = claimed.sourceEntity ? view.Record<TokenAnimSpecialsEffectOnTokenInfo>() : nullptr)
        if (auto* other = hits->FindOverride(claimed.sourceEntity.GridEntityTemplateID))
            if (other->regularRemoveAnimation) return other->regularRemoveAnimation;
    if (auto* info = view.Record<TokenAnimClaimRemoveInfo>(); info && info->claimRemoveAnimation)
        return info->claimRemoveAnimation;
    auto* info = view.Record<TokenAnimRemoveRegularInfo>();
    return info ? info->GetRemoveAnimation(model.GetProperty(Property::MatchCategory, claimed.entity)) : ClipRef();
}

const IGridViewAction* FindAction(const StagePlayback& stage, GridViewActionType type, const GridEntity& entity) {
    // The search runs backwards and stops at the first action of another stage, which relies on
    // the actions of the current stage standing together at the end of the batch.
    for (auto& action : std::views::reverse(stage.builder.batch)) {
        if (action->StageIndex != stage.index) break;
        if (action->GridViewActionType == type && action->Entity == entity) return action.get();
    }
    return nullptr;
}

// Several goals may claim one entity. The first claim can take the original view off the board; a
// later one finds it through FindAction, starts together with it and sends a copy. The constructor
// decides who flies and for how long, and ObjectiveFlight does the moving.
class ClaimTokenRemovedObjective : public IGridViewAction {
public:
    ClaimTokenRemovedObjective(StagePlayback& stage, const ClaimedObjectiveData& claimed)
        : IGridViewAction(GridViewActionType::ClaimTokenRemovedObjective, claimed.entity),
          gridView(stage.gridView),
          match3UI(stage.match3UI),
          objective(claimed.objectiveID),
          addsTime(claimed.timeToAdd > 0),
          original(ViewBefore(stage, Entity)),
          otherClaim(FindAction(stage, GridViewActionType, Entity)),
          leaves(!stage.nextModel.TryGet(Entity) && !otherClaim && !IOnRemoveAction::Of(original.Get())) {
        // The original is not null here, since AddClaimViews makes this action only after IsShown
        // has found the view.
        if (auto* info = original->Record<TokenAnimClaimFlyUpInfo>()) {
            flight.emplace(stage, objective, *info);
            flight->fliesAsGrid = stage.stage.model.GetProperty(Property::ChainedDamage, Entity);
            Duration = durationUntilObjectiveHit = flight->Duration();
            // A view that leaves the board can fly itself. In all other cases a copy flies,
            // because the original stays, belongs to another claim or has its own removal action
            // to play.
            if (leaves && !info->createDuplicateForTravel) return;
            duplicate = &gridView.CopyEntityView(*original);
            // The copy is made while the playback is being built, so it stays hidden until Start.
            duplicate->SetVisible(false);
            // The place comes from the model of this stage, as the original view may still stand
            // elsewhere while the playback is built.
            duplicate->SetTokenLocalPosition(GridView::CalculatePositionForEntity(Entity, stage.stage.model));
            if (leaves) clip = info->originalTokenAnimationWhenDuplicateIsUsed;
            // The action lasts until both flight and clip are over, but the goal is hit when the
            // flight ends: with a flight of 0.8 and a clip of 1.0, Duration is 1.0 and the hit
            // comes at 0.8.
            Duration = std::max(Duration, clip.Length());
        } else if (leaves) {
            clip = ClaimRemoveClip(*original, claimed, stage.stage.model);
            // Without a flight the goal counts when the removal clip ends. If the entity does not
            // leave either, both times stay 0 and it counts at once.
            Duration = durationUntilObjectiveHit = clip.Length();
        }
    }
    // Needs StartTime, so it has a meaning only after the timings have been calculated.
    float TimeUntilHitObjectiveView() const { return StartTime + durationUntilObjectiveHit; }

    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        StartTime = otherClaim ? otherClaim->StartTime : RemovalTime(original.Get(), Entity, timeModel);
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        // The time of the goal does not go backwards: if it stands at 2.0 and this claim starts at
        // 1.5, it stays at 2.0.
        timeModel.SetTimeForObjective(objective, std::max(StartTime, timeModel.AtObjective(objective)), *this);
        // The other claim has already entered the time of these cells.
        if (otherClaim) return;
        timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime,
                                       BlockingDuration(original.Get(), *this, flight ? flight->IntroLength() : 0),
                                       *this);
    }
    void Start() override {
        if (duplicate) duplicate->SetVisible(true);
        if (original && clip) original->PlayAnimationClipExclusively(clip);
        if (flight && original && !duplicate) LeaveStates(*original);
        if (flight) flight->Start(duplicate ? duplicate : original, PlaybackCounter);
        if (addsTime && original) PlaceIcon(match3UI.TryCreateBonusTimeIcon(), *original);
    }
    void Update(float elapsed) override {
        if (flight) flight->Update(elapsed);
    }
    void Finish() override {
        if (flight) flight->Finish();
        if (duplicate) duplicate->Object().Destroy();
        // The view is passed along with the entity because the original may be a replaced view and
        // not the one the grid now holds for it.
        if (leaves && original) gridView.DestroyGridEntityView(Entity, *original);
    }

private:
    // It flies as it is now; what shows its health runs out on the way.
    void LeaveStates(GridEntityView& view) {
        if (auto states = view.Object().Get<ViewTransformationController>()) states->DisableTransformations();
        if (auto health = view.Object().Get<ViewVaryController>()) health->OnCollectStarted(flight->Duration());
    }
    GridView& gridView;
    Match3UI& match3UI;
    const NumericID objective;
    const bool addsTime;
    Ref<GridEntityView> original, duplicate;
    const IGridViewAction* const otherClaim;  // by another goal: that one takes the view, this one a copy
    const bool leaves;                        // the board, with this flight
    std::optional<ObjectiveFlight> flight;
    ClipRef clip;  // of the original
    float durationUntilObjectiveHit = 0;
};
}

// Specials do what they do all the same.
bool IsShownByClaim(const StagePlayback& stage, const GridEntity& entity) {
    // A view with its own removal action must still play it, so the claim does not count as
    // showing the removal.
    if (IOnRemoveAction::Of(ViewBefore(stage, entity))) return false;
    return std::ranges::any_of(stage.stage.All<ClaimedObjectiveData>(),
                               [&](auto& claimed) { return claimed.entity == entity && IsShown(stage, claimed); });
}

void AddClaimViews(RecordViews& views) {
    views.Add<ClaimedObjectiveData>([](StagePlayback& stage, auto& claimed) {
        if (!IsShown(stage, claimed)) {
            stage.Add<UpdateGameObjective>(0, claimed);
            return;
        }
        auto& claim = stage.Add<ClaimTokenRemovedObjective>(claimed.SyncKey, claimed);
        stage.MarkClearedForGravitySync(claimed.entity.GridIndices);
        // The claim comes first because the update of the goal waits for its hit time.
        stage.Add<UpdateGameObjective>(0, claimed, claim.TimeUntilHitObjectiveView());
    });
}
