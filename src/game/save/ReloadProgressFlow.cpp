/*
 * Shows the reload popup until the player has answered it, then changes to the main menu with
 * reloadData running in between. Start ignores calls while a run is going on.
 */
#include "ReloadProgressFlow.h"

#include "ReloadProgressPopup.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/framework/scenes/TransitionService.h"

static bool IsSceneAtRest() { return !Project().TransitionService->IsTransitioning(); }

void ReloadProgressFlow::Start() {
    if (running.IsEnded()) running = Run();
}

Task<> ReloadProgressFlow::Run() {
    isDismissed = false;
    while (!isDismissed) co_await TellPlayer();  // a change of scene may take the popup away unanswered
    co_await GoHome();
}

// A refused change is tried again each second. The last wait keeps the run alive until the
// transition is over, so Start cannot begin another during it.
Task<> ReloadProgressFlow::GoHome() {
    while (!IsSceneAtRest()) co_await NextFrame();
    SceneTransition home{.target = Project().SceneSettings->mainMenuScene, .duration = 0.125f, .inbetween = reloadData};
    while (!changeScene(home)) co_await Seconds(1);
    co_await Until(IsSceneAtRest);
}

Routine ReloadProgressFlow::TellPlayer() {
    co_await Until([this] { return IsSceneAtRest() && CurrentScene().PopupManager && !isPlaying(); });
    auto popup = LoadScreen<ReloadProgressPopup>(ReloadProgressPopup::PopupPath);
    popup->Dismissed.Add(this, [this] { isDismissed = true; });
    CurrentScene().PopupManager->Open(popup);
    // A popup that is gone unanswered also ends the wait, and Run opens a new one.
    co_await Until([this, popup] { return isDismissed || !popup; });
}
