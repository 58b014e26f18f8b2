/*
 * Turns the positions of two fingers into a scale, an angle and a midpoint. Touches gather in a
 * short list; once both have moved far enough, the first measurement is raised as a beginning and
 * later ones as moves. Lifting one finger keeps the current values, so that another finger can
 * continue the same pinch, and lifting the last one ends it.
 */
#include "PinchGesture.h"

void PinchGesture::OnTouchBegan(int touch, double, Vec2 position) {
    // A third finger ends the pinch and drops the other two, so their further moves are ignored.
    if (pendingTouches.size() == 2) return Cancel();
    pendingTouches.push_back({touch, position, position});
}

void PinchGesture::OnTouchMoved(int touch, double, Vec2 position) {
    auto moved = std::ranges::find(pendingTouches, touch, &TouchInfo::touchIndex);
    if (moved == pendingTouches.end()) return;
    moved->currentPosition = position;
    float distance = (position - moved->initialPosition).Length();
    moved->isDrag |= distance * distance > MinDisplacementSquared;
    if (pendingTouches.size() < 2 || !std::ranges::all_of(pendingTouches, &TouchInfo::isDrag)) return;

    bool begins = !std::exchange(isActive, true);
    float now = (pendingTouches[1].currentPosition - pendingTouches[0].currentPosition).Length();
    // Returning at scale 1.5 with the fingers 300 apart sets the initial distance to 200, so 300 /
    // 200 gives 1.5 again.
    if (begins)
        initialDistance = now;
    else if (std::exchange(isPaused, false))  // the scale goes on from where it was
        initialDistance = currentPinchInfo.scale > 0 ? now / currentPinchInfo.scale : 0;
    Measure();
    if (begins) currentPinchInfo.initialAngle = currentPinchInfo.currentAngle;
    (begins ? OnPinchBeganEvent : OnPinchMovedEvent).Raise(*this, currentPinchInfo);
}

void PinchGesture::Measure() {
    Vec2 a = pendingTouches[0].currentPosition, b = pendingTouches[1].currentPosition;
    currentPinchInfo.position = (a + b) * 0.5f;
    currentPinchInfo.scale = initialDistance > 0 ? (b - a).Length() / initialDistance : 0;
    currentPinchInfo.currentAngle = std::atan2(b.y - a.y, b.x - a.x);
}

void PinchGesture::OnTouchEnded(int touch, double, Vec2) {
    if (std::erase_if(pendingTouches, [&](const TouchInfo& each) { return each.touchIndex == touch; }) == 0) return;
    isPaused = isActive;
    if (pendingTouches.empty()) Cancel();
}

void PinchGesture::Cancel() {
    pendingTouches.clear();
    isActive = isPaused = false;
    OnPinchEndedEvent.Raise(*this, std::exchange(currentPinchInfo, {}));
}
