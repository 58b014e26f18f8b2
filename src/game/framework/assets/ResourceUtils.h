#pragma once
#include "engine/Scene.h"

// Asynchronous loading, which takes at least one frame.  LoadScreen, LoadObject and Resources load synchronously.
namespace ResourceUtils {
// Reads a text file such as "Settings/Offers" on a worker thread.  Empty when there is no such file.
Task<std::optional<std::string>> LoadResourceAsync(std::string path, std::string extension = ".json");

// Throws when there is no such screen.  The result is empty when the parent was destroyed meanwhile.
Task<Ref<SceneObject>> LoadAndInstantiateGameObjectAsync(std::string path, Ref<SceneObject> parent = nullptr);
}
