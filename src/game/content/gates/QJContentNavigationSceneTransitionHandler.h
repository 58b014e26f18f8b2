#pragma once
#include "ContentNavigationService.h"
#include "game/framework/scenes/TransitionService.h"

// Changes the scene once the content of the new one is on this device.
class QJContentNavigationSceneTransitionHandler : public Tracked {
public:
    explicit QJContentNavigationSceneTransitionHandler(ContentNavigationService& navigation) : navigation(navigation) {}

    // False when it is refused, since a gate is active already.
    bool StartTransitionToScene(SceneTransition transition);

private:
    ContentNavigationService& navigation;
};
