#pragma once
#include "engine/Scene.h"

// Opens the debug menu from a corner of a scene.  It is neither seen nor touched unless the menu is enabled.
class DebugMenuAccessButton : public Component {
public:
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void ShowDebugMenu();
    Ref<SceneObject> button;
    int numClicks = 0;
};
