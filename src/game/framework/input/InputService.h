#pragma once
#include "engine/Input.h"

class UpdateController;

// Reports the touches that begin outside the interface, on the board for example.  A touch that begins on a button or a
// popup goes to that object only.  Mouse buttons are the touches 0 to 2.
class InputService : public Tracked {
public:
    explicit InputService(UpdateController& updates);

    using TouchDelegate = Event<int, double, Vec2>;  // the touch, seconds of real time, pixels of the screen
    TouchDelegate OnTouchBeganEvent, OnTouchMovedEvent, OnTouchStationaryEvent, OnTouchEndedEvent;
    Event<int> OnTouchCancelledEvent;  // instead of its end
    Event<> onAnyInput;                // for each new touch, also on the interface

    bool Active = true, UIBlocksInput = true;

    // Like switching `Active` off, for several holders at once.  Either way, touches that are open are cancelled.
    void Suspend() { ++suspensions; }
    void Resume() { --suspensions; }
    bool IsListening() const { return Active && suspensions == 0; }

    // The mouse wheel simulates two fingers around the pointer.  Only the pinch gesture should react to those.
    bool IgnoreMouseScroll = false;
    Vec2 LastMousePosition() const;
    bool IsSpoofing() const { return isSpoofing; }

private:
    void Update();
    void CancelOpenTouches();
    void Tell(const Touch& touch, double time);
    void SpoofPinchZoom(float growth);

    std::set<int> activeTouches;  // that began outside the interface
    int suspensions = 0;
    bool isSpoofing = false;
};
