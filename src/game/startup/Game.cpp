#include "Game.h"

#include "LauncherSceneController.h"
#include "engine/Widgets.h"
#include "game/audio/RegisterAudio.h"
#include "game/framework/RegisterFramework.h"
#include "game/level/LevelServices.h"
#include "game/level/RegisterLevel.h"
#include "game/menu/RegisterMenu.h"
#include "game/playback/RegisterPlayback.h"
#include "packages/DebugMenuSystem/RegisterDebugMenuSystem.h"

static void RegisterTypes(Types& types) {
    RegisterEngineTypes(types);
    RegisterDebugMenuSystem(types);
    RegisterFramework(types);
    RegisterAudio(types);
    RegisterPlayback(types);
    RegisterMenu(types);
    RegisterLevel(types);
    types.Add<LauncherSceneController>("Vantrel.Startup.LauncherSceneController");
}

Game::Game(const Engine::Folders& folders, std::vector<std::string> locales) : engine(folders) {
    static const bool registered = (RegisterTypes(Types::All()), true);
    (void)registered;
    refs.project.InitializationController = &initialization;
    engine.locales = std::move(locales);
    initialization.CreateLocalisationManager();
    initialization.LoadRewardSpritesConfig();
    initialization.CreateLevelServices();
    initialization.CreateOtaLevelFileOverrideProvider(folders.data, folders.player);
}

void Game::Start() { (void)engine.scenes.Load("Assets/Scenes/LauncherScene.kavon"); }

void Game::StartLevel(const std::string& level) {
    LevelServices& services = *refs.project.LevelServices;
    if (level.ends_with(".json")) initialization.looseLevelFile = level;
    int number = std::atoi(level.c_str());
    bool isThere = number > 0 ? services.levels.SetLevelIndex(number) : services.levels.SetDebugLevelFileName(level);
    if (!isThere) throw DataError("there is no level " + level);
    if (number > 0) services.progress->SetLevelToPlay(number);
    initialization.starterScene = "Assets/Scenes/MatchGameScene.kavon";
    Start();
}
