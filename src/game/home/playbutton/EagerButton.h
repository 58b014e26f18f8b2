#pragma once
#include "engine/Widgets.h"

// Remembers a tap that came while it could not be pressed yet.
class EagerButton : public Button {
public:
    void TouchEnded(Vec2 point) override {
        Button::TouchEnded(point);
        isWanted = !interactable && Covers(point);
    }
    void Forget() { isWanted = false; }
    void PressIfWanted() {
        if (interactable && std::exchange(isWanted, false)) Press();
    }

private:
    bool isWanted = false;
};
