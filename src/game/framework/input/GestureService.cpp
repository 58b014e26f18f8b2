/*
 * Hands touch events from InputService on to gestures, and gives each gesture a time update every
 * frame. All of it goes through ForEach, which walks the list of this frame. Only Update changes
 * that list, by copying the registered gestures.
 */
#include "GestureService.h"

#include "engine/Engine.h"
#include "game/framework/application/UpdateController.h"

float Gesture::EighthOfAnInchSquared() {
    // At 320 dpi this is 40 pixels, so 1600 squared. Gestures compare squares and need no root.
    float distance = 0.125f * Engine::Current().input.dpi;
    return distance * distance;
}

GestureService::GestureService(InputService& inputService, UpdateController& updates) : inputService(&inputService) {
    inputService.OnTouchBeganEvent.Add(this, &GestureService::OnTouchBegan);
    inputService.OnTouchMovedEvent.Add(this, &GestureService::OnTouchMoved);
    inputService.OnTouchStationaryEvent.Add(this, &GestureService::OnTouchStationary);
    inputService.OnTouchEndedEvent.Add(this, &GestureService::OnTouchEnded);
    inputService.OnTouchCancelledEvent.Add(this, &GestureService::OnTouchCancelled);
    updates.RegisterCallback(this, &GestureService::Update);
}

template<class Function> void GestureService::ForEach(Function function) {
    // A gesture destroyed since the list was made leaves an empty reference, which is skipped. The
    // touches that the wheel imitates reach only gestures that ask for them.
    for (const Ref<Gesture>& gesture : gestures)
        if (gesture && (gesture->SeesWheel() || !inputService->IsSpoofing()))
            Guard("a gesture", [&] { function(*gesture); });
}

void GestureService::Update() {
    std::erase_if(registered, [](const Ref<Gesture>& gesture) { return !gesture; });
    // A handler that adds a gesture changes `registered` alone, so the loop over `gestures` stays
    // valid.
    gestures = registered;
    ForEach([](Gesture& gesture) { gesture.Update(Engine::Current().loop.realTime); });
}

void GestureService::OnTouchBegan(int touch, double time, Vec2 position) {
    ForEach([&](Gesture& gesture) { gesture.OnTouchBegan(touch, time, position); });
}

void GestureService::OnTouchMoved(int touch, double time, Vec2 position) {
    ForEach([&](Gesture& gesture) { gesture.OnTouchMoved(touch, time, position); });
}

void GestureService::OnTouchStationary(int touch, double time, Vec2 position) {
    ForEach([&](Gesture& gesture) { gesture.OnTouchStationary(touch, time, position); });
}

void GestureService::OnTouchEnded(int touch, double time, Vec2 position) {
    ForEach([&](Gesture& gesture) { gesture.OnTouchEnded(touch, time, position); });
}

void GestureService::OnTouchCancelled() {
    // Whichever touch was cancelled, every gesture starts afresh.
    ForEach([](Gesture& gesture) { gesture.Cancel(); });
}
