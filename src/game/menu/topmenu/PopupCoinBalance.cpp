/*
 * Ties a coin counter to one selling popup and forwards presses on it through OnPressed. ShowIn
 * subscribes to the popup's closing and to each popup launch; a launch calls Show if the seller is
 * the current popup and Release if another is. End undoes all of it.
 */
#include "PopupCoinBalance.h"

#include "TopMenuView.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/models/UISettingsModel.h"

bool IsOnHomeScreen() {
    Ref<SceneSettings> scenes = Project().SceneSettings;
    return scenes && Engine::Current().scenes.ActivePath() == scenes->mainMenuScene;
}

void PopupCoinBalance::ShowIn(AbstractPopupController& seller) {
    // Lets go of an earlier seller, so that its events no longer reach this object.
    End();
    popup = &seller;
    popup->OnPopupClosed.Add(this, &PopupCoinBalance::End);
    CurrentScene().PopupManager->OnPopupLaunchedEvent.Add(this, &PopupCoinBalance::OnPopupLaunched);
    OnPopupLaunched();
}

void PopupCoinBalance::End() {
    Release();
    if (!popup) return;
    popup->OnPopupClosed.Remove(this, &PopupCoinBalance::End);
    CurrentScene().PopupManager->OnPopupLaunchedEvent.Remove(this, &PopupCoinBalance::OnPopupLaunched);
    popup = nullptr;
}

// The shop above it has the coins in its own place.
void PopupCoinBalance::OnPopupLaunched() { CurrentScene().PopupManager->CurrentPopup() == popup ? Show() : Release(); }

void PopupCoinBalance::Show() {
    Release();
    // Release has emptied shownCounter, so it stays empty if the setting is off or the top menu
    // has no coin counter.
    if (Project().GlobalRemoteSettingsProvider->GetDataModelCopy<UISettingsModel>().coinBalanceHighlightActive)
        shownCounter = IsOnHomeScreen() ? TopMenuController::GetTopMenu().FindView("Coin") : ownCounter;
    // Also hides the popup's own counter when the top menu's is used.
    ownCounter->SetActive(shownCounter == ownCounter);
    if (!shownCounter) return;
    if (shownCounter != ownCounter) shownCounter->ShowHighlighted(true);
    shownCounter->OnPressed.Add(this, &PopupCoinBalance::OnCounterPressed);
}

void PopupCoinBalance::Release() {
    Ref<CurrencyView> counter = std::exchange(shownCounter, nullptr);
    if (!counter) return;
    if (counter != ownCounter) counter->ShowHighlighted(false);
    counter->OnPressed.Remove(this, &PopupCoinBalance::OnCounterPressed);
}
