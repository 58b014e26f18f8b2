/*
 * Builds a row of step buttons from unsigned sizes, and shows the count that the caller's function
 * returns for a step.
 */
#include "MultiStepItem.h"

#include "DebugMenuButton.h"

#include <ranges>

void MultiStepItem::Initialise(const std::string& text, int current, std::vector<int> sizes,
                               std::function<int(int)> function) {
    caption = text;
    apply = std::move(function);
    std::ranges::sort(sizes);
    // The largest size comes first on the way down: 10, 1 and 100 give -100, -10, -1.
    for (int size : std::views::reverse(sizes)) AddStepButton(-size);
    for (int size : sizes) AddStepButton(size);
    Show(current);
}

void MultiStepItem::AddStepButton(int step) {
    auto takeStep = [this, step] {
        // The function decides the new count, so a limit it applies shows up in the label.
        int count = apply(step);
        if (display) Show(count);  // the step may have cleared the rows
    };
    DebugMenuButton::Create(DebugMenuButton::buttonPath, fmt::format("{:+}", step), takeStep, *steps)->Object().grow =
        1;
}

void MultiStepItem::Describe(Fields& fields) {
    fields("display", display).Required();
    fields("steps", steps).Required();
}
