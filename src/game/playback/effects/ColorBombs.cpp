// Chillies reach for all tokens of a colour.
#include "IOnRemoveAction.h"
#include "Projectiles.h"
#include "game/playback/grid/BoardParticles.h"
#include "game/playback/grid/EntityAnimationQueue.h"

namespace {
// Plays the bombs that act on many tokens at once: one sends a ray to each target, the other lets
// tokens pop as a wave passes. In both, Setup collects the targets, ApplyViewTimings turns booked
// removal times into times since the bomb's start, and OnUpdate plays what is due. Setup has to
// come first, as the later steps work on its lists. The helper here gives the first match category
// found in a cell, or an empty name if there is none.
Name CategoryAt(const GridEntityModel& model, GridIndex cell) {
    for (const GridEntity& entity : model.At(cell))
        if (auto category = model.TryGetProperty(Property::MatchCategory, entity)) return *category;
    return {};
}

// Looks at removals and claims and takes the window that starts last: with a removal at 1.2 and a
// claim at 1.5 it gives 1.5. Without either, the synchronized time of the cell has to do.
float RemovalTimeAt(GridIndex cell, const MappedTimeModel& timeModel) {
    const MappedTimeModel::TimeWindow* latest = nullptr;
    for (auto type : {GridViewActionType::RemoveEntity, GridViewActionType::ClaimTokenRemovedObjective})
        if (auto* window = timeModel.TryGetLatestTimeWindowOfViewActionTypeAtGridIndices({&cell, 1}, type))
            if (!latest || window->StartTime > latest->StartTime) latest = window;
    return latest ? latest->StartTime : timeModel.GetSynchronizedTime({&cell, 1});
}

struct RayPrefabInfo {
    Name colorProperty;  // a match category
    ViewRef ray;         // a beam, or what flies in an arc
    void Describe(Fields& fields) {
        fields("colorProperty", colorProperty);
        fields("ray", ray).Required();
    }
};

// Sends out a beam to one token after another.  They hold what they have caught until all of it goes.
struct ColorBombEffect : RemoveEffect<ColorBombEffect> {
    float timeBetweenShootingRays = 0, rayShootingVelocity = 0;
    float longestShootingDuration = 1e9f;  // when there are many, they follow each other faster
    TweenType rayEasingFunction = TweenType::Linear;
    ClipRef activationClip, activatedLoopingClip, removeAnimationClip;
    float activatedLoopingDuration = 0;
    std::vector<RayPrefabInfo> rayPrefabs;  // the first one is for all colours that have none
    EffectRef sourcePfx;
    std::string sfxEvent;
    void Describe(Fields& fields) override {
        fields("timeBetweenShootingRays", timeBetweenShootingRays);
        fields("longestShootingDuration", longestShootingDuration);
        fields("rayShootingVelocity", rayShootingVelocity).Required();
        fields("rayEasingFunction", rayEasingFunction);
        fields("activationClip", activationClip);
        fields("activatedLoopingClip", activatedLoopingClip);
        fields("activatedLoopingDuration", activatedLoopingDuration);
        fields("removeAnimationClip", removeAnimationClip);
        fields("rayPrefabs", rayPrefabs).Required();
        fields("sourcePfx", sourcePfx);
        fields("sfxEvent", sfxEvent);
    }

    // Gives the factor that fits all shots into the longest duration: 40 rays at 0.1 would take 4
    // seconds, so a limit of 2 gives 0.5, while 5 rays stay at 1. The lower bound avoids a
    // division by zero without rays or without an interval.
    float Hurry(std::size_t count) const {
        return std::min(1.0f, longestShootingDuration / std::max(timeBetweenShootingRays * float(count), 1e-3f));
    }
    // Shortens the stagger by the same factor as the rays, so that the tokens' own actions keep
    // pace with the beams that reach them.
    void OnStaggerDataAboutToBeUsed(StaggerDataInformation& stagger, std::size_t affectedCells) const override {
        for (auto* list : {&stagger.StaggerInformationList, &stagger.TransformStaggerInformationList})
            for (StaggerInformation& info : *list) {
                info.delayMultipliedNumAffectedTokens *= Hurry(affectedCells);
                info.delayPerPreviousStaggeredToken *= Hurry(affectedCells);
            }
    }

    void Setup() override {
        // Damaged cells come first in the list, so their rays are fired before those for
        // transformed tokens.
        for (auto& damage : stage->All<GridDamageData>())
            if (damage.sourceEntityID == caller->Entity.ID)
                for (GridIndex cell : damage.damagedIndices) QueueRay(cell, FindRemovedView(cell), true);
        // Transformations are matched by source cell, as the bomb may cover several. Cells without
        // a match category get no ray.
        for (auto& transformed : stage->All<EntityTransformedData>())
            if (Contains(caller->Entity.GridIndices, transformed.sourceGridIndex))
                for (GridIndex cell : transformed.entity.GridIndices)
                    if (!CategoryAt(stage->model, cell).empty()) QueueRay(cell, FindOldView(transformed.entity), false);

        // The interval depends on the number of rays, so this can only follow once all are queued.
        float step = timeBetweenShootingRays * Hurry(rays.size()), nextTimeToFire = activationClip.Length();
        // With an activation clip of 0.5 and a step of 0.1, three rays fire at 0.5, 0.6 and 0.7,
        // and 0.8 is left as the base for loopingEnd.
        for (RayInfo& ray : rays) ray.timeToFire = std::exchange(nextTimeToFire, nextTimeToFire + step);
        loopingEnd = nextTimeToFire + activatedLoopingDuration;

        queue = EntityAnimationQueue(view);
        queue.AddAnimation(activationClip);
        // The looping clip fills exactly the time between the end of the activation and
        // loopingEnd, so the bomb stays active until the last ray is out.
        queue.AddAnimation(activatedLoopingClip, loopingEnd - queue.TotalLength());
        queue.AddAnimation(removeAnimationClip);
        caller->Duration = queue.TotalLength();
    }

    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        // OnUpdate counts from the start of the action, so the booked time is made relative to it.
        // Rays already marked as triggered need no time.
        for (RayInfo& ray : rays)
            if (!ray.hasTriggeredRemovePfx)
                ray.timeToTriggerRemovePfx = RemovalTimeAt(ray.targetIndex, timeModel) - caller->StartTime;
    }

    void StartAction() override {
        // No clip is given here, because the queue plays all three in turn.
        Activate({}, sfxEvent);
        Emit(sourcePfx);
        queue.Start();
    }

    void OnUpdate(float elapsed) override {
        queue.Update(elapsed);
        for (RayInfo& ray : rays) {
            // The flag is exchanged only once the time has come, so each ray fires once, and a
            // long frame fires all that are due.
            if (elapsed >= ray.timeToFire && !std::exchange(ray.hasSpawned, true)) Fire(ray);
            if (elapsed >= ray.timeToTriggerRemovePfx && !std::exchange(ray.hasTriggeredRemovePfx, true))
                ShowRemoval(ray);
        }
    }

    void Finish() override {
        queue.Stop();
        RemoveView();
    }

private:
    struct RayInfo {
        ViewRef rayPrefab;
        GridIndex targetIndex;
        Name category;
        Ref<GridEntityView> gridEntityView;  // of what it hits
        float timeToFire = 0, timeToTriggerRemovePfx = 0;
        bool hasSpawned = false, hasTriggeredRemovePfx = false;
    };

    GridViewActionTypes IgnoredTypes() const override { return waitsForBubbles; }

    void QueueRay(GridIndex cell, GridEntityView* target, bool removesIt) {
        Name category = CategoryAt(stage->model, cell);
        auto prefab = std::ranges::find(rayPrefabs, category, &RayPrefabInfo::colorProperty);
        // An unknown category falls back on the first prefab; an empty list gives no ray at all.
        if (prefab == rayPrefabs.end()) prefab = rayPrefabs.begin();
        if (prefab == rayPrefabs.end()) return;
        rays.push_back({prefab->ray, cell, category, target});
        // Marked as done from the start if the token is only transformed or has no view, so that
        // no removal effect is shown for it.
        rays.back().hasTriggeredRemovePfx = !removesIt || !target;
    }

    // A view that is about to replace another one is hidden still, and goes where that one goes.
    GridEntityView* FindOldView(const GridEntity& entity) const {
        auto* current = gridView->GetGridEntityView(entity);
        bool isWaiting = current && !current->Object().IsActiveSelf() && !current->linkedViews.empty();
        // TransformEntity hides the new view and links the old one to it, so the link leads to the
        // view the player still sees.
        return isWaiting ? current->linkedViews.back().Get() : current;
    }

    GridEntityView* FindRemovedView(GridIndex cell) const {
        for (auto& removed : stage->All<EntityRemovedData>())
            if (Contains(removed.entity.GridIndices, cell)) return gridView->GetGridEntityView(removed.entity);
        return nullptr;
    }

    void Fire(const RayInfo& ray) {
        if (!view) return;
        Vec2 start = view->GetTokenLocalPosition(), target = GridView::PositionOf(ray.targetIndex);
        // A distance of 600 at a velocity of 1200 takes 0.5; without a velocity the ray arrives at
        // once.
        float duration = rayShootingVelocity > 0 ? (target - start).Length() / rayShootingVelocity : 0;
        // Holds copies, since it is called after Fire has returned, and checks the view again at
        // that time.
        auto hit = [hitView = ray.gridEntityView, category = ray.category] {
            auto* info = hitView ? hitView->Record<TokenAnimSpecialsEffectOnTokenInfo>() : nullptr;
            if (!info) return;
            if (auto clip = info->GetHitByBeamAnimation(category)) hitView->PlayAnimationClipExclusively(clip);
        };
        const EntityViewTemplate& look = *ray.rayPrefab;
        if (look.Get<AnimatedRocketCurve::Settings>())
            return AnimatedRocketCurve::Launch(*gridView, look, start, target, duration, hit);
        // A beam that arrives holds its token until loopingEnd: fired at 1.0 with a flight of 0.5
        // and an end at 3.0, it stays for 1.5.
        float untilAllGoes = loopingEnd - ray.timeToFire - duration;
        ScalingBeam::Launch(*gridView, look, start, {target, duration, rayEasingFunction, untilAllGoes, hit});
    }

    static void ShowRemoval(const RayInfo& ray) {
        auto* info = ray.gridEntityView ? ray.gridEntityView->Record<TokenAnimSpecialsEffectOnTokenInfo>() : nullptr;
        if (info) ray.gridEntityView->Emit(info->RemovedByBeamPfx.name);
    }

    EntityAnimationQueue queue;
    std::vector<RayInfo> rays;
    float loopingEnd = 0;
};

// Two of them clear the board: a wave goes out, and everything pops as it passes.
struct ColorColorBombEffect : RemoveEffect<ColorColorBombEffect> {
    EffectRef explosionParticleEffectPrefab, rippleObject, destroyedTokenExplosion;
    ClipRef activationClip;
    std::string sfxEvent;
    void Describe(Fields& fields) override {
        fields("explosionParticleEffectPrefab", explosionParticleEffectPrefab);
        fields("rippleObject", rippleObject);
        fields("destroyedTokenExplosion", destroyedTokenExplosion);
        fields("activationClip", activationClip);
        fields("sfxEvent", sfxEvent);
    }

    void Setup() override {
        caller->Duration = activationClip.Length();
        // Without an effect for the tokens there is nothing to queue, and the action lasts just as
        // long as its clip.
        if (destroyedTokenExplosion.name.empty()) return;
        // Takes only tokens this bomb removes, without the bomb itself. Their colour is stored
        // now, because their views may be gone when the effect is due.
        for (auto& removed : stage->All<EntityRemovedData>())
            if (removed.entity != caller->Entity && removed.sourceEntityID == caller->Entity.ID)
                if (auto* target = gridView->GetGridEntityView(removed.entity);
                    target && stage->model.TryGetProperty(Property::MatchCategory, removed.entity))
                    queuedFX.push_back({removed.entity.Origin(), target->Look().color});
    }

    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        for (RemovalInfo& removal : queuedFX) {
            removal.timeToRemove = RemovalTimeAt(removal.cell, timeModel) - caller->StartTime;
            // The action has to outlast the last pop, or OnUpdate would end too early: a clip of
            // 1.0 and a removal at 1.8 make it last 1.8.
            caller->Duration = std::max(caller->Duration, removal.timeToRemove);
        }
    }

    void StartAction() override { Activate(activationClip, sfxEvent); }

    void OnUpdate(float elapsed) override {
        // The bomb is hidden as its clip ends while the action goes on for the wave. Exchanging
        // the visibility also makes the burst happen only once.
        if (elapsed >= activationClip.Length() && view && std::exchange(view->IsVisible, false)) {
            Emit(explosionParticleEffectPrefab);
            Emit(rippleObject);
        }
        // Each entry is dropped in the same pass that shows its effect, so no token pops twice.
        std::erase_if(queuedFX, [&](const RemovalInfo& removal) {
            if (elapsed < removal.timeToRemove) return false;
            gridView->Emit(destroyedTokenExplosion.name, {GridView::PositionOf(removal.cell), removal.color});
            return true;
        });
    }

private:
    GridViewActionTypes IgnoredTypes() const override { return waitsForFalls; }
    struct RemovalInfo {
        GridIndex cell;
        Color color;
        float timeToRemove = 0;
    };
    std::vector<RemovalInfo> queuedFX;
};
}

void AddColorBombEffects(RemoveEffectTypes& types) {
    types.Add<ColorBombEffect>("ColorBombEffect");
    types.Add<ColorColorBombEffect>("ColorColorBombEffect");
}
