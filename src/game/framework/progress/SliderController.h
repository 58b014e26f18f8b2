#pragma once
#include "engine/Widgets.h"

// A bar whose fill slides in from the left, below a frame that clips it.  Icons stand along it.
class SliderController : public Component {
public:
    void SetValue(float value) { fill->Object().pivot.x = 1 - std::clamp(value, 0.0f, 1.0f); }
    float CurrentCompletionRatio() const { return std::clamp(1 - fill->Object().pivot.x, 0.0f, 1.0f); }

    void AttachObjectAtPercentage(float percent, SceneObject& object);
    Vec2 GetIconWorldPosition(float progression) const;  // at the upper edge

    void Describe(Fields& fields) override { fields("fill", fill).Required(); }

private:
    Ref<Image> fill;
};
