/*
 * Runs the start-up routine while the launcher's canvas covers the screen, and takes the canvas
 * away when the routine reports its transition complete.
 */
#include "LauncherSceneController.h"

#include "InitializationController.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/LauncherCanvasHandover.h"

void LauncherSceneController::Started() {
    auto startup = Project().InitializationController;
    // Subscribes before the routine starts: the event comes once, so a later subscriber could miss
    // it.
    startup->TransitionCompleteEvent.Add(this, &LauncherSceneController::OnNextSceneLoad);
    startup->SetCriticalErrorCode(LaunchErrorCodes::LaunchSceneAwake);
    (void)startup->ExecuteStartupFlowRoutine(splashScreenShowTime);
}

void LauncherSceneController::OnNextSceneLoad() { launcherCanvasHandover->Disappear(); }

void LauncherSceneController::Describe(Fields& fields) {
    fields("launcherCanvasHandover", launcherCanvasHandover).Required();
    fields("splashScreenShowTime", splashScreenShowTime);
}
