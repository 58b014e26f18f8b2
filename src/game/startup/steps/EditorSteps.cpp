// What only the level editor's start-up has.
#include "game/level/LevelServices.h"
#include "game/startup/routine/Startup.h"
#include "game/tools/editor/LevelEditorSceneController.h"
#include "game/tools/editor/TestRunInventory.h"

// Levels started from the editor find this inventory in the level services.
STARTUP_STEP(CreateTestRunInventory) { LevelServices::Current().inventory = &startup.Make<TestRunInventory>(); }

STARTUP_TASK(OpenLevelEditorScene) {
    Engine& engine = Engine::Current();
    // The controller belongs to the scene, so it can be found only after the load. A loose level
    // file, if one was given, is loaded after Initialise.
    co_await engine.scenes.Load(LevelEditorSceneController::ScenePath);
    auto scene = engine.Root().GetInChildren<LevelEditorSceneController>();
    scene->Initialise();
    if (startup.looseLevelFile) scene->LoadLevelFile(*startup.looseLevelFile);
}
