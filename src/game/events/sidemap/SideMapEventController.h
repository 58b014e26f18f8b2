#pragma once
#include "SideMapEvent.h"
#include "game/framework/themes/ThemeManager.h"
#include "game/hub/IMetaGameFeature.h"
#include "game/menu/services/IHomeListener.h"

// What the home page does for the side map.
class ISideMapHome {
public:
    virtual ~ISideMapHome() = default;
    virtual void StopSteps() = 0;                     // whatever home was about to show; the menu stays locked
    virtual void ShowMap(Ref<SideMapEvent> map) = 0;  // in place of home's own things, and runs the map's steps
    virtual void HideMap() = 0;                       // home is as before, and runs its own steps
    virtual void ShowInfo() = 0;                      // what the map is about
    virtual void TellOfTheEnd() = 0;                  // the mascot says goodbye
    virtual bool IsAtRest() const = 0;                // no steps run
};

// Takes the player from home to the side map and back.  A curtain hides each change.  The map stays open while one of
// its levels is played, and closes when its event is over.
class SideMapEventController : public IMetaGameFeature {
public:
    explicit SideMapEventController(EventService& service) : service(service) {}

    Ref<SideMapEvent> Event() const { return service.GetEarliestEventByType<SideMapEvent>(); }
    bool IsPlayingSideMap() const { return mode == Mode::Entering || mode == Mode::Map; }
    bool IsTransitioning() const { return mode == Mode::Entering || mode == Mode::Leaving; }
    bool IsOnMap() const { return mode == Mode::Map; }

    void EnterSideMapMode();
    void ExitSideMapMode();
    std::string TakeDialogue();  // what the mascot says on arrival; empty: nothing

    void OnPagesSetUp();  // home is entered, perhaps from a level of the map
    void Update();        // each frame in the menu
    void UpdateLives();   // each frame, also in levels

    Ref<ISideMapHome> home;  // while the home page exists

private:
    enum class Mode { Home, Entering, Map, Leaving };
    void ChangeTheme(void (ThemeManager::*change)(const std::string&));
    void OnThemeChanged();
    static bool IsOver(const SideMapEvent& event) { return event.IsEventComplete() || event.IsEventEnded(); }

    EventService& service;
    Mode mode = Mode::Home;
    bool cameFromHome = false;
    std::string toldEndOf;  // the id of the event to which the mascot has said goodbye
};
