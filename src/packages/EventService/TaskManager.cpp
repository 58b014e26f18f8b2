/*
 * Runs a coroutine under a name and turns away a second one of that name until the first has
 * ended.
 */
#include "TaskManager.h"

#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.EventService.TaskManager");

Task<TaskWrapperResult> TaskManager::RunTask(std::string id, Steps steps) {
    // One insertion both tests the name and takes it, before anything is awaited.
    if (!activeTasks.insert(id).second) {
        debug.Verbose("[TaskManager] Impossible to enqueue new task: Request '{}' already present among the active "
                      "tasks in an incomplete state",
                      id);
        co_return TaskWrapperResult::Cancelled;
    }
    debug.Verbose("[TaskManager] Starting new task. Id: {}", id);
    // The wait below may outlast the manager, so activeTasks is touched again only if this
    // reference still holds.
    Ref<TaskManager> self = this;
    TaskWrapperResult result = TaskWrapperResult::Failed;
    try {
        result = co_await steps();
    } catch (...) { LogError(std::current_exception(), "the event task " + id); }
    if (!self) co_return TaskWrapperResult::Cancelled;
    activeTasks.erase(id);
    debug.Verbose("[TaskManager] Task Completed. Id: {} - Status: {}", id, result);
    co_return result;
}
