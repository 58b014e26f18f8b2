/*
 * Shows progress as text and as a gliding fill. Show sets the target, Animate approaches it, and
 * Arrive ends the sparks and calls back.
 */
#include "GoalBar.h"

#include "game/framework/text/LocalisationUtils.h"

void GoalBar::Show(int collected, int goal) {
    using LocalisationUtils::GetLocalisedDouble;
    goal = std::max(goal, 0);
    collected = std::clamp(collected, 0, goal);
    text->text = GetLocalisedDouble(collected) + "/" + GetLocalisedDouble(goal);
    target = goal > 0 ? float(collected) / float(goal) : 1;
}

void GoalBar::FillTo(int collected, int goal, std::function<void()> whenFilled) {
    // Finishes a fill still under way, so its callback is not lost.
    Arrive();
    onFilled = std::move(whenFilled);
    Show(collected, goal);
    if (!Object().IsActive()) return Disabled();
    if (sparks) sparks->SetActive(true);
}

void GoalBar::Disabled() {
    fill->fill = target;
    Arrive();
}

void GoalBar::Arrive() {
    if (sparks) sparks->SetActive(false);
    // Emptied before the call, so the callback may start another FillTo.
    if (auto callback = std::exchange(onFilled, nullptr)) callback();
}

void GoalBar::Animate(float seconds) {
    // After 0.1 seconds about 45% of the gap is left; below 0.001 it snaps, so the comparison
    // below can succeed.
    float left = (target - fill->fill) * std::exp(-8 * seconds);
    fill->fill = std::abs(left) < 0.001f ? target : target - left;
    if (sparks) sparks->x = (fill->fill - 0.5f) * fill->Object().Parent()->width;
    if (fill->fill == target && onFilled) Arrive();
}

void GoalBar::Describe(Fields& fields) {
    fields("goalFill", fill).Required();
    fields("goalText", text).Required();
    fields("goalSparks", sparks);
}
