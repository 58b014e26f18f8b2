#pragma once
#include "engine/Widgets.h"

ENUM(AutoplayTaskResult, Complete, Failed, Cancelled, Timeout, Skipped);

// Something that an automated test does with the game, by its buttons, or waits for.
struct AutoplayTask {
    std::string name;
    double timeout = 0;  // in seconds of the game; 0: none
    Task<AutoplayTaskResult> (*execute)(CancelToken stop);
};

// Does the queued tasks one after another, in whatever scene, and shows them in a small panel, where a tester can skip
// them.
class AutoplayController : public Component {
public:
    static constexpr auto path = "Prefabs/Debug/AutoplayTaskDebugView";
    static AutoplayController& TheOne();  // the one that there is, or a new one, hidden

    void AddTask(const AutoplayTask& task) { taskQueue.push_back(task); }
    void ClearTasks();
    void SkipCurrentTask();
    void SetDebugUI(bool isShown) { panel->SetActive(isShown); }
    bool IsIdle() const { return taskQueue.empty() && currentTask.empty(); }

    void Update(float seconds) override;
    void Destroyed() override { stop.Cancel(); }
    void Describe(Fields& fields) override;

private:
    Routine Play(AutoplayTask task);
    void Report(const std::string& task, AutoplayTaskResult result);
    void StopCurrent();

    std::deque<AutoplayTask> taskQueue;
    std::string currentTask;
    CancelToken stop;
    Ref<SceneObject> panel;
    Ref<Label> CurrentTaskText, LastTaskText, LastTaskStatusText;
};
