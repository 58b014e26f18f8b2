/*
 * Maps the target scene to a content node and starts the transition at once if the player is at
 * that node already. Otherwise the start becomes the callback of the move, so true can also mean
 * that it still waits behind a gate.
 */
#include "QJContentNavigationSceneTransitionHandler.h"

#include "game/framework/Refs.h"
#include "game/framework/scenes/SceneSettings.h"

bool QJContentNavigationSceneTransitionHandler::StartTransitionToScene(SceneTransition transition) {
    bool isLevel = transition.target == Project().SceneSettings->matchGameScene;
    std::string node = isLevel ? ContentNavigationService::matchGameNode : ContentNavigationService::rootNode;
    // Holds a copy of the transition, since the callback may run after this method has returned.
    auto start = [transition] { Project().TransitionService->StartTransition(transition); };
    if (navigation.CurrentNodePath() == node) return start(), true;
    if (navigation.AttemptMoveToNode(node, start)) return true;
    Log(LogLevel::Error, fmt::format("Can't start transition to scene {} because failed to initialise move to content "
                                     "node {}",
                                     transition.target, node));
    return false;
}
