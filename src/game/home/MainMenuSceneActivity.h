#pragma once
#include "game/framework/scenes/SceneActivityService.h"

// Sets the pages up behind the loading screen.
class MainMenuSceneActivity : public ISceneActivity {
public:
    explicit MainMenuSceneActivity(Ref<SceneObject> scene) : scene(std::move(scene)) {}
    Task<> StartAsync() override;
    Task<> StopAsync() override { co_return; }

private:
    const Ref<SceneObject> scene;
};
