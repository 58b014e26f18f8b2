#pragma once
#include "engine/Widgets.h"

// Remembers a tap that came while it could not be pressed yet, and counts it a moment after it can be.
class EagerButton : public Button {
public:
    void TouchEnded(Vec2 point) override {
        Button::TouchEnded(point);
        isWanted = !interactable && Covers(point);
    }
    void Forget() { isWanted = false; }
    void PressIfWanted(float secondsSinceLastFrame) {
        secondsReady = interactable ? secondsReady + secondsSinceLastFrame : 0;
        if (secondsReady > 0.1f && std::exchange(isWanted, false)) Press();
    }

private:
    bool isWanted = false;
    float secondsReady = 0;
};
