/*
 * Creates a scene's activity when the scene has loaded, updates it each frame and stops it when
 * the scene is unloaded. A factory must be registered under the scene's path before the load, or
 * the scene gets no activity. StartAsync is a separate step that the caller takes after loading.
 */
#include "SceneActivityService.h"

#include "engine/Engine.h"

SceneActivityService::SceneActivityService() {
    Scenes& scenes = Engine::Current().scenes;
    scenes.loaded.Add(this, &SceneActivityService::OnSceneLoaded);
    scenes.unloaded.Add(this, &SceneActivityService::OnSceneUnloaded);
}

void SceneActivityService::OnSceneLoaded(const std::string& scenePath) {
    auto found = factoryMethods.find(scenePath);
    if (found == factoryMethods.end()) return;
    if (Find(scenePath)) return Log(LogLevel::Error, "There is an activity of the scene " + scenePath + " already");
    Guard("making a scene's activity", [&] {
        // A factory may return null, and then nothing is stored.
        if (auto activity = found->second(Engine::Current().scenes.Find(scenePath)))
            sceneActivities.push_back({scenePath, std::move(activity)});
    });
}

// The parameter is held by value, so the activity stays alive until its StopAsync has ended, even
// though the list has let go of it.
static Task<> Stop(std::shared_ptr<ISceneActivity> activity) { co_await activity->StopAsync(); }

void SceneActivityService::OnSceneUnloaded(const std::string& scenePath) {
    auto found = std::ranges::find(sceneActivities, scenePath, &Running::scenePath);
    if (found == sceneActivities.end()) return;
    auto activity = std::move(found->activity);
    sceneActivities.erase(found);
    (void)Stop(std::move(activity));
}

Task<> SceneActivityService::StartAsync(std::string scenePath) {
    if (auto activity = Find(scenePath)) co_await activity->StartAsync();
}

void SceneActivityService::HandleUpdate(float) {
    // Loops over a copy, because an update may load or unload a scene and so change the list. The
    // copy also keeps each activity alive for the rest of the loop.
    for (const Running& running : std::vector(sceneActivities))
        Guard("a scene's activity", [&] { running.activity->Update(); });
}

std::shared_ptr<ISceneActivity> SceneActivityService::Find(const std::string& scenePath) const {
    auto found = std::ranges::find(sceneActivities, scenePath, &Running::scenePath);
    return found == sceneActivities.end() ? nullptr : found->activity;
}
