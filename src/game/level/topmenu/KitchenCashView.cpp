/*
 * Shows the kitchen cash and follows its updates, or hides itself when there is no such service.
 * Initialise subscribes through PopulateView, and Shutdown takes the same handler off again.
 */
#include "KitchenCashView.h"

#include "game/framework/PopupManager.h"
#include "game/framework/Refs.h"
#include "game/level/LevelServices.h"
#include "game/level/services/Counters.h"

void KitchenCashView::Initialise() {
    if (Services().kitchenCash)
        PopulateView();
    else
        SetActive(false);
}

void KitchenCashView::PopulateView() {
    IKitchenCash& kitchen = *Services().kitchenCash;
    kitchen.OnCashUpdated.Add(this, &KitchenCashView::SetCurrency);
    // The counter starts without the take of the previous level: with 120 in hand, 30 of it just
    // collected, it shows 90 until OnCashUpdated brings a new total.
    SetCurrency(kitchen.GetCurrentCash() - kitchen.GetCollectedQuantityPreviousLevel());
}

void KitchenCashView::Shutdown() {
    if (auto kitchen = Services().kitchenCash) kitchen->OnCashUpdated.Remove(this, &KitchenCashView::SetCurrency);
}

// A caller cannot show the counter while the service is absent.
void KitchenCashView::SetActive(bool isActive) { CurrencyView::SetActive(isActive && Services().kitchenCash); }

void KitchenCashView::OnPlusPressed() {
    const LevelServices& services = Services();
    if (services.homeScreen && services.homeScreen->BootFlowCompleted())
        CurrentScene().PopupManager->LaunchPopup(services.kitchenCash->CreateEarnCurrencyPopup());
}

void KitchenCashView::Describe(Fields& fields) {
    CurrencyView::Describe(fields);
    fields.Operation("OnPlusPressed", &KitchenCashView::OnPlusPressed);
}
