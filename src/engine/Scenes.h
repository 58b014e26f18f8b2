#pragma once
// The screens that take each other's place.  A scene is a template file; its path may carry an extension of its own.
#include "Scene.h"

class Scenes {
public:
    // Done on a later frame than begun.  In place of the others: their objects end and `unloaded` is raised before the
    // new ones are created and `loaded` is raised.  Objects that shall survive stand directly below the engine's root.
    Task<> Load(std::string path, bool besideOthers = false);
    Task<> Unload(std::string path);
    Event<std::string> loaded, unloaded;

    const std::string& ActivePath() const;  // of the one loaded last in place of the others; empty before the first
    std::string ActiveName() const;         // without directories and extension
    Ref<SceneObject> Find(const std::string& path) const;

private:
    struct Loaded {
        std::string path;
        Ref<SceneObject> object;
    };
    void End(const std::string& path);
    std::vector<Loaded> scenes;  // the active one first
};
