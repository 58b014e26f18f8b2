/*
 * Starts the scene changes that the bot needs, each call checking first that nothing else is in
 * the way. Callers repeat a call until the active scene is the wanted one.
 */
#include "AutobotTransitionController.h"

#include "engine/Engine.h"
#include "game/content/QJContentSystem.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"
#include "packages/Autobot/AutobotService.h"

// Does nothing, and reports nothing, during a transition or while the content gate is active; the
// caller has to ask again.
static void HurryToScene(const std::string& scene) {
    QJContentSystem& content = *Project().ContentSystem;
    if (!Project().TransitionService->IsTransitioning() && !content.ContentGatingSystem.GateIsActive())
        content.SceneTransitionHandler.StartTransitionToScene({.target = scene, .duration = 0.1f});
}

bool AutobotTransitionController::TryMoveToMainMenuScene() {
    if (Project().TransitionService->IsTransitioning()) return false;
    if (Engine::Current().scenes.ActivePath() == Project().SceneSettings->mainMenuScene) return true;
    if (slots.tryBypassBlockingUI()) LeaveForMainMenuScene();
    // False even if the move has just begun: only a later call that finds the home screen active
    // returns true.
    return false;
}

void AutobotTransitionController::TryProgressToGameScene() {
    if (Project().TransitionService->IsTransitioning()) return;
    // Balancing doesn't wait for the home screen's own flow.
    if (!autobotService.IsBalancing() && slots.isHomeFlowBusy()) return;
    if (slots.tryBypassBlockingUI()) HurryToScene(Project().SceneSettings->matchGameScene);
}

void AutobotTransitionController::LeaveForMainMenuScene() { HurryToScene(Project().SceneSettings->mainMenuScene); }
