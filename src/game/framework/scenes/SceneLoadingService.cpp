/*
 * Works through two separate queues, one for loading and one for unloading. Callers get a task at
 * once, and Update later starts the front entry of each queue or completes it, so entries of one
 * queue never overlap.
 */
#include "SceneLoadingService.h"

#include "engine/Engine.h"

Task<> SceneLoadingService::LoadSceneAsync(std::string scene, bool showLoadingScreen, bool besideOthers) {
    return Add(sceneLoadingQueue,
               {[=] { return Engine::Current().scenes.Load(scene, besideOthers); }, showLoadingScreen});
}

Task<> SceneLoadingService::UnloadScene(std::string scene, bool showLoadingScreen) {
    return Add(sceneUnloadingQueue, {[=] { return Engine::Current().scenes.Unload(scene); }, showLoadingScreen});
}

Task<> SceneLoadingService::Add(Queue& queue, Entry entry) { return queue.emplace_back(std::move(entry)).done.task; }

void SceneLoadingService::Update(float) {
    Step(sceneLoadingQueue);
    Step(sceneUnloadingQueue);
}

// Starting and finishing are separate branches, so an entry takes at least two updates.
void SceneLoadingService::Step(Queue& queue) {
    if (queue.empty()) return;
    Entry& first = queue.front();
    if (!first.operation.state) {
        first.operation = first.start();
        if (first.showLoadingScreen) OnShowLoadingScreenEvent.Raise();
    } else if (first.operation.IsEnded()) {
        // The entry leaves the queue before its task ends, as ending it may resume a caller who
        // queues the next scene. An error of the operation is passed on to that caller.
        Entry ended = std::move(first);
        queue.pop_front();
        ended.operation.state->seen = true;
        ended.done.task.state->End(ended.operation.state->error);
        if (ended.showLoadingScreen) OnHideLoadingScreenEvent.Raise();
    }
}
