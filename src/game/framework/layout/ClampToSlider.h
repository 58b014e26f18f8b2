#pragma once
#include "engine/Widgets.h"

// Moves its object along with the value of a slider, like a marker above the bar.
class ClampToSlider : public Component {
public:
    void LateUpdate(float) override;
    void Describe(Fields& fields) override;

private:
    Ref<Slider> slider;
    Vec2 offset;
};
