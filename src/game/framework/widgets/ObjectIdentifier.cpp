#include "ObjectIdentifier.h"

#include "engine/Engine.h"

Ref<SceneObject> ObjectIdentifier::Find(const std::string& key) {
    for (auto& identifier : Engine::Current().Root().GetAll<ObjectIdentifier>())
        if (identifier->Key == key) return &identifier->Object();
    return nullptr;
}
