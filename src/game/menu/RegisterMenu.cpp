/*
 * Registers the menu's components and its season settings under fixed names. The components go
 * into the table that the caller passes in, each name paired with one class. The names are plain
 * strings, so renaming a class leaves its registered name as it was.
 */
#include "RegisterMenu.h"

#include "game/menu/medallions/MedallionHUDPositioning.h"
#include "game/menu/pages/ScrollableTab.h"
#include "game/menu/pages/TabBarIconView.h"
#include "game/menu/seasons/SeasonObject.h"
#include "game/menu/seasons/SeasonSettingsModel.h"
#include "game/menu/topmenu/CoinView.h"
#include "game/menu/topmenu/CurrencyView.h"
#include "game/menu/topmenu/KitchenCashView.h"
#include "game/menu/topmenu/LivesView.h"
#include "game/menu/topmenu/SideMapTicketsView.h"
#include "game/menu/topmenu/TopMenuView.h"
#include "game/settings/SettingsModels.h"

void RegisterMenu(Types& types) {
    types.Add<CoinView>("Vantrel.Menu.CoinView");
    types.Add<CurrencyView>("Vantrel.Menu.CurrencyView");
    types.Add<KitchenCashView>("Vantrel.Menu.KitchenCashView");
    types.Add<LivesView>("Vantrel.Menu.LivesView");
    types.Add<SeasonObject>("Vantrel.Menu.SeasonObject");
    types.Add<MedallionHUDPositioning>("Vantrel.Menu.MedallionHUDPositioning");
    types.Add<ScrollableTab>("Vantrel.Menu.ScrollableTab");
    types.Add<SideMapTicketsView>("Vantrel.Menu.SideMapTicketsView");
    // The base class has an entry beside ScrollableTab because a locked page uses it as it is.
    types.Add<Tab>("Vantrel.Menu.Tab");
    types.Add<TabBarIconView>("Vantrel.Menu.TabBarIconView");
    types.Add<TopMenuView>("Vantrel.Menu.TopMenuView");

    // This takes no `types`: settings models are added by a call of their own.
    AddSettingsModel<SeasonSettingsModel>("Vantrel.SeasonSettingsModel");
}
