#pragma once
#include "game/framework/scenes/SceneActivityService.h"

// Lets the features load what their pages show, and then sets the pages up, all behind the loading screen.  A load that
// fails is logged, and costs only its own pictures.
class MainMenuSceneActivity : public ISceneActivity {
public:
    explicit MainMenuSceneActivity(Ref<SceneObject> scene) : scene(std::move(scene)) {}
    Task<> StartAsync() override;
    Task<> StopAsync() override { co_return; }

private:
    const Ref<SceneObject> scene;
};
