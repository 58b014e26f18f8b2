#include "ScrollRects.h"

#include "engine/Engine.h"

// ---- By code ----

void AutoScrollRect::Created() {
    ScrollView::Created();
    dragBegan.Add(this, &AutoScrollRect::CancelAutoScrolling);
    dragEnded.Add(this, &AutoScrollRect::OnEndDrag);
}

void AutoScrollRect::Update(float seconds) {
    if (!IsAutoScrolling()) ScrollView::Update(seconds);
}

void AutoScrollRect::StopMovement() {
    bool wasMoving = Speed().Length() > 1;
    CancelAutoScrolling();
    SetSpeed({});
    if (wasMoving) stopped.Raise();
}

Task<> AutoScrollRect::ScrollToAsync(Vec2 position, float duration, Curve curve, CancelToken token) {
    if (!IsActive() || IsDragging()) co_return;
    CancelAutoScrolling();
    SetSpeed({});
    Vec2 target = {std::clamp(position.x, 0.0f, 1.0f), std::clamp(position.y, 0.0f, 1.0f)};
    autoScrolling = StartRoutine(Scroll(target, duration, curve, token));
    try {
        co_await autoScrolling;
    } catch (const TaskCancelled&) {}  // to be broken off is no failure
}

Routine AutoScrollRect::Scroll(Vec2 target, float duration, Curve curve, CancelToken) {
    Vec2 start = Position();
    for (float time = 0; time < duration; time += Engine::Current().delta) {
        SetPosition(start + (target - start) * std::clamp(curve.At(time / duration, 0), 0.0f, 1.0f));
        co_await NextFrame();
    }
    SetPosition(target);
    stopped.Raise();
}

Task<> AutoScrollRect::VerticalScrollToAsync(float position, float duration, Curve curve, CancelToken token) {
    return ScrollToAsync({Position().x, position}, duration, curve, token);
}

void AutoScrollRect::Describe(Fields& fields) {
    ScrollView::Describe(fields);
    fields("stoppingVelocityThreshold", slowest);
    fields("velocityMultiplier", velocityMultiplier);
}

// ---- At the lower end ----

void LockableScrollRect::Created() {
    AutoScrollRect::Created();
    dragEnded.Add(this, &LockableScrollRect::TellLowerEnd);
}

void LockableScrollRect::TellLowerEnd() {
    if (Position().y <= 0) OnEndDragLowerLimitEvent.Raise();
}
