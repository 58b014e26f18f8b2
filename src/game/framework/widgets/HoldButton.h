#pragma once
#include "engine/Scene.h"
#include "game/framework/input/Gestures.h"

// An invisible area that fires once a finger has been held on it for a while.
class HoldButton : public Component {
public:
    Event<> onHoldEvent;
    void Enabled() override;
    void Disabled() override { holdGesture.reset(); }
    void Describe(Fields& fields) override { fields("onHoldEvent", onHoldEvent); }

private:
    void OnHoldCompleted(HoldGesture& gesture);
    std::optional<HoldGesture> holdGesture;
};
