/*
 * Passes a press on the plus to the listeners of OnPressed, then may open the shop with the names
 * of the button and of the place it was pressed in.
 */
#include "CoinView.h"

#include "game/menu/IHomeScreenContext.h"
#include "game/menu/ISideMapTickets.h"
#include "game/menu/MenuServices.h"

void CoinView::OnPlusPressed() {
    // Listeners hear of the press even when no shop opens afterwards.
    InvokeOnPressed();
    const MenuServices& services = MenuServices::Current();
    Ref<IHomeScreenContext> home = services.HomeScreen();
    if (!home) return;
    Ref<ISideMapTickets> sideMap = services.sideMapTickets;
    if (sideMap && sideMap->IsActive() && sideMap->IsPlayingSideMap() && !sideMap->SideMapUiLock())
        services.OpenShop("SideMapCoinsButton", "SideMap");
    else if (home->TakesFreePresses())
        services.OpenShop("CoinsButton", "HomeScreen");
}

void CoinView::Describe(Fields& fields) {
    CurrencyView::Describe(fields);
    fields.Operation("OnPlusPressed", &CoinView::OnPlusPressed);
}
