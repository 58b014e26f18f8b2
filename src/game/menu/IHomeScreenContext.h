#pragma once
#include "engine/Scene.h"
#include "game/framework/scenes/TransitionInterstitial.h"

class IMenuPager;

ENUM(HomeScreenEnvironmentEnum, eDefault, eFTUE, eEndOfContent, eSideMap);

// The home page, as its steps, its medallions, the top menu and the features of earlier rooms see it.
class IHomeScreenContext {
public:
    virtual ~IHomeScreenContext() = default;
    virtual SceneObject& Page() const = 0;
    virtual SceneObject& PlayButtonObject() const = 0;  // where the rewards of a level begin their flight
    virtual SceneObject& MedallionParent() const = 0;   // for a medallion that is made during a visit
    virtual IMenuPager& Pager() const = 0;
    virtual bool BootFlowCompleted() const = 0;  // the steps of this visit are over
    virtual bool TakesFreePresses() const = 0;   // of counters and the back key, which no lesson points at

    virtual void SwitchEnvironment(HomeScreenEnvironmentEnum type) = 0;  // the backdrop, best behind a curtain
    virtual void BuildEndOfContentEndedFlow() = 0;                       // the menu rests for a moment
    virtual void OnPositiveBreak(InterstitialBreaks moment) = 0;         // a good moment for an ad
    virtual void PlayOnceReady() = 0;  // the next level, unless another popup or press comes first
    // Scrolls to the recipe book and shows the dish there.  The mascot speaks the dialogue when the player comes back.
    virtual void OpenRecipe(const std::string& dishId, std::string dialogueId) = 0;

    // The portrait and the experience bar, which make way for what the mascot says.
    virtual bool TopUIin() const = 0;
    virtual void PlayerHudAnimateOut(float normalisedTime = 0) = 0;
    virtual Routine PlayerHudAnimateInAfterDialogue() = 0;  // begins at once, and after a moment
    Event<> OnPlayerHudAnimateIn, OnPlayerHudAnimateOut;

    template<class T> Ref<T> Find() const {  // a medallion or another widget of the page, also a hidden one
        return Page().GetInChildren<T>(/*inactiveToo=*/true);
    }
};
