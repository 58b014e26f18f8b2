#pragma once
#include "engine/Scene.h"

// The hidden hold buttons of a scene, which are there only while testers' tools are allowed.  Its screen binds them:
// at home one opens the debug popup; in a level one opens the level's, and two more win and lose.
class DebugUIController : public Component {
public:
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void OpenMainMenuDebugMenu();
    void OpenMatchDebugMenu();
    void DebugWin();
    void DebugLose();
    Ref<SceneObject> holdButtons;
};
