// The player's items: from the device at the start-up, and from the server after the login.
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/application/AppLifecycle.h"
#include "game/save/ItemManagerProvider.h"
#include "game/save/PaymentLedger.h"
#include "game/save/PlayerInventory.h"
#include "game/startup/routine/Startup.h"
#include "packages/ConnectivityService/Retry.h"
#include "packages/TimeService/TimeService.h"
#include "packages/gamemanager/GameManagerService.h"

STARTUP_STEP(CreateGmItemManagerRetriever) {
    GMInventoryService& service = startup.Get<GameManagerService>().InventoryService;
    service.content.defaultCatalog = [] {
        return Engine::Current().resources.ReadText(OfflineInventoryProvider::defaultCatalogResource, ".json");
    };
    for (const char* item : ItemCurrencyId::AllTimeLimitedItems) service.content.timeLimitedItems.insert(item);
    startup.Make<GMItemManagerRetriever>(service);
}

STARTUP_STEP(CreateItemManagerProvider) {
    Project().ItemManagerProvider = &startup.Make<ItemManagerProvider>(startup.Get<GMItemManagerRetriever>());
}

// A game whose login is gone, but not its save, goes on from there as a new player.
static void KeepItemsOfLostLogin(GameManagerService& game) {
    if (!game.Id().empty() || game.persistentDataStore.IsUnavailable<AuthData>()) return;
    std::string formerId = LocalSaveData::CachedGmId.Get();
    if (formerId.empty()) formerId = game.persistentDataStore.Get<InventoryData>()->PlayerID;  // known somewhat earlier
    if (formerId.empty() || game.PlayerStateService.GetLocalData().is_null()) return;
    game.InventoryService.Provider().DisownInventoryOf(formerId);
}

static void MoveEndsWithClock(TimeService& clock, GMInventoryProvider& inventory) {
    auto move = [&clock, &inventory] {
        if (const std::int64_t seconds = clock.TakeCorrection())
            inventory.MoveEnds(seconds, clock.UtcNow().ToEpochSeconds());
    };
    clock.OnCorrected.Add(&inventory, move);
    move();  // if the clock was moved before the items were there
}

// The catalogue says where to send what changes, and the login asks for it only once.
static void RepeatFailedCatalog(GMInventoryService& inventory, Retry& send) {
    inventory.Server.OnCatalogAnswered.Add(&send, [&send](bool wasError) { send.EndedWith(!wasError); });
}

STARTUP_TASK(InitInventory) {
    GMInventoryService& service = startup.Get<GameManagerService>().InventoryService;
    RepeatFailedCatalog(service,
                        startup.Make<Retry>(
                            &startup.Get<ConnectivityService>(), [&service] { service.Provider().SendChanges(); },
                            Retry::Pause{.firstSeconds = 30, .longestSeconds = 900}));
    KeepItemsOfLostLogin(startup.Get<GameManagerService>());
    Ref<ItemManager> items = co_await startup.Get<ItemManagerProvider>().Initialise();
    GMInventoryProvider& inventory = service.Provider();
    inventory.gameTime = [&clock = startup.Get<TimeService>()] { return clock.UtcNow(); };
    MoveEndsWithClock(startup.Get<TimeService>(), inventory);
    AppLifecycle::GetInstance().OnPlayerReturned.Add(&inventory, [&inventory] { (void)inventory.RefreshInventory(); });
    // The network often comes back some seconds after the player, and what he has won meanwhile was not sent.
    startup.Get<ConnectivityService>().OnConnectionStatusChanged.Add(&inventory, [&inventory](bool isConnected) {
        if (isConnected) inventory.SendChanges();
    });
    ServiceManager::Add(*items);
    startup.Get<PlayerInventory>().SetItemManager(items);
}

STARTUP_STEP(CreatePaymentLedger) {
    startup.Make<PaymentLedger>(startup.Get<GameDataModelProvider>(), startup.Get<PlayerStateController>(),
                                startup.Get<PlayerInventory>(),
                                startup.Get<GameManagerService>().InventoryService.Provider());
}

STARTUP_TASK(InventoryInitialiser) { return startup.Get<ItemManagerProvider>().GetItemManager()->ReloadData(); }
