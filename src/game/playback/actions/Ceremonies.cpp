// The whole board at once.
#include "engine/Engine.h"
#include "game/playback/EntityAnimationQueue.h"
#include "game/playback/PlaybackBuilder.h"
#include "game/playback/views/ShuffleCeremonyController.h"

namespace {
// The flight has two legs: each token goes from where its view stands to a random spot near the
// middle of the board, then on to its new cell. The constructor fixes all times, because the time
// model needs Duration before anything plays; Start gathers the tokens, Update moves them along
// the current leg, and Finish sets them on their final places.
class ShuffleCeremony : public IGridViewAction {
public:
    ShuffleCeremony(StagePlayback& stage, const EntityShuffleCeremonyData& ceremony)
        : IGridViewAction(GridViewActionType::ShuffleCeremony, ceremony.shuffleControllerEntity),
          gridView(stage.gridView),
          model(stage.stage.model),
          ceremony(ceremony) {
        DoesBlockMoreGridResolving = true;
        auto* controller = gridView.GetGridEntityView(Entity);
        // Without a controller view or its record, info keeps pointing to atOnce, so the code
        // below can use it without a null check.
        if (auto* found = controller ? controller->Record<ShuffleCeremonyController>() : nullptr) info = found;
        // Cell centres lie on whole numbers, so a board 9 wide and 8 high has its middle at (8, 7)
        // * 0.5 = (4, 3.5).
        middle = Vec2(float(gridView.Layout().Width - 1), float(gridView.Layout().Height - 1)) * 0.5f;
        if (auto* look = gridView.LookOf(info->shuffleView)) {
            bowl = &gridView.CreateView(*look, middle);
            bowl->SetVisible(false);
            animations = EntityAnimationQueue(bowl);
            for (auto* clip : {&info->introAnimation, &info->shuffleAnimation, &info->outroAnimation})
                animations.AddAnimation(*clip);
        }
        there = info->tokenToShuffleTimings.TotalDuration();
        // The clips in the queue and the two legs run side by side, so the longer of them sets the
        // length.
        Duration = std::max(animations.TotalLength(), there + info->tokenToFinalPositionTimings.TotalDuration());
    }
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        playbackCounter = timeModel.CurrentPlaybackCounter;
        StartTime = timeModel.MaxTime();
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        timeModel.SetTimeAtGridIndex({0, 0}, StartTime, Duration, *this);
    }

    void Start() override {
        auto& sound = info->audioEventNameShuffleCeremony;
        if (!sound.empty()) Engine::Current().sounds.Play(sound);
        if (auto* controller = gridView.GetGridEntityView(Entity)) controller->SetVisible(false);
        ShuffleCeremonyAnimInfo::Counts counts;
        RandomNumberProvider random;
        for (auto& [entity, target] : ceremony.shuffledEntities) {
            // Counted before the view is looked up, so that an entity without a view still counts.
            // Categories keep the order in which they first occur: red, blue, red gives red 2,
            // blue 1.
            if (auto category = model.TryGetProperty(Property::MatchCategory, entity)) {
                auto known = std::ranges::find(counts, *category, &std::pair<Name, int>::first);
                if (known == counts.end()) known = counts.insert(known, {*category, 0});
                ++known->second;
            }
            auto* view = gridView.GetGridEntityView(entity);
            if (!view) continue;
            view->ClaimMovement(playbackCounter);
            Vec2 start = view->GetTokenLocalPosition();
            // The end is the entity's own position shifted by whole cells, not the position of the
            // target cell, so an entity of several cells keeps the offset of its centre. From
            // origin (2, 3) to target (5, 1) the shift is (3, -2).
            CoordinateOffset way = target - entity.Origin();
            tokens.push_back({view, start, middle + Vec2(random.NextSingle(-0.7f, 0.7f), random.NextSingle(0, 0.5f)),
                              GridView::CalculatePositionForEntity(entity, model) + Vec2(float(way.x), float(way.y)),
                              random.NextSingle(), random.NextSingle()});
        }
        // The tokens are already gathered here, so they fly even when there is no bowl to show.
        if (!bowl) return;
        if (auto* content = bowl->Record<ShuffleCeremonyAnimInfo>())
            content->UpdateTokenRenderers(*bowl, std::move(counts));
        bowl->SetVisible(true);
        animations.Start();
    }
    void Update(float elapsed) override {
        animations.Update(elapsed);
        // The second leg counts its time from the moment there; a token still waiting out its
        // delay stays where the first leg left it.
        bool isBack = elapsed >= there;
        for (Token& token : tokens)
            if (isBack)
                Move(token, info->tokenToFinalPositionTimings, elapsed - there, token.delayBack, token.mixed,
                     token.end);
            else
                Move(token, info->tokenToShuffleTimings, elapsed, token.delayThere, token.start, token.mixed);
    }
    void Finish() override {
        animations.Stop();
        for (Token& token : tokens) {
            if (!token.view) continue;
            token.view->RemoveAnimationClip(info->tokenToShuffleTimings.tokenMovingAnimClip);
            token.view->RemoveAnimationClip(info->tokenToFinalPositionTimings.tokenMovingAnimClip);
            // The last Update may stop short of the end, so the place is set once more, unless
            // another playback has claimed the view since.
            if (token.view->IsMovedBy(playbackCounter)) token.view->SetTokenLocalPosition(token.end);
        }
        if (bowl) bowl->Object().Destroy();
        gridView.DestroyGridEntityView(Entity);
    }

private:
    struct Token {
        Ref<GridEntityView> view;
        Vec2 start, mixed, end;
        float delayThere, delayBack;  // parts of the random delay
        const ViewClip* clip = nullptr;
    };
    void Move(Token& token, const ShuffleCeremonyTokenTiming& timing, float elapsed, float delay, Vec2 from, Vec2 to) {
        // Each token starts at its own time: a fixed delay of 0.1, a random one of 0.4 and a delay
        // part of 0.5 make it wait 0.3 seconds.
        elapsed -= timing.fixedDelayBeforeMove + delay * timing.randomDelayBeforeMove;
        if (!token.view || elapsed <= 0) return;
        // Remembering the clip starts it once per leg instead of on each Update. If both legs use
        // the same clip, it simply plays on.
        if (std::exchange(token.clip, timing.tokenMovingAnimClip) != timing.tokenMovingAnimClip) {
            token.view->RemoveAnimationClip(info->tokenToShuffleTimings.tokenMovingAnimClip);
            token.view->PlayAnimationClip(timing.tokenMovingAnimClip);
        }
        float part = timing.moveDuration > 0 ? std::min(1.0f, elapsed / timing.moveDuration) : 1;
        // The value of the curve is not clamped, so a curve may carry a token past its goal and
        // back.
        if (timing.moveCurve) part = timing.moveCurve->At(part, 0);
        if (token.view->IsMovedBy(playbackCounter)) token.view->SetTokenLocalPosition(from + (to - from) * part);
    }

    static inline const ShuffleCeremonyController atOnce;  // where the view has no settings
    GridView& gridView;
    // Start still reads the model and the ceremony through these references, so both must outlive
    // the building of the playback.
    const GridEntityModel& model;
    const EntityShuffleCeremonyData& ceremony;
    const ShuffleCeremonyController* info = &atOnce;
    Vec2 middle;
    Ref<GridEntityView> bowl;
    EntityAnimationQueue animations;
    std::vector<Token> tokens;
    float there = 0;  // when all have arrived in the bowl
    int playbackCounter = 0;
};
}

void AddCeremonyViews(RecordViews& views) {
    views.Add<EntityShuffleCeremonyData>(
        [](StagePlayback& stage, auto& ceremony) { stage.Add<ShuffleCeremony>(ceremony.SyncKey, ceremony); });
}
