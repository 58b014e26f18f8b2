/*
 * Runs queued tasks one at a time. Update() takes the next one when currentTask is empty, Play()
 * waits for its end or its timeout, and Report() shows the outcome and clears currentTask. That
 * name is the lock on the queue, so every way out of a task has to clear it.
 */
#include "AutoplayController.h"

#include "engine/Engine.h"
#include "engine/Screen.h"

AutoplayController& AutoplayController::TheOne() {
    if (auto controller = Engine::Current().Root().GetInChildren<AutoplayController>()) return *controller;
    auto controller = LoadScreen<AutoplayController>(path);
    controller->SetDebugUI(false);
    return *controller;
}

void AutoplayController::Update(float) {
    if (!currentTask.empty() || taskQueue.empty()) return;
    AutoplayTask task = taskQueue.front();
    taskQueue.pop_front();
    StartRoutine(Play(std::move(task)));
}

Routine AutoplayController::Play(AutoplayTask task) {
    currentTask = CurrentTaskText->text = task.name;
    // Each task gets a new token, since the last one may have been cancelled.
    stop = CancelToken();
    // Counts in game time: a task with timeout 10 that starts at 30 ends at 40. Zero or less means
    // no limit.
    const double end = task.timeout > 0 ? MainLoop::Current().time + task.timeout : INFINITY;
    Task<AutoplayTaskResult> run = task.execute(stop);
    while (!run.IsEnded() && MainLoop::Current().time < end) co_await EndOfFrame();

    AutoplayTaskResult result = AutoplayTaskResult::Timeout;
    // Asks the task and not the clock, so one that ends in the very last frame still gives its own
    // result.
    if (!run.IsEnded()) {
        stop.Cancel();
    } else {
        try {
            result = co_await run;
        } catch (const std::exception& error) {  // or the tasks after it would wait for ever
            Log(LogLevel::Error, fmt::format("{}: {}", task.name, error.what()));
            result = AutoplayTaskResult::Failed;
        }
    }
    Report(task.name, result);
}

void AutoplayController::Report(const std::string& task, AutoplayTaskResult result) {
    const std::string outcome = ToJson(result);
    Log(LogLevel::Info, fmt::format("AutoplayController {} result: {}", task, outcome));
    LastTaskText->text = task;
    LastTaskStatusText->text = outcome;
    currentTask.clear();
    CurrentTaskText->text = "";
}

// Play() is stopped first, so it can't report a result for the task that is being cancelled.
void AutoplayController::StopCurrent() {
    StopAllRoutines();
    stop.Cancel();
}

void AutoplayController::ClearTasks() {
    StopCurrent();
    taskQueue.clear();
    currentTask.clear();
    CurrentTaskText->text = "";
}

void AutoplayController::SkipCurrentTask() {
    if (currentTask.empty()) return;
    StopCurrent();
    // Passes a copy, because Report() takes a reference and clears currentTask itself. The queue
    // stays, and the next Update() goes on with it.
    Report(std::string(currentTask), AutoplayTaskResult::Skipped);
}

void AutoplayController::Describe(Fields& fields) {
    fields("panel", panel).Required();
    fields("CurrentTaskText", CurrentTaskText).Required();
    fields("LastTaskText", LastTaskText).Required();
    fields("LastTaskStatusText", LastTaskStatusText).Required();
    fields.Operation("ClearTasks", &AutoplayController::ClearTasks).Required();
    fields.Operation("SkipCurrentTask", &AutoplayController::SkipCurrentTask).Required();
    fields.Operation("SetDebugUI", &AutoplayController::SetDebugUI).Required();
}
