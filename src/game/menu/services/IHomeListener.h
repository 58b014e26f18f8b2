#pragma once
#include "base/Base.h"

// A feature that follows the main menu through a visit.  The calls are listed in the order in which they come.
class IHomeListener : public Tracked {
public:
    virtual void OnMenuStarted() {}                  // the scene's first frame, behind the loading screen
    virtual Task<> LoadAssetsAsync() { co_return; }  // the pages wait for it; a failure is logged, and they go on
    virtual void OnPagesSetUp() {}
    virtual void OnShowingScene() {}  // the loading screen begins to open; not on the way from the launcher
    virtual void OnBootFlowComplete() {}

    virtual void UpdateInMenu() {}  // each frame, on any page
    virtual void UpdateEventStates() {
    }  // each frame on the home page while no steps run and no popup is open; not on the side map
    virtual void OnHomeIdle() {}   // each frame after the boot flow while the home page rests and nothing is busy
    virtual void OnPrizesDue() {}  // before it; home's limit of popups on a visit does not hold these back
    virtual bool IsTransitioning() const { return false; }  // true keeps the menu busy, as the side map's curtain does

    virtual void OnLeavingForLevel() {}
    virtual void OnMenuDestroyed() {}
};
