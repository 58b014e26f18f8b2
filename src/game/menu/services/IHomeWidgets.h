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

// The medallion of the recipe challenge.
class IRecipeEventHUD {
public:
    virtual ~IRecipeEventHUD() = default;
    virtual bool ShowsWonStars() const = 0;  // the challenge runs, and the level has not just unlocked its recipe
    virtual Ref<SceneObject> VfxTarget() const = 0;
    virtual void AllowUpdatingBar() = 0;
};

// The win streak's add-on to the play button.
class IWinStreakButtonAddon {
public:
    virtual ~IWinStreakButtonAddon() = default;
    virtual void UpdateToCurrentState() = 0;
};
