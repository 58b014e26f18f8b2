#pragma once
// Widgets of later features that the home screen's steps drive.  A step finds its widget on the home page, and is no
// step without it.
#include "engine/Scene.h"

// The medallion of the league.
class IVIPLeagueHUD {
public:
    virtual ~IVIPLeagueHUD() = default;
    virtual std::optional<int> TryGetWonTrophies() = 0;  // of the last level
    virtual Ref<SceneObject> VfxTarget() const = 0;
    virtual void ShowWonTrophies() = 0;  // moves the bar on, unless they overshoot the next reward
};

// The win streak's add-on to the play button.
class IWinStreakButtonAddon {
public:
    virtual ~IWinStreakButtonAddon() = default;
    virtual void UpdateToCurrentState() = 0;
};
