/*
 * Turns the engine's touches into events once a frame, and the mouse wheel into a pinch of two
 * imitated fingers. activeTouches holds the fingers whose beginning was announced; only these get
 * further events. When the service stops listening, they are cancelled.
 */
#include "InputService.h"

#include "engine/Engine.h"
#include "game/framework/application/UpdateController.h"

InputService::InputService(UpdateController& updates) { updates.RegisterCallback(this, &InputService::Update); }

void InputService::Update() {
    if (!IsListening()) return CancelOpenTouches();
    const Engine& engine = Engine::Current();
    for (const Touch& touch : engine.input.touches) Tell(touch, engine.loop.realTime);
    if (engine.input.wheel != 0 && !IgnoreMouseScroll) SpoofPinchZoom(engine.input.wheel / 10);
}

// Negative fingers are mapped to indices from Touch::mouse + 1 up: -1 gives that one, -2 the next.
static int TouchIndexOf(int finger) { return finger < 0 ? Touch::mouse - finger : finger; }

void InputService::CancelOpenTouches() {
    // Emptied before the events, so each touch is cancelled once, even if the service stays deaf
    // for many frames.
    for (int finger : std::exchange(activeTouches, {})) OnTouchCancelledEvent.Raise(TouchIndexOf(finger));
}

Vec2 InputService::LastMousePosition() const { return Engine::Current().input.mouse; }

void InputService::Tell(const Touch& touch, double time) {
    Engine& engine = Engine::Current();
    int index = TouchIndexOf(touch.finger);
    if (touch.phase == TouchPhase::Began) {
        // Raised before the interface is asked, so touches on it count as input too.
        onAnyInput.Raise();
        // Such a touch never becomes active, so its later phases are dropped, even if it slides
        // off the interface.
        if (UIBlocksInput && engine.HitAt(engine.ToCanvas(touch.position))) return;
        activeTouches.insert(touch.finger);
        return OnTouchBeganEvent.Raise(index, time, touch.position);
    }
    if (!activeTouches.contains(touch.finger)) return;
    if (touch.phase == TouchPhase::Moved) return OnTouchMovedEvent.Raise(index, time, touch.position);
    if (touch.phase == TouchPhase::Stationary) return OnTouchStationaryEvent.Raise(index, time, touch.position);
    // Forgotten before the event, so a handler that stops the input can't get it cancelled as
    // well.
    activeTouches.erase(touch.finger);
    if (touch.phase == TouchPhase::Ended)
        OnTouchEndedEvent.Raise(index, time, touch.position);
    else
        OnTouchCancelledEvent.Raise(index);
}

void InputService::SpoofPinchZoom(float growth) {
    const Engine& engine = Engine::Current();
    auto raise = [&](TouchDelegate& event, float step) {
        // At a growth of 0.1 the fingers are 300, 330 and then 360 pixels from the mouse; a
        // negative growth brings them together.
        float spread = (step * growth + 1) * 300;
        event.Raise(0, engine.loop.realTime, engine.input.mouse - Vec2{spread, 0});
        event.Raise(1, engine.loop.realTime, engine.input.mouse + Vec2{spread, 0});
    };
    // GestureService reads this flag during the events to pick the gestures that see the wheel.
    isSpoofing = true;
    Guard("a pinch by the wheel", [&] {
        // The whole pinch happens within one call and bypasses activeTouches, so nothing of it
        // stays open.
        raise(OnTouchBeganEvent, 0);
        raise(OnTouchMovedEvent, 1);
        raise(OnTouchMovedEvent, 2);
        raise(OnTouchEndedEvent, 2);
    });
    isSpoofing = false;
}
