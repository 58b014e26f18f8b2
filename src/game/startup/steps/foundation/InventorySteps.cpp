// The player's items: from the device at the start-up, and from the server after the login.
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/save/ItemManagerProvider.h"
#include "game/save/PlayerInventory.h"
#include "game/startup/routine/Startup.h"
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

STARTUP_TASK(InitInventory) {
    Ref<ItemManager> items = co_await startup.Get<ItemManagerProvider>().Initialise();
    ServiceManager::Add(*items);
    startup.Get<PlayerInventory>().SetItemManager(items);
}

STARTUP_TASK(InventoryInitialiser) { return startup.Get<ItemManagerProvider>().GetItemManager()->ReloadData(); }
