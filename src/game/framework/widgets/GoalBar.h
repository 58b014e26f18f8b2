#pragma once
#include "engine/Widgets.h"

// The component of Frames/GoalBar. Its text changes at once, and its fill glides to the new value.
class GoalBar : public Component {
public:
    void Show(int collected, int goal);  // more than the goal shows as the goal
    // The same with sparks, and then calls back: once, also with a goal of 0 or when the bar is hidden meanwhile.
    void FillTo(int collected, int goal, std::function<void()> onFilled);

    void Animate(float seconds) override;
    void Disabled() override;
    void Describe(Fields& fields) override;

private:
    void Arrive();
    std::function<void()> onFilled;
    Ref<SceneObject> sparks;
    float target = 0;
    Ref<Image> fill;
    Ref<Label> text;
};
