// Tokens become specials: boosts before the first move, and after a win the moves that are left.
#include "ObjectiveFlight.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/playback/grid/PreGameBoostRewardContainer.h"
#include "game/playback/templates/ViewRecords.h"

namespace {
// ---- Hero mode ----

class HeroMoveTransformEntity : public IGridViewAction {
public:
    // The members are set in the order of their declaration, so gridView and settings must stay
    // declared above the views and clips that are found through them.
    HeroMoveTransformEntity(StagePlayback& stage, const EntityHeroMoveTransformData& hero)
        : IGridViewAction(GridViewActionType::HeroMoveTransformEntity, hero.transformedEntity),
          gridView(stage.gridView),
          match3UI(stage.match3UI),
          settings(stage.settings.heroMode),
          isFirstOfBatch(hero.isFirstOfBatch),
          isLastOfBatch(hero.isLastOfBatch),
          oldView(gridView.GetGridEntityView(hero.originalEntity)),
          newView(gridView.CreateEntityView(Entity, stage.nextModel)),
          disappear(gridView.FindClip(settings.tokenDisappearAnimation)),
          appear(gridView.FindClip(settings.tokenAppearAnimation)),
          place(GridView::CalculatePositionForEntity(Entity, stage.nextModel)) {
        if (newView) {
            newView->SetSortingOrder(GridEntityView::orderInFront);
            // Being inactive also marks that the exchange is still to come; Exchange tests it.
            newView->SetVisible(false);
        }
        // Without a look for the beam its duration stays 0, and Start then returns before it would
        // dereference that look.
        if (gridView.LookOf(settings.beamParticleEffect)) beamDuration = settings.beamParticleDuration;
        // Each hero move starts a fixed time after the one before, whether or not that has ended:
        // with 0.2 from a chain time of 0 they start at 0.2, 0.4 and 0.6.
        StartTime = stage.heroChainTime + settings.timeBetweenSpawns;
        stage.heroChainTime = StartTime;
        // Three phases in a row: a beam of 0.5, disappearing 0.3 and appearing 0.4 make 1.2, with
        // the exchange at 0.8.
        Duration = beamDuration + LengthOf(disappear) + LengthOf(appear);
    }
    bool IsUnset() const override { return !newView; }

    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        timeModel.SetTimeAtGridIndices(Entity.GridIndices, StartTime, Duration, *this);
    }
    void Start() override {
        match3UI.OnHeroMoveShown();
        if (isFirstOfBatch) match3UI.ShowDarkenLayer(true);
        if (beamDuration <= 0) return;
        auto from = match3UI.GetLocationOfMoveCounter();
        // Where the interface shows no move counter, the beam starts three cells away along y.
        Vec2 start = from ? gridView.FromCanvas(*from) : place + Vec2(0, 3);
        beam = &SpawnView(gridView, *gridView.LookOf(settings.beamParticleEffect), start);
        beam->SetSortingOrder(ObjectiveFlight::sortingOrder);
        beam->Emit("Sound");
        way.emplace(settings.beamBezierCurveData, start, place);
    }
    void Update(float elapsed) override {
        // Start sets beam and way together, and only with a duration above 0, so neither the way
        // nor the division needs a test here.
        if (beam) beam->SetTokenLocalPosition(way->At(elapsed / beamDuration));
        if (elapsed < beamDuration) return;
        if (beam) beam->Object().Destroy();
        if (oldView && disappear && elapsed < beamDuration + disappear->length) {
            // Called with each update of this phase; `unique` lets the clip play on instead of
            // beginning anew.
            oldView->PlayAnimationClip(disappear, true);
            return;
        }
        Exchange();
    }
    // Exchanges here too, for when no update came after the old token had disappeared.
    void Finish() override {
        Exchange();
        if (newView) newView->RemoveAnimationClip(appear);
        if (isLastOfBatch) match3UI.ShowDarkenLayer(false);
    }

private:
    static float LengthOf(const ViewClip* clip) { return clip ? clip->length : 0; }
    void Exchange() {
        if (oldView) oldView->Object().Destroy();
        // Exchange is called repeatedly; once the new view is active, its clip must not start
        // again.
        if (!newView || newView->Object().IsActiveSelf()) return;
        newView->SetVisible(true);
        newView->PlayAnimationClip(appear);
    }
    GridView& gridView;
    Match3UI& match3UI;
    const HeroModeViewSettings& settings;
    const bool isFirstOfBatch, isLastOfBatch;
    Ref<GridEntityView> oldView, newView, beam;
    const ViewClip *disappear, *appear;
    const Vec2 place;
    std::optional<BezierFlight> way;
    float beamDuration = 0;
};

// ---- Boosts at the beginning ----

class PreGameBoostTransformEntity : public IGridViewAction {
public:
    // One action places all the boosts together. The list must not be empty: at(0) throws then.
    PreGameBoostTransformEntity(StagePlayback& stage, const EntityPreGameBoostTransformData& boosts)
        : IGridViewAction(GridViewActionType::PreGameBoostTransformEntity,
                          boosts.transformDataList.at(0).transformedEntity),
          gridView(stage.gridView),
          settings(stage.settings.preGameBoosts),
          appear(gridView.FindClip(settings.tokenAppearAnimation)) {
        DoesBlockMoreGridResolving = true;
        // Comes before the rest because it sets the container, the durations and isSkipped, which
        // are used below.
        LoadReward(boosts.rewardedPrefab);
        float clips = appear ? appear->length : 0;
        // Hides the slots that no boost fills: with two boosts and three slots, the one at index
        // 2.
        for (int i = (int)boosts.transformDataList.size(); container && i < container->BoostTransformCount(); ++i)
            container->GetBoostTransformForIndex(i)->SetActive(false);
        for (auto& boost : boosts.transformDataList) {
            Placed& each = placed.emplace_back(gridView.GetGridEntityView(boost.originalEntity),
                                               gridView.CreateEntityView(boost.transformedEntity, stage.nextModel));
            auto& cellsOfBoost = boost.transformedEntity.GridIndices;
            cells.insert(cells.end(), cellsOfBoost.begin(), cellsOfBoost.end());
            // The slot has the same index as the entry in placed; OnContainerDetachBoosts relies
            // on this to pair them.
            if (container) container->SetBoostImage((int)placed.size() - 1, boost.boostId);
            if (each.newView) each.newView->SetVisible(false);
            auto* info = each.oldView ? each.oldView->Record<TokenAnimRemoveRegularInfo>() : nullptr;
            // The original entity is looked up in the current model, while the new view is made
            // from the next one.
            Name category = stage.stage.model.GetProperty(Property::MatchCategory, boost.originalEntity);
            if (info) each.disappear = info->GetRemoveAnimation(category);
            // The clips of old and new tokens start together in Place, so the longest counts: 0.3,
            // 0.5 and 0.4 give 0.5.
            clips = std::max(clips, each.disappear.Length());
        }
        StartTime = stage.boostChainTime + settings.timeBetweenPlacingBoosts;
        stage.boostChainTime = StartTime;
        // LoadReward leaves before setting the durations when the presentation is skipped, so the
        // container is asked directly.
        Duration = isSkipped ? container->MovementDuration : openDuration + moveDuration + clips;
    }
    ~PreGameBoostTransformEntity() override {  // also when the board is shown anew
        if (reward) reward->Destroy();
        // Pictures that were detached no longer belong to the screen and have to be destroyed
        // separately.
        DestroyMoving();
    }

    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        timeModel.SetTimeAtGridIndices(cells, StartTime, Duration, *this);
    }
    void Start() override {
        // Without a screen to show, the boosts are placed right at the start.
        if (!reward || isSkipped) return Place();
        reward->SetActive(true);
        if (auto animator = reward->Get<Animator>()) {
            animator->Play(OpenAnimationName());
            animator->Evaluate();
        }
    }
    void Update(float elapsed) override {
        if (isPlaced || elapsed < openDuration) return;
        // The container may have raised its event earlier; then this does nothing. Otherwise the
        // boosts are let go now, when the opening is over.
        OnContainerDetachBoosts();
        // With an opening of 1 and a movement of 0.5, an elapsed time of 1.25 gives 0.5. Without a
        // movement the boosts arrive at once.
        float part = moveDuration > 0 ? std::min((elapsed - openDuration) / moveDuration, 1.0f) : 1;
        for (Placed& each : placed) {
            // A picture whose token has no view got no way, and stays where it is until Place
            // destroys it.
            if (!each.moving || !each.way) continue;
            each.moving->SetPosition(each.way->At(part));
            if (scaleDuringMovement) each.moving->scale = scaleDuringMovement->At(part, 1);
        }
        if (part >= 1) Place();
    }
    void Finish() override {
        // Does nothing if Update has placed them already; else it catches up before the old views
        // go.
        Place();
        for (Placed& each : placed) {
            // The old views are kept until here because their disappearing clips play on them
            // after Place.
            if (each.oldView) each.oldView->Object().Destroy();
            if (each.newView) each.newView->RemoveAnimationClip(appear);
        }
    }

private:
    struct Placed {
        Ref<GridEntityView> oldView, newView;
        ClipRef disappear = {};
        Ref<SceneObject> moving = {};  // the boost's picture, on its way to the cell
        std::optional<BezierFlight> way = {};
    };

    // Without its screen the boosts appear on the board at once.
    void LoadReward(const std::string& path) {
        Engine& engine = Engine::Current();
        // A path that is empty or has no readable file leaves reward empty, and Start then takes
        // the short way.
        if (path.empty() || !engine.resources.ReadText(path, ".xml")) return;
        auto safeArea = engine.Root().Find("ScreenSafeArea");
        reward = LoadObject(path, safeArea ? safeArea.Get() : &engine.Root(), false);
        if (!reward) return;
        container = reward->Get<PreGameBoostRewardContainer>();
        isSkipped = container && container->SkipPresentation();
        if (isSkipped) return;
        auto animator = reward->Get<Animator>();
        // If there is no animator or no such clip, openDuration stays 0 and the boosts leave with
        // the first update.
        if (auto* clip = animator ? animator->Find(OpenAnimationName()) : nullptr) openDuration = clip->length;
        if (!container) return;
        container->OnDetachBoosts.Add(this, &PreGameBoostTransformEntity::OnContainerDetachBoosts);
        moveDuration = container->MovementDuration;
        scaleDuringMovement = container->ScaleDuringMovement;
    }
    std::string OpenAnimationName() const {
        return container ? container->GetOpenAnimationName() : "Cloche_Retry_WithBoost_Anim";
    }

    // What the container holds goes on without it.
    void OnContainerDetachBoosts() {
        // Runs once: the screen is destroyed at the end, and a later call finds none.
        if (!reward) return;
        // The pictures move up to the parent of the screen so that they outlive it.
        SceneObject& above = *reward->Parent();
        // Bounded by both counts, as there may be more boosts than slots or the reverse.
        for (int i = 0; container && i < std::min((int)placed.size(), container->BoostTransformCount()); ++i) {
            Placed& each = placed[std::size_t(i)];
            each.moving = container->GetBoostTransformForIndex(i);
            if (!each.moving || !each.newView) continue;
            each.moving->SetParent(above, true);
            Vec2 start = each.moving->Position(), end = each.newView->Object().Position();
            each.way = container->CurveData ? BezierFlight(*container->CurveData, start, end)
                                            : BezierFlight::Straight(start, end);
        }
        // Must come after the loop, or the pictures would be destroyed along with the screen that
        // holds them.
        reward->Destroy();
    }

    void Place() {
        // Start, Update and Finish can each come here; only the first call exchanges the tokens
        // and plays the sound.
        if (std::exchange(isPlaced, true)) return;
        DestroyMoving();
        for (Placed& each : placed) {
            if (each.oldView) each.oldView->PlayAnimationClipExclusively(each.disappear);
            if (!each.newView) continue;
            each.newView->SetVisible(true);
            each.newView->PlayAnimationClip(appear);
        }
        if (!settings.audioEventNameTokenAppear.empty())
            Engine::Current().sounds.Play(settings.audioEventNameTokenAppear);
    }
    void DestroyMoving() {
        for (Placed& each : placed)
            if (each.moving) each.moving->Destroy();
    }

    GridView& gridView;
    const PreGameBoostViewSettings& settings;
    const ViewClip* appear;
    std::vector<Placed> placed;
    std::vector<GridIndex> cells;
    Ref<SceneObject> reward;  // a screen from which they come
    Ref<PreGameBoostRewardContainer> container;
    std::optional<Curve> scaleDuringMovement;
    float openDuration = 0, moveDuration = 0;
    bool isSkipped = false, isPlaced = false;
};
}

void AddBoostViews(RecordViews& views) {
    // Each action is added under the SyncKey of its record.
    views.Add<EntityHeroMoveTransformData>(
        [](StagePlayback& stage, auto& hero) { stage.Add<HeroMoveTransformEntity>(hero.SyncKey, hero); });
    views.Add<EntityPreGameBoostTransformData>(
        [](StagePlayback& stage, auto& boosts) { stage.Add<PreGameBoostTransformEntity>(boosts.SyncKey, boosts); });
}
