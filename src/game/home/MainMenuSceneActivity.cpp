#include "MainMenuSceneActivity.h"

#include "MainMenuSceneController.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"

Task<> MainMenuSceneActivity::StartAsync() {
    LevelServices::Current().playOns.ResetPlayOns();
    co_await NextFrame();  // the scene's objects start first
    for (Ref<IHomeListener> listener : auto(HomeServices::Current().listeners)) {
        try {
            if (scene && listener) co_await listener->LoadAssetsAsync();
        } catch (...) { LogError(std::current_exception(), "loading pictures for the main menu"); }
    }
    if (scene) scene->GetInChildren<MainMenuSceneController>()->Initialise();
}
