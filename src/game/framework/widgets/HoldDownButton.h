#pragma once
#include "engine/Touches.h"

// Reports when a finger comes down on it, and when that finger is gone, however it goes.
class HoldDownButton : public TouchTarget {
public:
    Event<bool> OnButtonHeldEvent;

    void TouchBegan(Vec2) override { SetHeld(true); }
    void TouchEnded(Vec2) override { SetHeld(false); }
    void TouchCancelled() override { SetHeld(false); }
    void Disabled() override { SetHeld(false); }

private:
    void SetHeld(bool value) {
        if (std::exchange(isHold, value) != value) OnButtonHeldEvent.Raise(value);
    }
    bool isHold = false;
};
