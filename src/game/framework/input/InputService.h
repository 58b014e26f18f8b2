#pragma once
#include "engine/Input.h"

class UpdateController;

// Tells of the touches that begin beside the interface: on the board, say.  What begins on a button or a popup stays
// with the scene.  Mouse buttons are the touches 0 to 2.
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

    // The wheel moves two fingers of its own about the mouse, which only those that look for a pinch may believe.
    bool IgnoreMouseScroll = false;
    Vec2 LastMousePosition() const;
    bool IsSpoofing() const { return isSpoofing; }

private:
    void Update();
    void CancelOpenTouches();
    void Tell(const Touch& touch, double time);
    void SpoofPinchZoom(float growth);

    std::set<int> activeTouches;  // that began beside the interface
    int suspensions = 0;
    bool isSpoofing = false;
};
