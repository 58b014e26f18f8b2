// The board is shuffled at the player's wish: all tokens fly into one thing and come out of it to their new cells.
#include "ObjectiveFlight.h"
#include "engine/Engine.h"
#include "game/playback/grid/EntityAnimationQueue.h"

namespace {
// Creates the views around the tokens hidden and fixes the Duration in the constructor, gathers
// the tokens in Start, moves them along two legs in Update and puts them on their new cells in
// Finish.
class ShuffleCeremony : public IGridViewAction {
public:
    ShuffleCeremony(StagePlayback& stage, const EntityShuffleCeremonyData& ceremony)
        : IGridViewAction(GridViewActionType::ShuffleCeremony, ceremony.shuffleControllerEntity),
          gridView(stage.gridView),
          model(stage.stage.model),
          ceremony(ceremony),
          middle(Vec2(float(gridView.Layout().Width - 1), float(gridView.Layout().Height - 1)) * 0.5f) {
        DoesBlockMoreGridResolving = true;
        auto* controller = gridView.GetGridEntityView(Entity);
        info = controller ? controller->Record<ShuffleCeremonyController>() : nullptr;
        // Without the controller's record nothing is shown: Start and Update return at once, and
        // Finish only destroys the controller's view.
        if (!info) return;
        CreateView(gridView.LookOf(stage.settings.shuffleBoostPrefab), ObjectiveFlight::sortingOrder + 1);
        // The front view has to come first, as its record names the look of the one behind.
        // CreateView adds nothing for a missing look, hence the test for empty.
        if (!views.empty())
            if (auto* behind = views[0].view->Record<ShuffleCeremonyAnimInfo>(); behind && behind->viewBehindTokens)
                CreateView(&*behind->viewBehindTokens, ObjectiveFlight::sortingOrder - 1);
        Duration = info->tokenToShuffleTimings.TotalDuration() + info->tokenToFinalPositionTimings.TotalDuration();
        // The longest wins: legs of 1 and 0.8 give 1.8, but clips of 2.1 in all stretch the action
        // to 2.1.
        for (Shown& shown : views) Duration = std::max(Duration, shown.animations.TotalLength());
    }

    // Starts after everything timed so far, because tokens from all over the board may take part.
    void CalculateViewTimings(const MappedTimeModel& timeModel) override { StartTime = timeModel.MaxTime(); }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {  // enough for all that waits for everything
        timeModel.SetTimeAtGridIndex({0, 0}, StartTime, Duration, *this);
    }

    void Start() override {
        if (!info) return;
        if (!info->audioEventNameShuffleCeremony.empty())
            Engine::Current().sounds.Play(info->audioEventNameShuffleCeremony);
        for (Shown& shown : views) {
            if (shown.view) shown.view->SetVisible(true);
            shown.animations.Start();
        }
        std::vector<std::pair<Name, int>> countPerCategory;
        for (auto& [entity, destination] : ceremony.shuffledEntities) {
            if (auto category = model.TryGetProperty(Property::MatchCategory, entity)) {
                // A linear search keeps the categories in the order in which they first appear.
                // Tokens without a category are not counted, but fly all the same.
                auto known = std::ranges::find(countPerCategory, *category, &std::pair<Name, int>::first);
                if (known == countPerCategory.end()) known = countPerCategory.insert(known, {*category, 0});
                ++known->second;
            }
            AddToken(entity, destination);
        }
        if (views.empty() || !views[0].view) return;
        if (auto* shuffled = views[0].view->Record<ShuffleCeremonyAnimInfo>())
            shuffled->UpdateTokenRenderers(*views[0].view, std::move(countPerCategory));
    }

    void Update(float elapsed) override {
        if (!info) return;
        for (Shown& shown : views) shown.animations.Update(elapsed);
        auto &toShuffle = info->tokenToShuffleTimings, &toBoard = info->tokenToFinalPositionTimings;
        for (Token& token : tokens) {
            // The way back is tried first, and the way in only while that has not begun. If the
            // way in totals 1, the token's random delay is 0.1 and the fixed delay 0.2, the way
            // back begins after 1.3. Until then the first leg, held at its end, keeps the token at
            // its shuffle point.
            float elapsedBack = elapsed - toShuffle.TotalDuration() - token.delayToBoard;
            if (!Move(token, toBoard, elapsedBack, token.shuffle, token.end))
                Move(token, toShuffle, elapsed - token.delayToShuffle, token.start, token.shuffle);
        }
    }

    void Finish() override {
        for (Shown& shown : views) {
            shown.animations.Stop();
            if (shown.view) shown.view->Object().Destroy();
        }
        for (Token& token : tokens) {
            if (!token.view) continue;
            token.view->RemoveAnimationClip(token.clip);
            // Gives up the sorting order set in AddToken, which had lifted the token over the
            // interface.
            token.view->Object().order.reset();
            // Lands the token exactly on its cell even if the last update came early, unless
            // another action has taken over its movement.
            if (token.view->IsMovedBy(PlaybackCounter)) token.view->SetTokenLocalPosition(token.end);
        }
        gridView.DestroyGridEntityView(Entity);
    }

private:
    struct Shown {  // beside the tokens
        Ref<GridEntityView> view;
        EntityAnimationQueue animations;
    };
    struct Token {
        Ref<GridEntityView> view;
        Vec2 start, waypoint, shuffle, end;
        float delayToShuffle, delayToBoard;
        const ViewClip* clip = nullptr;  // of its way now
    };

    void CreateView(const EntityViewTemplate* look, int sortingOrder) {
        if (!look) return;
        GridEntityView& view = gridView.CreateView(*look, middle + info->animationMount);
        view.SetSortingOrder(sortingOrder);
        // The view exists from construction on, but must not be seen before Start.
        view.SetVisible(false);
        Shown& shown = views.emplace_back(Ref(&view), EntityAnimationQueue(&view));
        // The queue plays these in this order, and its total length feeds the Duration.
        for (const ClipRef& clip : {info->introAnimation, info->shuffleAnimation, info->outroAnimation})
            shown.animations.AddAnimation(clip);
    }

    void AddToken(const GridEntity& entity, GridIndex destination) {
        auto* view = gridView.GetGridEntityView(entity);
        if (!view) return;
        // Move and Finish touch the position only while this claim holds.
        view->ClaimMovement(PlaybackCounter);
        view->SetSortingOrder(ObjectiveFlight::sortingOrder);
        // One random number serves both axes, so the point lies on the line between the two: from
        // (0, 0) to (2, 4), 0.5 gives (1, 2), counted from the middle of the board.
        auto between = [&](Vec2 from, Vec2 to) { return middle + from + (to - from) * chance.NextSingle(); };
        CoordinateOffset offset = destination - entity.Origin();
        tokens.push_back(
            {.view = view,
             .start = view->GetTokenLocalPosition(),
             .waypoint = between(info->waypointStart, info->waypointEnd),
             .shuffle = between(info->targetStart, info->targetEnd),
             .end = GridView::CalculatePositionForEntity(entity, model) + Vec2(float(offset.x), float(offset.y)),
             .delayToShuffle = chance.NextSingle() * info->tokenToShuffleTimings.randomDelayBeforeMove,
             .delayToBoard = chance.NextSingle() * info->tokenToFinalPositionTimings.randomDelayBeforeMove});
    }

    // False: that leg has not begun.
    bool Move(Token& token, const ShuffleCeremonyTokenTiming& timing, float elapsed, Vec2 from, Vec2 to) {
        elapsed -= timing.fixedDelayBeforeMove;
        if (elapsed <= 0) return false;
        // The leg has begun even if the token may not be moved, so Update must not fall back to
        // the leg before.
        if (!token.view || !token.view->IsMovedBy(PlaybackCounter)) return true;
        // Changes clips only when the leg does. Without this test the clip would be removed and
        // played anew at each update.
        if (token.clip != timing.tokenMovingAnimClip) {
            token.view->RemoveAnimationClip(token.clip);
            token.view->PlayAnimationClip(token.clip = timing.tokenMovingAnimClip);
        }
        float part = timing.moveDuration > 0 ? std::min(elapsed / timing.moveDuration, 1.0f) : 1;
        if (timing.moveCurve) part = timing.moveCurve->At(part, 0);
        // The one waypoint serves as both inner points of the curve, and both legs bend by way of
        // it.
        token.view->SetTokenLocalPosition(BezierFlight(from, token.waypoint, token.waypoint, to).At(part));
        return true;
    }

    GridView& gridView;
    const GridEntityModel& model;
    // Held by reference: the record must outlive the action, as Start still reads the shuffled
    // entities from it.
    const EntityShuffleCeremonyData& ceremony;
    const Vec2 middle;  // of the board
    const ShuffleCeremonyController* info = nullptr;
    std::vector<Shown> views;  // in front of the tokens, behind them
    std::vector<Token> tokens;
    RandomNumberProvider chance;
};
}

void AddShuffleCeremonyViews(RecordViews& views) {
    views.Add<EntityShuffleCeremonyData>(
        [](StagePlayback& stage, auto& ceremony) { stage.Add<ShuffleCeremony>(ceremony.SyncKey, ceremony); });
}
