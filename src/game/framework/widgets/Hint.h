#pragma once
#include "engine/Engine.h"
#include "engine/Scene.h"

// Help that the next tap closes, wherever that is.
class Hint : public Component {
public:
    Event<> closed;
    void Enabled() override { framesShown = 0; }
    void Update(float) override {
        const auto& touches = Engine::Current().input.touches;
        if (++framesShown == 1 || std::ranges::count(touches, TouchPhase::Ended, &Touch::phase) == 0) return;
        Object().SetActive(false);
        closed.Raise();
    }

private:
    int framesShown = 0;  // the release of the press that has opened it does not close it
};
