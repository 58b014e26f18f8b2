#pragma once
#include "engine/Scene.h"
#include "packages/ConnectivityService/ConnectivityService.h"

// Hides what stands inside while the device has no network: a "Try again" that could not work.
class NeedsNetwork : public Component {
public:
    void Update(float) override {
        auto connectivity = ServiceManager::Get<ConnectivityService>();
        for (SceneObject* child : Object().Children()) child->SetActive(!connectivity || connectivity->HasNetwork());
    }
};
