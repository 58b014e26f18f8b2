/*
 * Presses the given buttons one after another, with a delay between presses. Update drives it:
 * TryTouchUI presses and moves the position on, Note files what a press throws under that
 * position, and StopRunner hands over the findings once the list is through. StartRunner has to
 * come before the first Update, which would otherwise find no buttons and stop.
 */
#include "UISpamTestRunner.h"

void UISpamTestRunner::Describe(Fields& fields) {
    fields("runningStateInfo", runningStateInfo).Required();
    fields.Operation("StopRunner", &UISpamTestRunner::StopRunner).Required();
}

void UISpamTestRunner::StartRunner(int iterations, float delay, std::vector<Ref<Button>> buttons,
                                   std::function<void(const Results&)> report) {
    numIterations = iterations;
    actionDelay = delay;
    testableButtons = std::move(buttons);
    reportResults = std::move(report);
    runningStateInfo->text = GetCurrentTestStatus();
}

void UISpamTestRunner::StopRunner() {
    Results found;
    for (auto& [button, result] : results) found.push_back(result);
    Object().Destroy();
    // Taking the callback out before the call lets it report once at most.
    if (auto report = std::exchange(reportResults, nullptr)) report(found);
}

std::string UISpamTestRunner::GetCurrentTestStatus() const {
    if (currentIDX >= testableButtons.size()) return "No tests running";
    Ref<Button> button = testableButtons[currentIDX];
    if (!button) return "Current test is invalid";
    return fmt::format("Testing {}/{}\n[{}]\nIteration {}/{}", currentIDX + 1, testableButtons.size(),
                       button->Object().name, iteration + 1, numIterations);
}

void UISpamTestRunner::Update(float seconds) {
    if ((tick += seconds) < actionDelay) return;
    // The excess is dropped, so a long frame brings one press and not several.
    tick = 0;
    if (currentIDX >= testableButtons.size()) return StopRunner();
    TryTouchUI();
    runningStateInfo->text = GetCurrentTestStatus();
}

void UISpamTestRunner::TryTouchUI() {
    try {
        if (Ref<Button> button = testableButtons[currentIDX]; button && button->IsActive() && button->interactable)
            button->Press();
    } catch (const std::exception& error) { Note(error); }
    // The button is checked again because the press may have destroyed it; its remaining
    // iterations are then skipped. An inactive button still uses up its iterations.
    if (++iteration < numIterations && testableButtons[currentIDX]) return;
    ++currentIDX;
    iteration = 0;
}

void UISpamTestRunner::Note(const std::exception& error) {
    Ref<Button> button = testableButtons[currentIDX];
    if (!button) return;
    SpamResult& result = results[currentIDX];
    if (result.count++ == 0) {
        result.id = button->Object().name;
        // Counted from 0, unlike in the status text: a throw on the first press gives 0.
        result.initialIterationCausedOn = iteration;
        result.exceptionCaused = fmt::format("{}\n{}", error.what(), throwSites.Of(std::current_exception()).ToText());
    }
}
