#include "GoalBar.h"

#include "game/framework/text/LocalisationUtils.h"

void GoalBar::Show(int collected, int goal) {
    using LocalisationUtils::GetLocalisedDouble;
    goal = std::max(goal, 0);
    collected = std::clamp(collected, 0, goal);
    text->text = GetLocalisedDouble(collected) + "/" + GetLocalisedDouble(goal);
    target = goal > 0 ? float(collected) / float(goal) : 1;
}

void GoalBar::Animate(float seconds) {
    float left = (target - fill->fill) * std::exp(-8 * seconds);
    fill->fill = std::abs(left) < 0.001f ? target : target - left;
}

void GoalBar::Describe(Fields& fields) {
    fields("goalFill", fill).Required();
    fields("goalText", text).Required();
}
