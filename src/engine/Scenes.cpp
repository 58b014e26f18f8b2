/*
 * Swaps whole screens: Load waits a frame, ends the scenes it replaces, builds the new one hidden,
 * enters it in the list and only then shows and announces it.
 */
#include "Scenes.h"

#include "Screen.h"

#include <filesystem>

Task<> Scenes::Load(std::string path, bool besideOthers) {
    co_await NextFrame();
    if (!besideOthers)
        while (!scenes.empty()) End(scenes.back().path);
    std::string file = std::filesystem::path(path).replace_extension().generic_string();
    Ref<SceneObject> object = LoadObject(file, nullptr, false);
    // After a replacement the list is empty, which gives 0; beside one other scene it is 1.
    object->SetSiblingIndex(int(scenes.size()));  // below what survives
    scenes.push_back({path, object});
    object->SetActive(true);
    loaded.Raise(path);
}

Task<> Scenes::Unload(std::string path) {
    co_await NextFrame();
    End(path);
}

void Scenes::End(const std::string& path) {
    auto found = std::ranges::find(scenes, path, &Loaded::path);
    if (found == scenes.end()) return;
    // Copied, because `path` may be the string inside the entry that erase removes, as when Load
    // ends the others.
    Loaded scene = *found;
    scenes.erase(found);
    if (scene.object) scene.object->Destroy();
    unloaded.Raise(scene.path);
}

const std::string& Scenes::ActivePath() const {
    static const std::string none;
    return scenes.empty() ? none : scenes[0].path;
}

std::string Scenes::ActiveName() const { return std::filesystem::path(ActivePath()).stem().string(); }

Ref<SceneObject> Scenes::Find(const std::string& path) const {
    auto found = std::ranges::find(scenes, path, &Loaded::path);
    return found == scenes.end() ? nullptr : found->object;
}
