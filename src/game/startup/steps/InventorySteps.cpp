// The player's items.
#include "game/save/PlayerInventory.h"
#include "game/startup/routine/Startup.h"
#include "packages/InventoryRuntime/ItemManager.h"
#include "packages/InventoryRuntime/OfflineInventoryProvider.h"
#include "packages/gamemanager/GameManagerService.h"

STARTUP_TASK(InitInventory) {
    // The default catalogue is passed as a function, so its text is read only when the provider
    // calls for it.
    auto& provider = startup.Make<OfflineInventoryProvider>(
        startup.Get<GameManagerService>().Id(), startup.Get<UnencryptedFileSystem>(),
        [] { return Engine::Current().resources.ReadText(OfflineInventoryProvider::defaultCatalogResource, ".json"); });
    auto& items = startup.MakeService<ItemManager>(provider);
    co_await items.ReloadData();
    // Set after the reload, so the player's inventory gets a manager with loaded data. If the
    // reload throws, this line is not reached.
    startup.Get<PlayerInventory>().SetItemManager(&items);
}
