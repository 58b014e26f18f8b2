#pragma once
#include "engine/Widgets.h"

// Remembers a tap that came, or only began, while it could not be pressed yet, and counts it a moment after it can be.
class EagerButton : public Button {
public:
    void TouchBegan(Vec2 point) override {
        wasReady = interactable;
        Button::TouchBegan(point);
    }
    void TouchEnded(Vec2 point) override {
        isWanted = !(wasReady && interactable) && Covers(point);
        Button::TouchEnded(point);
    }
    void Forget() { isWanted = false; }
    void PressIfWanted(float secondsSinceLastFrame) {
        secondsReady = interactable ? secondsReady + secondsSinceLastFrame : 0;
        if (secondsReady > 0.1f && std::exchange(isWanted, false)) Press();
    }

private:
    bool wasReady = true, isWanted = false;
    float secondsReady = 0;
};
