#pragma once
#include "base/Base.h"

ENUM(TaskWrapperResult, Unknown, Succeeded, Cancelled, Failed);

// Runs an event's calls to the server, at most one of each name at a time.  They end with the event.
class TaskManager : public Tracked {
public:
    using Steps = std::function<Task<TaskWrapperResult>()>;

    // Never throws.  Failed when a step throws; Cancelled when one of that name is running, or the event is gone.
    Task<TaskWrapperResult> RunTask(std::string id, Steps steps);
    bool IsActiveTask(const std::string& id) const { return activeTasks.contains(id); }

private:
    std::set<std::string> activeTasks;
};
