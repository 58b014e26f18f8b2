#pragma once
#include "MenuEnvironment.h"

// A layer of the side map's backdrop.  It shows the event's own screen for the place that the player has reached.
class SideMapMenuEnvironment : public MenuEnvironment {
public:
    void Init() override;
    void Enabled() override {
        if (loaded) Init();  // the player may come back to another place
    }
    void Describe(Fields& fields) override { fields("prefabName", prefabName).Required(); }

private:
    std::string prefabName;  // in Events/SideMap/<place>/
    std::string currentEnvironmentFilename;
    Ref<SceneObject> loaded;
};
