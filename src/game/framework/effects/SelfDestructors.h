#pragma once
#include "base/Easing.h"
#include "engine/Scene.h"

// Lets a clip end its object.
class DestroySelfHandler : public Component {
public:
    void DestroySelf() { Object().Destroy(); }
    void Describe(Fields& fields) override { fields.Operation("DestroySelf", &DestroySelfHandler::DestroySelf); }
};

// Flies along an arc over the canvas, and is gone where it arrives.
class ArcingSelfDestructor : public Component {
public:
    Event<> OnDestroyedEvent;  // however that comes about

    void Initialise(Vec2 start, Vec2 end, Vec2 controlPoint1, Vec2 controlPoint2, float duration);

    void Update(float seconds) override;
    void Destroyed() override { OnDestroyedEvent.Raise(); }
    void Describe(Fields& fields) override { fields("easingMethod", easingMethod); }

private:
    Vec2 points[4];
    float elapsed = 0;
    std::optional<float> duration;  // none: it waits for its start
    TweenType easingMethod = TweenType::Sine_EaseIn;
};
