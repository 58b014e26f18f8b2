/*
 * Shows how far a set of tasks has come, with a fill, a "done / total" label and a row of
 * presents. Show puts the fill in place at once, while FillTo moves it there from where it stands.
 * Both first rebuild the label and presents in ShowValues, then turn the per cent of
 * FactorInBarDeadzones into a fraction. FillNow alone writes the fill, which keeps the sparks on
 * its edge.
 */
#include "TasksProgressBar.h"

#include "engine/Engine.h"
#include "game/framework/utilities/CoroutineUtils.h"

static constexpr int barDeadzone = 2;  // per cent, on each side of a present
static constexpr float fillDuration = 0.7f;
static constexpr auto setCompleteSound = "ui/taskSet_completion";

int TasksProgressBar::FactorInBarDeadzones(const CustomizationTasksSetModel& set, const TaskIds& completedTasks) {
    const int percentage = set.GetCompletionPercentage(completedTasks);
    const int start = set.GetCompletionPercentageStartOfCurrentGroup(completedTasks);
    const int end = set.GetCompletionPercentageEndOfCurrentGroup(completedTasks);
    // The start of a group is shown exactly, and an empty range must not reach the division below.
    if (percentage == start || start >= end) return percentage;
    // The first group has no present at its start, so it needs no margin there.
    const int lower = start + (set.GetCompletedGroups(completedTasks) > 0 ? barDeadzone : 0);
    const int upper = end - barDeadzone;
    // Example: a second group from 25 to 50 at 30 per cent has the limits 27 and 48, which gives
    // 27 + 21 * 5 / 25 = 31 in whole numbers.
    return lower + (upper - lower) * std::clamp(percentage - start, 0, end - start) / (end - start);
}

void TasksProgressBar::Show(const CustomizationTasksSetModel& set, const TaskIds& completedTasks) {
    ShowValues(set, completedTasks);
    FillNow(float(FactorInBarDeadzones(set, completedTasks)) / 100);
}

void TasksProgressBar::FillTo(const CustomizationTasksSetModel& set, const TaskIds& completedTasks) {
    ShowValues(set, completedTasks);
    if (set.GetCompletionPercentage(completedTasks) >= 100) Engine::Current().sounds.Play(setCompleteSound);
    filling = StartRoutine(Fill(float(FactorInBarDeadzones(set, completedTasks)) / 100));
}

void TasksProgressBar::ShowValues(const CustomizationTasksSetModel& set, const TaskIds& completedTasks) {
    const auto [completed, total] = set.GetCompletionValues(completedTasks);
    count->text = fmt::format("{} / {}", completed, total);
    // Walks a copy, so the loop holds even if Destroy takes the child out of the list.
    for (SceneObject* old : std::vector(presents->Children())) old->Destroy();
    const int groups = int(set.SetGroups.size()), reached = set.GetCompletedGroups(completedTasks);
    const float width = presents->width;
    // Four groups have three presents, at -0.25, 0 and 0.25 of the width from the middle.
    for (int i = 1; i < groups; ++i)  // between two groups
        (i <= reached ? reachedPresent : present).Create(*presents)->x = width * (float(i) / float(groups) - 0.5f);
}

Routine TasksProgressBar::Fill(float target) {
    const float start = fill->fill;
    sparks->SetActive(true);
    co_await CoroutineUtils::NormalisedTimeFunction(fillDuration,
                                                    [=, this](float part) { FillNow(std::lerp(start, target, part)); });
    sparks->SetActive(false);
}

void TasksProgressBar::FillNow(float part) {
    fill->fill = part;
    sparks->x = (part - 0.5f) * fill->Object().Size().x;
}

void TasksProgressBar::Describe(Fields& fields) {
    fields("fill", fill).Required();
    fields("count", count).Required();
    fields("presents", presents).Required();
    fields("sparks", sparks).Required();
    fields("present", present).Required();
    fields("reachedPresent", reachedPresent).Required();
}
