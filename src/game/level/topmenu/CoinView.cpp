/*
 * Reports each press on the coin counter's plus button and then opens the shop that suits where
 * the player is, if any. The side map goes first; otherwise the home screen must have booted and
 * not be busy.
 */
#include "CoinView.h"

#include "game/level/LevelServices.h"
#include "game/level/services/Counters.h"

void CoinView::OnPlusPressed() {
    InvokeOnPressed();
    const LevelServices& services = Services();
    Ref<IHomeScreen> home = services.homeScreen;
    if (!home) return;
    // Without a ticket service the side map counts as unlocked; a locked one falls through to the
    // home screen's conditions.
    bool isSideMapLocked = services.sideMapTickets && services.sideMapTickets->SideMapUiLock();
    if (services.IsPlayingSideMap() && !isSideMapLocked)
        services.OpenShop("SideMapCoinsButton", "SideMap");
    else if (!home->IsBusyExcludingRecipeBook() && home->BootFlowCompleted())
        services.OpenShop("CoinsButton", "HomeScreen");
}

void CoinView::Describe(Fields& fields) {
    CurrencyView::Describe(fields);
    fields.Operation("OnPlusPressed", &CoinView::OnPlusPressed);
}
