#pragma once
#include "engine/Widgets.h"

// The component of Frames/GoalBar. Its text changes at once, and its fill glides to the new value.
class GoalBar : public Component {
public:
    void Show(int collected, int goal);  // more than the goal shows as the goal

    void Animate(float seconds) override;
    void Describe(Fields& fields) override;

private:
    float target = 0;
    Ref<Image> fill;
    Ref<Label> text;
};
