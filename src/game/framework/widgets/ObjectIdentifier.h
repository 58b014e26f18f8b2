#pragma once
#include "engine/Scene.h"

// The name by which tutorials and play-testing bots find its object on the screen.
class ObjectIdentifier : public Component {
public:
    std::string Key;

    static Ref<SceneObject> Find(const std::string& key);  // among the active objects
    void Describe(Fields& fields) override { fields("Key", Key); }
};
