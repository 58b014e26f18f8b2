/*
 * Registers a fresh hold gesture on each enabling, and raises its event only if the hold began
 * inside the object's rectangle, wherever the finger is later.
 */
#include "HoldButton.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"

void HoldButton::Enabled() {
    holdGesture.emplace().OnHoldCompletedEvent.Add(this, &HoldButton::OnHoldCompleted);
    if (auto gestures = Project().GestureService) gestures->AddGesture(&*holdGesture);
}

void HoldButton::OnHoldCompleted(HoldGesture& gesture) {
    Vec2 begin = Engine::Current().ToCanvas(gesture.BeginPosition());
    if (Object().LocalRect().Contains(Object().ToScreen().Inverse() * begin)) onHoldEvent.Raise();
}
