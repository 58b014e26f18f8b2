// What only the level editor's start-up has.
#include "game/framework/application/UpdateController.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/startup/routine/Startup.h"
#include "game/tools/editor/LevelEditorSceneController.h"
#include "game/tools/editor/TestRunInventory.h"
#include "game/tutorial/TutorialController.h"

STARTUP_STEP(CreateTestRunInventory) { LevelServices::Current().inventory = &startup.Make<TestRunInventory>(); }

// A lesson also looks at what the home screen is doing, and there is none.
STARTUP_STEP(CreateTestRunTutorials) {
    LevelServices::Current().home = &startup.Make<HomeServices>();
    LevelServices::Current().tutorials =
        &startup.Make<TutorialController>(*Project().UpdateController, /*player=*/nullptr);
}

STARTUP_TASK(OpenLevelEditorScene) {
    Engine& engine = Engine::Current();
    co_await engine.scenes.Load(LevelEditorSceneController::ScenePath);
    auto scene = engine.Root().GetInChildren<LevelEditorSceneController>();
    scene->Initialise();
    if (startup.looseLevelFile) scene->LoadLevelFile(*startup.looseLevelFile);
}
