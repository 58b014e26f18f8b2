/*
 * Turns touches into taps, holds, drags and swipes, each a small state machine fed by
 * GestureService. A touchIndex of -1 means that no touch is followed. Where an event may be
 * followed by more work, a Ref to the gesture itself tells whether a handler destroyed it;
 * elsewhere the event comes last.
 */
#include "Gestures.h"

// A handler may destroy or cancel the gesture that calls it.

static float Squared(Vec2 distance) { return distance.x * distance.x + distance.y * distance.y; }

// ---- Taps ----

void TapGesture::OnTouchBegan(int touch, double time, Vec2 position) {
    if (numTaps > 0) {
        // Between taps, other fingers are ignored.
        if (touch != touchIndex) return;
        // In time for the next tap: startPosition stays that of the first one.
        if (time - tapEndTime < MaxIntertapTime) {
            tapStartTime = time;
            return;
        }
        // Too late, so this touch counts as a first tap.
        Cancel();
    }
    touchIndex = touch;
    tapStartTime = time;
    startPosition = position;
}

void TapGesture::OnTouchEnded(int touch, double time, Vec2 position) {
    if (touch != touchIndex) return;
    tapEndTime = time;
    // A touch that lasts too long is not counted, as the increment is skipped. With RequiredTaps
    // 2, the first tap returns here and the second goes on.
    if (time - tapStartTime >= MaxTapTime || ++numTaps < RequiredTaps) return;
    // Resets before the event, so a handler finds the gesture ready for new taps. startPosition
    // survives this.
    Cancel();
    if (Squared(position - startPosition) < MaxDisplacementSquared) OnTappedEvent.Raise(*this, startPosition);
}

void TapGesture::Cancel() {
    numTaps = 0;
    touchIndex = -1;
}

// ---- Holds ----

void HoldGesture::OnTouchBegan(int touch, double time, Vec2 position) {
    // A second finger ends the hold.
    if (numTouches++ > 0)
        Cancel();
    else
        BeginHold(touch, time, position);
}

void HoldGesture::BeginHold(int, double time, Vec2 position) {
    holdBeginTime = time;
    beginPosition = position;
    holdBegan = true;
}

void HoldGesture::OnTouchMoved(int, double, Vec2 position) {
    if (holdBegan && Squared(position - beginPosition) >= MaxDisplacementSquared) Cancel();
}

void HoldGesture::OnTouchEnded(int, double, Vec2) {
    // BeginHold counts no touch and Reset forgets those still down, so the count could fall below
    // 0.
    numTouches = std::max(0, numTouches - 1);
    if (holdBegan) Cancel();
}

void HoldGesture::Update(double time) {
    if (!holdBegan) return;
    Ref<HoldGesture> self = this;
    double elapsed = time - holdBeginTime;
    // Raised once per hold. By default a frame at 0.3 s raises started and updated, and one at 0.8
    // s updated and completed.
    if (elapsed >= HoldStartedTimeThreshold && !std::exchange(holdStarted, true)) OnHoldStartedEvent.Raise(*this);
    // The handler may have destroyed the gesture or cancelled the hold.
    if (!self || !holdBegan || holdComplete) return;
    OnHoldUpdatedEvent.Raise(*this);
    if (!self || !holdBegan || elapsed < HoldCompletedTimeThreshold) return;
    holdComplete = true;
    OnHoldCompletedEvent.Raise(*this);
}

void HoldGesture::Cancel() {
    // The state is cleared first, so a handler may begin a new hold. The event comes even if no
    // hold was running.
    Reset();
    OnHoldCancelledEvent.Raise(*this);
}

void HoldGesture::Reset() {
    numTouches = 0;
    holdBegan = holdStarted = holdComplete = false;
}

// ---- Drags ----

void DragGesture::OnTouchBegan(int touch, double, Vec2 position) {
    bool isSecond = numTouches > 0;
    // A second finger ends the drag and leaves no touch to follow, so movements are ignored.
    if (isSecond) Cancel();
    numTouches = 1;
    if (isSecond) return;
    touchIndex = touch;
    startPosition = currentPosition = position;
}

DragGesture::DragInfo DragGesture::MoveTo(Vec2 position) {
    // Also moves currentPosition on, so call it once per event: from 0 to 10 and then 15, the last
    // displacement is 15 and the delta 5.
    return {startPosition, position - startPosition, position - std::exchange(currentPosition, position)};
}

void DragGesture::OnTouchMoved(int touch, double, Vec2 position) {
    if (touch != touchIndex) return;
    Ref<DragGesture> self = this;
    // Comes before the threshold, so the first delta holds just the latest step, while the
    // displacement holds the whole way.
    DragInfo info = MoveTo(position);
    if (!isActive) {
        if (Squared(info.displacementFromStart) < MinDisplacementSquared) return;
        isActive = true;
        OnDragBeganEvent.Raise(*this, info);
    }
    // The movement that begins a drag raises both events, unless the first handler destroyed or
    // cancelled the gesture.
    if (self && isActive) OnDragMovedEvent.Raise(*this, info);
}

void DragGesture::OnTouchEnded(int touch, double, Vec2 position) {
    Ref<DragGesture> self = this;
    if (touch == touchIndex) OnDragEndedEvent.Raise(*this, MoveTo(position));
    if (self && numTouches > 0 && --numTouches == 0) Cancel();
}

void DragGesture::Cancel() {
    startPosition = currentPosition = {};
    isActive = false;
    touchIndex = -1;
    numTouches = 0;
}

// ---- Swipes ----

void SwipeGesture::OnTouchBegan(int touch, double time, Vec2 position) {
    bool isSecond = numTouches > 0;
    Cancel();
    numTouches = 1;
    // With two fingers down, touchIndex stays -1 and neither can swipe.
    if (isSecond) return;
    touchIndex = touch;
    startPosition = position;
    startTime = time;
}

void SwipeGesture::OnTouchEnded(int touch, double time, Vec2 position) {
    // Worked out before Cancel clears touchIndex. The test of the time keeps out the division by
    // zero below.
    bool isTheOne = touch == touchIndex && time > startTime;
    if (numTouches > 0 && --numTouches == 0) Cancel();
    // 200 pixels in 0.1 s are 2 pixels a millisecond.
    Vec2 distance = position - startPosition, velocity = distance * float(0.001 / (time - startTime));
    // At least 20 pixels, at about 0.71 pixels a millisecond or more.
    if (isTheOne && Squared(distance) >= 20 * 20 && Squared(velocity) >= 0.5f)
        OnSwipeEvent.Raise(*this, {startPosition, distance, velocity});
}

void SwipeGesture::Cancel() {
    touchIndex = -1;
    numTouches = 0;
}
