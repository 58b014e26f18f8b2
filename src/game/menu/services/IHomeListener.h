#pragma once
#include "base/Base.h"

// A feature that follows the main menu through a visit.  The calls are listed in the order in which they come.
class IHomeListener {
public:
    virtual ~IHomeListener() = default;
    virtual void OnMenuStarted() {}  // the scene's first frame, behind the loading screen
    virtual void OnPagesSetUp() {}
    virtual void OnShowingScene() {}  // the loading screen begins to open; not on the way from the launcher
    virtual void OnBootFlowComplete() {}

    virtual void UpdateInMenu() {}  // each frame, on any page
    virtual void UpdateEventStates() {
    }  // each frame on the home page while no steps run and no popup is open; not on the side map
    // Each frame on the home page while nothing keeps the player busy: the time to open a popup by itself.
    virtual void OnHomeIdle() {}

    virtual void OnLeavingForLevel() {}
    virtual void OnMenuDestroyed() {}
};
