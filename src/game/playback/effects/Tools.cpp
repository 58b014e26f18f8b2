// The player's tools, and others that go by a few clips.
#include "IOnRemoveAction.h"
#include "engine/Engine.h"
#include "game/playback/grid/EntityAnimationQueue.h"
#include "game/playback/templates/CubeBezierCurveData.h"

namespace {
// Plays two clips one after the other in place, and removes the view when both are over.
struct AnimatedRemoveEffect : RemoveEffect<AnimatedRemoveEffect> {
    ClipRef removeAnimationClip, postRremoveAnimationClip;
    // When false, TryAddRemoveEffect drops the action and the entity takes the default removal.
    bool overridesRemoveEntity = true;
    std::string sfxEvent;
    void Describe(Fields& fields) override {
        fields("removeAnimationClip", removeAnimationClip);
        fields("postRremoveAnimationClip", postRremoveAnimationClip);
        fields("overridesRemoveEntity", overridesRemoveEntity);
        fields("sfxEvent", sfxEvent);
    }

    void Setup() override {
        queue = EntityAnimationQueue(view);
        queue.AddAnimation(removeAnimationClip);
        queue.AddAnimation(postRremoveAnimationClip);
        caller->Duration = queue.TotalLength();
    }
    void StartAction() override {
        // The clip is empty because the queue plays the real ones; this call is for the sound and
        // for raising the view.
        Activate({}, sfxEvent);
        queue.Start();
    }
    void OnUpdate(float elapsed) override { queue.Update(elapsed); }
    void Finish() override {
        queue.Stop();
        RemoveView();
    }
    bool ShouldUseInsteadOfDefaultRemoveEntity() const override { return overridesRemoveEntity; }

private:
    // Falls do not hold it up, but a SpawnBubbleToken on its cells does.
    GridViewActionTypes IgnoredTypes() const override { return waitsForBubbles; }
    EntityAnimationQueue queue;
};

// Flies to the cell that it hits.
struct TargetHitAndSelfRemoveEffect : RemoveEffect<TargetHitAndSelfRemoveEffect> {
    ClipRef activationClip, travelingClip, hitTargetClip;
    CubeBezierCurveData curveData;
    void Describe(Fields& fields) override {
        fields("activationClip", activationClip);
        fields("travelingClip", travelingClip);
        fields("hitTargetClip", hitTargetClip);
        fields("curveData", curveData);
    }

    void Setup() override {
        for (auto& damage : stage->All<GridDamageData>()) {
            auto& cells = damage.damagedIndices;
            // The first fitting damage wins. Damage that begins on the entity's own cells is no
            // target: for an entity on (2, 3), first cells of (2, 3) and then (5, 3) give (5, 3).
            if (target || damage.sourceEntityID != caller->Entity.ID || cells.empty()) continue;
            if (!Contains(caller->Entity.GridIndices, cells[0])) target = GridView::PositionOf(cells[0]);
        }
        // Without a target no clips are queued, and ShouldUseInsteadOfDefaultRemoveEntity then
        // sends the entity the default way.
        if (!target) return;
        queue = EntityAnimationQueue(view);
        queue.AddAnimation(activationClip);
        queue.AddAnimation(travelingClip);
        queue.AddAnimation(hitTargetClip);
        caller->Duration = queue.TotalLength();
    }
    void StartAction() override {
        Activate({});
        queue.Start();
        // The path is built here and not in Setup, so that it begins where the view stands at this
        // moment. The target is set, since TryAddRemoveEffect drops an action that has none.
        if (view) flight = BezierFlight(curveData, view->GetTokenLocalPosition(), *target);
    }
    void OnUpdate(float elapsed) override {
        queue.Update(elapsed);
        // The view stays put during the first clip. With clips of 0.5 and 1 second, an elapsed
        // time of 1 gives 0.5 travelled and so half the flight. The lower bound on the length
        // avoids a division by zero.
        float travelled = elapsed - activationClip.Length();
        if (view && travelled > 0)
            view->SetTokenLocalPosition(flight.At(travelled / std::max(travelingClip.Length(), 0.001f)));
    }
    void Finish() override {
        queue.Stop();
        RemoveView();
    }
    bool ShouldUseInsteadOfDefaultRemoveEntity() const override { return target.has_value(); }

private:
    GridViewActionTypes IgnoredTypes() const override {
        using enum GridViewActionType;
        // It also ignores WaitForRemoveSyncNullAction, which the default set does not.
        return {FallWithGravity, GravitySyncNullAction, SpawnBubbleToken, WaitForRemoveSyncNullAction};
    }
    EntityAnimationQueue queue;
    BezierFlight flight;
    std::optional<Vec2> target;
};

// Comes in from the edge of the screen and sweeps a row to the right, or a column downwards.
struct InGameBoostDamageLineEffect : RemoveEffect<InGameBoostDamageLineEffect> {
    bool isHorizontal = false;
    ClipRef introAnimation, startDamagingAnimation, damagingAnimation;
    float introMovementDuration = 0;
    Curve introMovementCurve{{{0, 0}, {1, 1}}};
    float movementVelocity = 8;  // cells a second
    // Places on the tool, in cells from its middle: those that are at the edge of the screen when it begins and ends,
    // and the one that does the damage.
    Vec2 startMountingPoint, endMountingPoint, damagingPoint;
    std::string sfxEvent;
    void Describe(Fields& fields) override {
        fields("isHorizontal", isHorizontal);
        fields("introAnimation", introAnimation);
        fields("startDamagingAnimation", startDamagingAnimation);
        fields("damagingAnimation", damagingAnimation);
        fields("introMovementDuration", introMovementDuration);
        fields("introMovementCurve", introMovementCurve);
        fields("movementVelocity", movementVelocity);
        fields("startMountingPoint", startMountingPoint);
        fields("endMountingPoint", endMountingPoint);
        fields("damagingPoint", damagingPoint);
        fields("sfxEvent", sfxEvent);
    }

    // The wave begins with the sweep.
    void OnStaggerDataAboutToBeUsed(StaggerDataInformation& stagger, std::size_t) const override {
        // Damage is held back until the tool has come in and played its starting clip. Only the
        // first entry is changed, and an empty list is left alone.
        if (!stagger.StaggerInformationList.empty()) stagger.StaggerInformationList[0].delay = SweepStart();
    }

    void Setup() override {
        Vec2 first = view->GetTokenLocalPosition();
        Vec2 screen = Engine::Current().Root().Size();
        Vec2 topLeft = gridView->FromCanvas({0, screen.y}), bottomRight = gridView->FromCanvas({screen.x, 0});
        // Places the tool so that its damagingPoint, not its middle, lies on the chosen cell: a
        // cell at (4, 3) and a point of (1, 0) give (3, 3). The axis that is not swept keeps this
        // value in all three places.
        start = damagingStart = end = first - damagingPoint;
        if (isHorizontal) {
            // Puts the mounting point on the edge: with the left edge at -2 and a point at 3 the
            // tool starts at -5.
            start.x = topLeft.x - startMountingPoint.x;
            end.x = bottomRight.x - endMountingPoint.x;
        } else {
            start.y = topLeft.y - startMountingPoint.y;
            end.y = bottomRight.y - endMountingPoint.y;
        }
        // A way of 12 cells at 8 cells a second takes 1.5 seconds. The lower bound keeps a
        // velocity of 0 from dividing by zero.
        damagingDuration = (end - damagingStart).Length() / std::max(movementVelocity, 0.1f);
        queue = EntityAnimationQueue(view);
        // The intro gets the time of the movement, not of its clip, to agree with SweepStart.
        queue.AddAnimation(introAnimation, introMovementDuration);
        queue.AddAnimation(startDamagingAnimation);
        // When the clip is longer than the sweep, the tool waits at its end until the clip is
        // over.
        queue.AddAnimation(damagingAnimation, std::max(damagingDuration, damagingAnimation.Length()));
        caller->Duration = queue.TotalLength();
        // Hidden until StartAction, as the action may still have to wait for its turn.
        view->SetVisible(false);
    }
    void StartAction() override {
        Activate({}, sfxEvent);
        if (view) view->SetVisible(true);
        queue.Start();
    }
    void OnUpdate(float elapsed) override {
        queue.Update(elapsed);
        if (!view) return;
        float entered = introMovementCurve.At(std::min(1.0f, elapsed / std::max(introMovementDuration, 0.001f)), 0);
        float swept = std::clamp((elapsed - SweepStart()) / std::max(damagingDuration, 0.001f), 0.0f, 1.0f);
        // The two movements add up. During the intro swept is 0; between them the tool rests at
        // damagingStart, if the curve ends at 1; then swept carries it on to end.
        view->SetTokenLocalPosition(start + (damagingStart - start) * entered + (end - damagingStart) * swept);
    }
    void Finish() override {
        queue.Stop();
        RemoveView();
    }

private:
    // Nothing is ignored, so it waits for every kind of action on its cells.
    GridViewActionTypes IgnoredTypes() const override { return {}; }
    // Uses described fields alone, so OnStaggerDataAboutToBeUsed gets the right time even on an
    // effect that has not been through Setup.
    float SweepStart() const { return introMovementDuration + startDamagingAnimation.Length(); }
    EntityAnimationQueue queue;
    Vec2 start, damagingStart, end;
    float damagingDuration = 0;
};
}

// These names are the keys for MakeRemoveEffect, so renaming one here changes what it has to be
// asked for.
void AddToolEffects(RemoveEffectTypes& types) {
    types.Add<InGameBoostDamageLineEffect>("InGameBoostDamageLineEffect");
    types.Add<AnimatedRemoveEffect>("AnimatedRemoveEffect");
    types.Add<TargetHitAndSelfRemoveEffect>("TargetHitAndSelfRemoveEffect");
}
