#include "TaskManager.h"

Task<TaskWrapperResult> TaskManager::RunTask(std::string id, Steps steps) {
    if (!activeTasks.insert(id).second) co_return TaskWrapperResult::Cancelled;
    Ref<TaskManager> self = this;
    TaskWrapperResult result = TaskWrapperResult::Failed;
    try {
        result = co_await steps();
    } catch (...) { LogError(std::current_exception(), "the event task " + id); }
    if (!self) co_return TaskWrapperResult::Cancelled;
    activeTasks.erase(id);
    co_return result;
}
