/*
 * Shows the kitchen's cash, fed by the kitchen's own event instead of the inventory. Without a
 * kitchen, Initialise hides the counter and SetActive refuses to show it again.
 */
#include "KitchenCashView.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/IKitchenCash.h"
#include "game/menu/MenuServices.h"

void KitchenCashView::Initialise() {
    if (MenuServices::Current().kitchenCash)
        PopulateView();
    else
        SetActive(false);
}

void KitchenCashView::PopulateView() {
    IKitchenCash& kitchen = *MenuServices::Current().kitchenCash;
    kitchen.OnCashUpdated.Add(this, &KitchenCashView::SetCurrency);
    // The opening value leaves out what the previous level brought in: 500 in cash with 120
    // collected starts at 380. Later updates show the event's number unchanged.
    SetCurrency(kitchen.GetCurrentCash() - kitchen.GetCollectedQuantityPreviousLevel());
}

// The base version is not called, since PopulateView here never subscribed to the inventory.
void KitchenCashView::Shutdown() {
    if (auto kitchen = MenuServices::Current().kitchenCash)
        kitchen->OnCashUpdated.Remove(this, &KitchenCashView::SetCurrency);
}

void KitchenCashView::SetActive(bool isActive) {
    CurrencyView::SetActive(isActive && MenuServices::Current().kitchenCash);
}

void KitchenCashView::OnPlusPressed() {
    const MenuServices& services = MenuServices::Current();
    Ref<IHomeScreenContext> home = services.HomeScreen();
    if (home && home->TakesFreePresses())
        CurrentScene().PopupManager->Open(services.kitchenCash->CreateEarnCurrencyPopup());
}

void KitchenCashView::Describe(Fields& fields) {
    CurrencyView::Describe(fields);
    fields.Operation("OnPlusPressed", &KitchenCashView::OnPlusPressed);
}
