// The piggy bank: in the shop, on the home page and for analytics.
#include "EventControllerSteps.h"
#include "game/analytics/AnalyticsService.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/progression/piggybank/PiggyBankUserProperties.h"
#include "game/progression/piggybank/ProcessPiggyBankCollectionFlow.h"
#include "game/shop/catalogue/Shop.h"
#include "game/shop/purchases/IAPManager.h"
#include "packages/ConnectivityService/ConnectivityService.h"

STARTUP_STEP(AddPiggyBankEventController) {
    auto& connectivity = startup.Get<ConnectivityService>();
    // Comes back already added to the hub and registered for OnFrame; the rest of the step only
    // connects it to the shop, analytics and the home page.
    auto& bank = AddEventController<PiggyBankEventController>(
        startup,
        PiggyBankEventController::Neighbours{.purchases = *Project().IAPManager,
                                             .hasNetwork = [&connectivity] { return connectivity.HasNetwork(); },
                                             .downloads = startup.Get<OTAContentManager>()});
    startup.Get<Shop>().piggyBank = &bank;
    // The bank has the IAPManager as a neighbour as well, but this event is what calls it when an
    // item is redeemed.
    Project().IAPManager->OnItemRedeemed.Add(&bank, &PiggyBankEventController::OnItemRedeemed);
    startup.Get<AnalyticsService>().AddUserPropertyProvider(startup.Make<PiggyBankUserProperties>(bank));

    HomeServices& home = HomeServices::Current();
    home.listeners.push_back(&bank);
    home.medallions.push_back({"Prefabs/UI/MainMenuSceneButtons/PiggyBankHUD", HudColumnPosition::Right, 15});
    // The HUD is looked up on the page that is passed in, so each flow gets the one of its own
    // page, while the bank stays the same object throughout.
    home.steps.Add(HomeFlowTypes::eProcessPiggyBankCollection, [&bank](IHomeScreenContext& page) {
        return std::make_shared<ProcessPiggyBankCollectionFlow>(bank, page.Find<PiggyBankHUD>(),
                                                                &page.PlayButtonObject());
    });
}
