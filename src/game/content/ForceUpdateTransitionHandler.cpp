/*
 * Starts one transition to the given scene and reports the first completion that follows.
 */
#include "ForceUpdateTransitionHandler.h"

#include "game/framework/scenes/TransitionService.h"

void ForceUpdateTransitionHandler::HandleForceUpdate() {
    // Subscribed before the start, so that even an immediate completion is heard.
    transitionService->TransitionCompleteEvent.Add(this, &ForceUpdateTransitionHandler::OnTransitionComplete);
    transitionService->StartTransition({.target = scenePath, .duration = 0.125f, .useTransitionView = false});
}

void ForceUpdateTransitionHandler::OnTransitionComplete(const std::string& sceneName) {
    // Later transitions must not report again.
    transitionService->TransitionCompleteEvent.Remove(this, &ForceUpdateTransitionHandler::OnTransitionComplete);
    onComplete(sceneName);
}
