// The timed sales, with their popups and medallions.
#include "game/framework/application/UpdateController.h"
#include "game/hub/MetaGameHandler.h"
#include "game/menu/HomeServices.h"
#include "game/settings/targeting/IPlayerFacts.h"
#include "game/shop/catalogue/Shop.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/shop/sales/SalesController.h"
#include "game/startup/routine/Startup.h"
#include "packages/ConnectivityService/ConnectivityService.h"

// Builds the sales controller from the player, the remote settings, the store and the services it
// depends on, then ties it to the rest of the game. After this step, control reaches it through
// callbacks: the update loop drives it, and the purchase manager tells it of redeemed items. The
// shop, the home screen and the player facts keep pointers or references to this same object, so
// it must outlive them. The step has to run after those that make the store, the Shop and the
// IAPManager.
STARTUP_STEP(AddSalesController) {
    auto& sales =
        startup.Make<SalesController>(SalesController::Surroundings{.player = *Project().Player,
                                                                    .settings = *Project().GlobalRemoteSettingsProvider,
                                                                    .store = startup.Get<GameIapService>(),
                                                                    .connectivity = startup.Get<ConnectivityService>(),
                                                                    .downloads = startup.Get<OTAContentManager>(),
                                                                    .featureFlags = Project().FeatureFlags});
    startup.Get<MetaGameHandler>().Add(sales);
    Project().UpdateController->RegisterCallback(&sales, &SalesController::UpdateSalesController);
    Project().IAPManager->OnItemRedeemed.Add(&sales, &SalesController::OnItemRedeemed);
    startup.Get<Shop>().sales = &sales;

    auto& facts = startup.Get<IPlayerFacts>();
    // Both lambdas refer to the controller itself, not to the local name, so they still work once
    // the step has returned.
    facts.hasActiveSale = [&sales] { return sales.HasActiveSale(); };
    facts.hasRejectedOffer = [&sales](const std::string& saleId) { return sales.HasRejectedOffer(saleId); };

    HomeServices& home = HomeServices::Current();
    home.sales = &sales;
    // The three medallions share the right column and differ in their last number, 20 to 22.
    home.medallions.push_back({"Prefabs/UI/MainMenuSceneButtons/StarterBundleButton", HudColumnPosition::Right, 20});
    home.medallions.push_back({"Prefabs/UI/MainMenuSceneButtons/TargetedSalesButton", HudColumnPosition::Right, 21});
    home.medallions.push_back({"Prefabs/UI/MainMenuSceneButtons/SalesButton", HudColumnPosition::Right, 22});
}
