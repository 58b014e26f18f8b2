#pragma once
#include "base/Easing.h"
#include "engine/Scene.h"

// Flies along an arc over the canvas, and destroys its object on arrival.
class ArcingSelfDestructor : public Component {
public:
    Event<> OnDestroyedEvent;  // on arrival, or when it is destroyed earlier

    void Initialise(Vec2 start, Vec2 end, Vec2 controlPoint1, Vec2 controlPoint2, float duration);

    void Update(float seconds) override;
    void Destroyed() override { OnDestroyedEvent.Raise(); }
    void Describe(Fields& fields) override { fields("easingMethod", easingMethod); }

private:
    Vec2 points[4];
    float elapsed = 0;
    std::optional<float> duration;  // empty until Initialise
    TweenType easingMethod = TweenType::Sine_EaseIn;
};
