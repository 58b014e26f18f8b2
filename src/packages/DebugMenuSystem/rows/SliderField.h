#pragma once
#include "engine/Widgets.h"

// A slider with a caption, and its value with two decimals.
class SliderField : public Component {
public:
    Ref<Slider> slider;
    void Initialise(const std::string& caption, float current, float min, float max,
                    std::function<void(float)> onChanged);

    void LateUpdate(float) override;
    void Describe(Fields& fields) override;

private:
    std::function<void(float)> onChanged;
    Ref<Label> label, value;
};
