/*
 * Makes the tutorial controller and makes it known to the project and the level services. It is
 * told when a scene has been hidden, and the escape system asks it for the playing tutorial at
 * each call.
 */
#include "game/framework/application/UpdateController.h"
#include "game/framework/popups/EscapeSystem.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/level/LevelServices.h"
#include "game/startup/routine/Startup.h"
#include "game/tutorial/TutorialController.h"

STARTUP_STEP(CreateTutorialController) {
    auto& tutorials = startup.Make<TutorialController>(*Project().UpdateController, *Project().Player);
    Project().TutorialController = &tutorials;
    LevelServices::Current().tutorials = &tutorials;
    Project().TransitionService->OutSceneHiddenEvent.Add(&tutorials, &TutorialController::LeaveScene);
    EscapeSystem::Instance().playingTutorial = [&tutorials] { return tutorials.PlayingTutorial(); };
}
