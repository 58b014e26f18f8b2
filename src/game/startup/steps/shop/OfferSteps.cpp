// What is sold outside the shop, and the bonus for the first purchase.
#include "game/events/sidemap/SideMapEventController.h"
#include "game/hub/MetaGameHandler.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/tasks/KitchenEntryPoints.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/settings/targeting/IPlayerFacts.h"
#include "game/shop/catalogue/Shop.h"
#include "game/shop/firstpurchase/FirstPurchaseBonusIntroFlow.h"
#include "game/shop/offers/MatchGameOfferPanelPresenter.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/shop/sales/SalesController.h"
#include "game/startup/routine/Startup.h"

// Sets up the offers outside the shop, the panels that show them, and the bonus for a first
// purchase. The offers and the bonus both join the MetaGameHandler, and CreateOffersProvider
// builds its panels on the controller from AddOffersController. The bonus follows a purchase
// through the events of IAPManager and has its introduction played as a step of the home screen.
// The shop, the sales and the kitchen controller have to exist before these steps.
STARTUP_STEP(AddOffersController) {
    auto& offers = startup.Make<OffersController>(
        OffersController::Surroundings{.settings = *Project().GlobalRemoteSettingsProvider,
                                       .criteria = ValidationCriteriaFactory(startup.Get<IPlayerFacts>()),
                                       .packs = *Project().AssetManager,
                                       .downloads = startup.Get<OTAContentManager>(),
                                       .store = startup.Get<GameIapService>(),
                                       .featureFlags = Project().FeatureFlags});
    // The offers get their models from two places, the shop first and the sales second. Each
    // function holds the address of its owner, which has to outlive the offers.
    offers.offerModelSources = {std::bind_front(&Shop::TryGetOfferModel, &startup.Get<Shop>()),
                                std::bind_front(&SalesController::TryGetOfferModel, &startup.Get<SalesController>())};
    startup.Get<MetaGameHandler>().Add(offers);
}

STARTUP_STEP(CreateOffersProvider) {
    LevelServices::Current().offerPanels =
        &startup.Make<OfferPanels>(startup.Get<OffersController>(), *Project().IAPManager, *Project().AssetManager);
}

STARTUP_STEP(AddFirstTimePurchaseController) {
    auto& bonus = startup.Make<FirstTimePurchaseController>(*Project().Player, *Project().GlobalRemoteSettingsProvider);
    startup.Get<MetaGameHandler>().Add(bonus);
    startup.Get<Shop>().firstPurchaseBonus = &bonus;
    // The bonus gets this wrapper around the kitchen controller and not the controller itself.
    bonus.kitchen = &startup.Make<BonusKitchen>(startup.Get<KitchenCustomizationController>());
    // Tells whether the player is home, after trying to bring them there. Without a side map
    // feature the answer is true at once. With one, side map mode is left first, and the answer is
    // false as long as the map is in transition.
    bonus.tryReturnHome = [] {
        // Looked up at each call, because the feature may be absent, in which case the pointer is
        // null.
        auto map = LevelServices::Current().metaGame->TryGetFeature<SideMapEventController>();
        if (map) map->ExitSideMapMode();
        return !map || !map->IsTransitioning();
    };
    // The bonus listens to three moments of a purchase: the attempt, the redeeming of an item, and
    // the end of its presentation.
    Project().IAPManager->OnTryingPurchaseCallback.Add(&bonus, &FirstTimePurchaseController::OnTryingPurchase);
    Project().IAPManager->OnItemRedeemed.Add(&bonus, &FirstTimePurchaseController::OnItemRedeemed);
    Project().IAPManager->PurchasePresentationComplete().Add(&bonus, &FirstTimePurchaseController::OnPurchaseShown);

    HomeServices& home = HomeServices::Current();
    home.listeners.push_back(&bonus);
    // The flow is made anew for each request, but all of them work on the same bonus.
    home.steps.Add(HomeFlowTypes::eFirstPurchaseBonus,
                   [&bonus](IHomeScreenContext&) { return std::make_shared<FirstPurchaseBonusIntroFlow>(bonus); });
}
