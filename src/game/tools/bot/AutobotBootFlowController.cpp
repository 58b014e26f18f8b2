/*
 * Judges from the active scene's path whether the game is still in its boot scenes, and on each
 * call takes one step out of them. It accepts the terms through a slot, or ends the process when
 * the forced-update scene is up.
 */
#include "AutobotBootFlowController.h"

#include "AutobotConsts.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"

bool AutobotBootFlowController::IsBooting() const {
    const std::string& scene = Engine::Current().scenes.ActivePath();  // empty in a game without the launcher
    const SceneSettings& scenes = *Project().SceneSettings;
    return scene.empty() || scene == scenes.launcherScene || scene == scenes.forceUpdateScene;
}

void AutobotBootFlowController::TryResolveBootFlow() {
    // Nothing is pressed while scenes change; a later call finds the new one.
    if (Project().TransitionService->IsTransitioning()) return;
    if (Engine::Current().scenes.ActivePath() != Project().SceneSettings->forceUpdateScene)
        return slots.acceptTermsOfService();
    Log(LogLevel::Error, "Client blocked by forced update");
    Engine::Current().Quit(AutobotConsts::exitAfterError);
}
