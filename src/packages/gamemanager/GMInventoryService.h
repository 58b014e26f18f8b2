#pragma once
#include "GMInventoryProvider.h"
#include "IPlayerClient.h"

// The inventory's client of the game server.  It builds the item manager, and moves it from one player's files to
// another's at the very moment that the account changes.
class GMInventoryService : public IPlayerClient, public IUserIdEventConsumer {
public:
    struct Surroundings {
        Ref<ServiceBase> serviceBase;
        Ref<IOnlineAuthenticator> onlineAuthenticator;
        Ref<Routes> routeList;
        Ref<DataStore> dataStore;
        DataStoreManager& persistentDataStore;
        UnencryptedFileSystem fileSystem;
    };
    explicit GMInventoryService(Surroundings surroundings);

    InventoryContent content;  // set before the first BuildInventory

    // The item manager is ready as soon as this is called, from the files.  The task ends when the server, if it can
    // be reached, has been asked too.
    Task<Ref<ItemManager>> BuildInventory();
    GMInventoryProvider& Provider();
    InventoryRoutes Server;

    // After a relink, as whom the game is connected already: the other account's items, or this device's, are kept.
    void SwitchPlayerWithRemoteState(const std::string& formerPlayerId, const InventoryModel& remoteInventory);
    Task<> UseLocalStateWithRemotePlayer(InventoryState localInventoryState);

    void OnUserIdChanged(const std::string& playerId, UserIdEventType eventType) override;
    Task<> Refresh() override;
    Task<> SwitchPlayer(std::string playerId) override;
    void Reset(const std::string& playerId) override;

private:
    void MoveTo(const std::string& playerId);
    void Replace(InventoryState state);

    Ref<IOnlineAuthenticator> onlineAuthenticator;
    DataStoreManager& stores;
    UnencryptedFileSystem fileSystem;
    std::optional<GMInventoryProvider> provider;
};

// How the start-up obtains the item manager.
class GMItemManagerRetriever : public IItemManagerRetriever {
public:
    explicit GMItemManagerRetriever(GMInventoryService& inventoryService) : inventoryService(inventoryService) {}
    Task<Ref<ItemManager>> GetItemManager() override { return inventoryService.BuildInventory(); }

private:
    GMInventoryService& inventoryService;
};
