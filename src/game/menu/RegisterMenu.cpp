#include "RegisterMenu.h"

#include "game/menu/seasons/SeasonObject.h"
#include "game/menu/topmenu/CoinView.h"
#include "game/menu/topmenu/CurrencyView.h"
#include "game/menu/topmenu/KitchenCashView.h"
#include "game/menu/topmenu/LivesView.h"
#include "game/menu/topmenu/SideMapTicketsView.h"
#include "game/menu/topmenu/TopMenuView.h"

void RegisterMenu(Types& types) {
    types.Add<CoinView>("Vantrel.Menu.CoinView");
    types.Add<CurrencyView>("Vantrel.Menu.CurrencyView");
    types.Add<KitchenCashView>("Vantrel.Menu.KitchenCashView");
    types.Add<LivesView>("Vantrel.Menu.LivesView");
    types.Add<SeasonObject>("Vantrel.Menu.SeasonObject");
    types.Add<SideMapTicketsView>("Vantrel.Menu.SideMapTicketsView");
    types.Add<TopMenuView>("Vantrel.Menu.TopMenuView");
}
