/*
 * Reads text resources on a worker and creates screens a frame later, both as tasks to await.
 */
#include "ResourceUtils.h"

#include "engine/Engine.h"
#include "engine/Screen.h"

Task<std::optional<std::string>> ResourceUtils::LoadResourceAsync(std::string path, std::string extension) {
    // With a copy of the folders: a download may add one meanwhile.
    return RunOnWorker([resources = Engine::Current().resources, path, extension] {
        return resources.ReadText(path, extension.c_str());
    });
}

Task<Ref<SceneObject>> ResourceUtils::LoadAndInstantiateGameObjectAsync(std::string path, Ref<SceneObject> parent) {
    // Remembered before the wait: if the parent is gone afterwards, the result is empty, and no
    // object is created without the parent it was meant for.
    bool hadParent = bool(parent);
    co_await NextFrame();
    if (!Engine::Current().resources.Find(path, ".xml")) {
        Log(LogLevel::Error, "Could not load prefab " + path);
        throw DataError("there is no screen " + path);
    }
    co_return hadParent && !parent ? nullptr : LoadObject(path, parent.Get());
}
