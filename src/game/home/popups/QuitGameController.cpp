/*
 * Opens the quit question and ends the game from its accept event. CanExecute asks the home screen
 * where there is one, and elsewhere looks only at scene transitions; Execute does not repeat that
 * check.
 */
#include "QuitGameController.h"

#include "AreYouSureQuitPopup.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/home/HomeScreen.h"

bool QuitGameController::CanExecute() const {
    Ref<HomeScreen> home = HomeScreen::Current();
    return home ? home->TakesFreePresses() : !Project().TransitionService->IsTransitioning();
}

void QuitGameController::Execute() {
    auto popup = LoadScreen<AreYouSureQuitPopup>(AreYouSureQuitPopup::PopupPath);
    popup->OnAcceptButtonPressed.Add(this, [] { Engine::Current().Quit(); });  // which writes the save first
    CurrentScene().PopupManager->OpenAbove(popup);
}
