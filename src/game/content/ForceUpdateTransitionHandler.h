#pragma once
#include "base/Base.h"

class TransitionService;

// Leads from the launcher to the scene that asks the player to update the game, and reports when that is showing.
class ForceUpdateTransitionHandler : public Tracked {
public:
    using OnComplete = std::function<void(const std::string& sceneName)>;
    ForceUpdateTransitionHandler(Ref<TransitionService> transitionService, std::string scenePath, OnComplete onComplete)
        : transitionService(transitionService),
          scenePath(std::move(scenePath)),
          onComplete(std::move(onComplete)) {}

    void HandleForceUpdate();

private:
    void OnTransitionComplete(const std::string& sceneName);
    const Ref<TransitionService> transitionService;
    const std::string scenePath;
    const OnComplete onComplete;
};
