#pragma once
#include "engine/Scene.h"

// Loading that can be waited for; it takes a frame at least.  At once: LoadScreen, LoadObject and Resources.
namespace ResourceUtils {
// The text of "Settings/Offers", read beside the main thread.  None: there is no such file.
Task<std::optional<std::string>> LoadResourceAsync(std::string path, std::string extension = ".json");

// Fails where there is no such screen.  Empty where its parent has gone meanwhile.
Task<Ref<SceneObject>> LoadAndInstantiateGameObjectAsync(std::string path, Ref<SceneObject> parent = nullptr);
}
