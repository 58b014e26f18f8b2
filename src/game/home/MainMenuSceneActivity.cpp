/*
 * Resets the play-ons, lets one frame pass and then initialises the menu, unless the scene has
 * gone meanwhile.
 */
#include "MainMenuSceneActivity.h"

#include "MainMenuSceneController.h"
#include "game/level/LevelServices.h"

Task<> MainMenuSceneActivity::StartAsync() {
    LevelServices::Current().playOns.ResetPlayOns();
    co_await NextFrame();  // the scene's objects start first
    if (scene) scene->GetInChildren<MainMenuSceneController>()->Initialise();
}
