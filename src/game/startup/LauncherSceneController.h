#pragma once
#include "engine/Scene.h"

class LauncherCanvasHandover;

// The launcher's cover: it begins the start-up, and leaves once the first scene is there.
class LauncherSceneController : public Component {
public:
    void Started() override;
    void Describe(Fields& fields) override;

private:
    void OnNextSceneLoad();
    Ref<LauncherCanvasHandover> launcherCanvasHandover;
    float splashScreenShowTime = 1;  // at least
};
