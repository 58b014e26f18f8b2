/*
 * Moves the player between home and the side map with a small state machine. Entering and leaving
 * only set the mode and ask the theme manager for a change; home shows or hides the map later,
 * when OnThemeChanged runs. On the map, Update waits until home is at rest, has the mascot say
 * goodbye to a finished event, and then leaves. The event is looked up afresh on each call, since
 * it may vanish between two of them.
 */
#include "SideMapEventController.h"

#include "game/framework/Refs.h"
#include "game/framework/scenes/MusicTriggers.h"

void SideMapEventController::EnterSideMapMode() {
    Ref<SideMapEvent> event = Event();
    // A second press during a transition does nothing, because only Mode::Home passes.
    if (mode != Mode::Home || !home || !event || !event->IsActive()) return;
    mode = Mode::Entering;
    cameFromHome = true;
    home->StopSteps();
    Project().MusicTriggers->TriggerEnterSideMap();
    ChangeTheme(&ThemeManager::SetTheme);
}

void SideMapEventController::ExitSideMapMode() {
    // This holds in Entering too, so a journey can be turned back before the map is shown.
    if (!IsPlayingSideMap()) return;
    mode = Mode::Leaving;
    if (home) home->StopSteps();
    Project().MusicTriggers->TriggerExitSideMap();
    ChangeTheme(&ThemeManager::UnsetTheme);
}

// No curtain falls while the game wears a more important theme, or wore this one already.
void SideMapEventController::ChangeTheme(void (ThemeManager::*change)(const std::string&)) {
    ThemeManager& themes = *Project().ThemeManager;
    const std::string before = themes.GetThemeId();
    // Added before the change, so that a signal raised within the call below is heard as well.
    themes.OnThemeChanged.Add(this, &SideMapEventController::OnThemeChanged);
    (themes.*change)(SideMapEvent::ThemeId);
    // An unchanged theme id means there is nothing to wait for; without this direct call the mode
    // would stay at Entering or Leaving.
    if (themes.GetThemeId() == before) OnThemeChanged();
}

void SideMapEventController::OnThemeChanged() {
    // Removed first, because the ExitSideMapMode below may start another change, which adds the
    // handler again.
    Project().ThemeManager->OnThemeChanged.Remove(this, &SideMapEventController::OnThemeChanged);
    Ref<SideMapEvent> event = Event();
    if (mode == Mode::Entering && event) {
        mode = Mode::Map;
        if (home) home->ShowMap(event);
    } else if (mode == Mode::Entering) {
        ExitSideMapMode();
    } else if (mode == Mode::Leaving) {
        mode = Mode::Home;
        if (home) home->HideMap();
    }
}

// The event may have been dropped while its level was played.  Then home has made its own steps already.
void SideMapEventController::OnPagesSetUp() {
    if (mode == Mode::Home) return;
    Ref<SideMapEvent> event = Event();
    if (mode == Mode::Map && event && event->IsActive()) return home->ShowMap(event);
    // A transition cut short by a page change also ends here, not only a map whose event is gone.
    mode = Mode::Home;
    Project().ThemeManager->UnsetTheme(SideMapEvent::ThemeId);
}

void SideMapEventController::UpdateLives() {
    Ref<SideMapEvent> event = Event();
    if (event && event->IsActive()) event->UpdateLives();
}

void SideMapEventController::Update() {
    if (mode != Mode::Map || !home || !home->IsAtRest()) return;
    Ref<SideMapEvent> event = Event();
    if (!event || !event->IsActive())
        ExitSideMapMode();
    else if (IsOver(*event) && toldEndOf != event->Id())
        home->TellOfTheEnd();
    else if (IsOver(*event))
        ExitSideMapMode();
}

std::string SideMapEventController::TakeDialogue() {
    Ref<SideMapEvent> event = Event();
    if (!event) return "";
    // Noted even when the mascot has nothing to say, so that the next Update leaves the map and
    // doesn't ask for the goodbye again.
    if (IsOver(*event)) toldEndOf = event->Id();
    // The exchange makes this true for the first call after entering only; coming back from a
    // level gives false.
    const std::string id = event->TakeDialogue(std::exchange(cameFromHome, false));
    if (IsOver(*event) && !id.empty()) event->Saved().AlreadyShowedEventEndedPopup = true;
    return id;
}
