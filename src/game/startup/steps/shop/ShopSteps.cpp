// The store, the shop, and what is bought there.
#include "game/economy/rewards/RewardServices.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/progression/piggybank/PiggyBankBreakPopup.h"
#include "game/progression/piggybank/PiggyBankEventController.h"
#include "game/shop/catalogue/Shop.h"
#include "game/shop/payouts/InAppPurchasePopup.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/shop/purchases/PurchaseHistoryTracker.h"
#include "game/shop/purchases/RatesOfStore.h"
#include "game/shop/purchases/TestStoreSheet.h"
#include "game/shop/screen/ShopPopup.h"
#include "game/startup/routine/Startup.h"
#include "packages/BuildManager/Settings.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/Localisation/LocalisationManager.h"
#include "packages/gamemanager/GmBaseUrl.h"

// Brings up the store, the shop and the purchase manager, in that order, since the later ones are
// built from the earlier. The store runs on a test store that reads its catalogue from settings
// and asks the player through a sheet. Products and exchange rates are fetched separately, and a
// task waits for the products alone. Once the purchase manager exists, it gets CreatePayoutPopup
// to present what was bought, and the last step switches on the regular flow through the global
// pointer.
STARTUP_STEP(CreateGameIAPService) {
    auto& files = startup.Get<UnencryptedFileSystem>();
    auto& testStore = startup.Make<TestStore>(startup.LoadSettings<TestStoreCatalogue>("TestStore"), files);
    auto& connectivity = startup.Get<ConnectivityService>();
    testStore.askPlayer = TestStoreSheet::Ask;
    // Asked anew at each call, so the test store follows the network as it comes and goes.
    testStore.isReachable = [&connectivity] { return connectivity.HasNetwork(); };
    // Read once, when this step runs, from the language current at that moment.
    testStore.decimal = ServiceManager::Get<LocalisationManager>()->CurrentLanguage().numbers.decimal;
    auto& store = startup.Make<GameIapService>(
        IapService::Surroundings{.store = testStore,
                                 .requestProvider = startup.Get<KavonHttpRequestProvider>(),
                                 .connectivityService = connectivity,
                                 .timeService = *Project().GameTime.provider,
                                 .fileSystem = files,
                                 .encryptedFileSystem = startup.Get<EncryptedFileSystem>(),
                                 .baseDomain = GmBaseUrl::Domain()});
    // The hold comes before Initialize, so that it is already in place when initialisation begins.
    store.HoldPurchases();  // there is nobody yet to grant them
    store.Initialize();
}

// Chooses the popup by the item's special type: a piggy bank gets its breaking popup, anything
// else the general one. Both are told what was held back. The popup is returned set up but not
// opened, which is left to the caller.
static Ref<AbstractPopupController> CreatePayoutPopup(const GrantedPurchase& purchase) {
    if (purchase.item.specialType == SpecialShopItemType::ePiggy) {
        auto popup = LoadScreen<PiggyBankBreakPopup>(PiggyBankBreakPopup::PopupPath);
        auto bank = LevelServices::Current().metaGame->TryGetFeature<PiggyBankEventController>();
        // Without a piggy bank feature the second argument is false, so the popup can be shown
        // even when the bank cannot be found.
        popup->Setup(purchase.heldBack, bank && bank->WasSoldFull());
        return popup;
    }
    auto popup = LoadScreen<InAppPurchasePopup>(InAppPurchasePopup::PopupPath);
    popup->Setup(purchase.item, purchase.heldBack);
    return popup;
}

STARTUP_STEP(AddShop) {
    auto& shop = startup.Make<Shop>(startup.Get<GameIapService>(), startup.Get<PurchaseHistoryTracker>(),
                                    *Project().GlobalRemoteSettingsProvider, Project().FeatureFlags);
    startup.Get<MetaGameHandler>().Add(shop);
    HomeServices::Current().pages.Set(TabIconType::Store, {.screen = "Prefabs/UI/Pages/ShopPage"});
}

// For crash reports.
static void LeaveBreadcrumbs(IAPManager& purchases) {
    // The manager serves as both the source of the event and the owner of the handler. The
    // handlers capture nothing, so they depend on no other object.
    purchases.OnTryingPurchaseCallback.Add(&purchases, [](const std::string& product, const std::string& context) {
        DebugManager::BreadcrumbLeft(fmt::format("Try purchase {} with context \"{}\"", product, context));
    });
    purchases.OnPurchaseCompleteCallback.Add(&purchases, [](const std::string& product) {
        DebugManager::BreadcrumbLeft(fmt::format("Purchase {} success", product));
    });
    purchases.OnPurchaseFailureCallback.Add(&purchases, [](const std::string& product, PurchaseFailureReason reason) {
        DebugManager::BreadcrumbLeft(fmt::format("Purchase {} failed with reason \"{}\"", product, reason));
    });
}

STARTUP_STEP(QueuedAttemptToFetchAdditionalProducts) {
    // Starts the fetch and returns. WaitForProductsOfStore then looks once a frame until nothing
    // is being fetched, and ends at once if nothing was.
    startup.Get<GameIapService>().FetchProductsOf(*Project().GlobalRemoteSettingsProvider);
}

STARTUP_TASK(WaitForProductsOfStore) {
    while (startup.Get<GameIapService>().AreAnyAdditionalProductsBeingFetched()) co_await NextFrame();
}

STARTUP_STEP(CreateIAPManager) {
    auto& store = startup.Get<GameIapService>();
    auto& history = startup.Get<PurchaseHistoryTracker>();
    // The history gets its rates through this adapter over the store. It is set before the history
    // is handed to the purchase manager below.
    history.ExchangeRates = &startup.Make<RatesOfStore>(store);
    // The player and the payouts are dereferenced here, so both must be set before this step runs,
    // and the Shop must have been made by AddShop.
    auto& purchases = startup.Make<IAPManager>(store, startup.Get<Shop>(), *Project().Player, history,
                                               *RewardServices::Current().payouts);
    // Set before the manager is published through Project(), so whoever finds it there also finds
    // its payout popup.
    purchases.Presentations().createPayoutPopup = CreatePayoutPopup;
    LeaveBreadcrumbs(purchases);
    Project().IAPManager = &purchases;
    MenuServices::Current().shop = &startup.Make<ShopOpener>();
}

// The login does not wait for them.
STARTUP_STEP(FetchExchangeRates) { (void)startup.Get<GameIapService>().GetExchangeRates(); }

// Needs CreateIAPManager to have run, as that step sets the pointer used here.
STARTUP_STEP(EnableRegularPurchasingFlow) { Project().IAPManager->EnableRegularPurchasingFlow(); }
