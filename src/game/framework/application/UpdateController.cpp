/*
 * Calls the registered callbacks in each frame and changes their list only at fixed points.
 * Removed callbacks and those whose target is gone leave before the calls, and new ones join after
 * them, so a callback may register or remove others without disturbing the loop.
 */
#include "UpdateController.h"

#include "engine/Engine.h"

UpdateController& UpdateController::Create() { return SceneObject::Create("updates").Add<UpdateController>(); }

void UpdateController::Update(float) {
    TimeRunning += Engine::Current().realDelta;
    for (const Callback& callback : std::exchange(toRemove, {}))
        if (auto found = std::ranges::find(callbacks, callback); found != callbacks.end()) callbacks.erase(found);
    std::erase_if(callbacks, [](const Callback& callback) { return callback.handler.life.IsOver(); });
    if (isCycleEnabled) std::ranges::for_each(callbacks, Call);
    callbacks.insert(callbacks.end(), toAdd.begin(), toAdd.end());
    toAdd.clear();
}

void UpdateController::Call(Callback& callback) {
    try {
        // Tested again, as an earlier callback in this frame may have ended the life of this
        // target.
        if (!callback.handler.life.IsOver()) callback.handler.call(callback.handler, nullptr);
        // A callback that throws in frames 1, 2 and 4 is logged in 1 and 4.
        callback.hasFailed = false;
    } catch (...) {
        if (!std::exchange(callback.hasFailed, true)) LogError(std::current_exception(), "an update callback");
    }
}

void UpdateController::Register(const Callback& callback) {
    auto holds = [&](auto& list) { return std::ranges::find(list, callback) != list.end(); };
    // Cancelling a removal that still waits lets the callback keep its place in the order.
    if (holds(toRemove))
        toRemove.erase(std::ranges::find(toRemove, callback));
    else if (holds(callbacks) || holds(toAdd))
        Log(LogLevel::Error, "Adding existing callback multiple times");
    else
        toAdd.push_back(callback);
}

void UpdateController::Remove(const Callback& callback) {
    if (std::ranges::find(callbacks, callback) != callbacks.end())
        toRemove.push_back(callback);
    else if (auto found = std::ranges::find(toAdd, callback); found != toAdd.end())
        toAdd.erase(found);
    else
        Log(LogLevel::Error, "Callback to be removed could not be found");
}
