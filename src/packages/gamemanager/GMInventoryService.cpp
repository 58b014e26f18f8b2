/*
 * Owns the single inventory provider and points it at the files of whichever player is current.
 * The provider is built on first need, and account events that come earlier leave it unbuilt. A
 * change of player forgets the links and the agreed version before the files are switched, so that
 * nothing learned about one account is applied to another. After a relink, Replace writes a chosen
 * state as the current player's own.
 */
#include "GMInventoryService.h"

GMInventoryService::GMInventoryService(Surroundings s)
    : Server(s.serviceBase, s.onlineAuthenticator, s.routeList, s.dataStore),
      onlineAuthenticator(s.onlineAuthenticator),
      stores(s.persistentDataStore),
      fileSystem(std::move(s.fileSystem)) {
    // Must precede the provider, which reads its agreed version from this record.
    stores.RegisterDeviceStorage<InventoryData>();
}

GMInventoryProvider& GMInventoryService::Provider() {
    // The content is copied here, so later changes to it do not reach the provider.
    if (!provider) provider.emplace(onlineAuthenticator->Id(), fileSystem, content, Server, stores);
    return *provider;
}

Task<Ref<ItemManager>> GMInventoryService::BuildInventory() {
    ItemManager& items = Provider().Items;
    if (!items.IsReady()) items.LoadStoredData();
    if (onlineAuthenticator->AuthenticatedAndOnline()) co_await items.ReloadData();
    co_return &items;
}

Task<> GMInventoryService::Refresh() {
    if (provider && Server.CanCall()) (void)provider->ConfirmUnansweredPatch();  // a login does not wait for it
    co_return;
}

// ---- Changes of the player ----

// The first login adopts what was collected before it; another account does not.
void GMInventoryService::OnUserIdChanged(const std::string& playerId, UserIdEventType eventType) {
    if (!provider) return;
    // Comes before MoveTo, which may load the new account's files at once.
    if (eventType == UserIdEventType::UserIdSwitched) provider->SetUnownedInventoryAside();
    if (playerId != provider->PlayerId()) MoveTo(playerId);
}

void GMInventoryService::MoveTo(const std::string& playerId) {
    Server.ForgetLinks();
    // Done while the provider still has the former id; UpdatePlayerId then makes it drop answers
    // to calls made for that player.
    provider->ForgetAgreedVersion();
    provider->UpdatePlayerId(playerId);
    if (provider->Items.IsReady()) provider->Items.LoadStoredData();
}

Task<> GMInventoryService::SwitchPlayer(std::string) {
    Server.ForgetLinks();
    if (provider) (void)co_await BuildInventory();
}

void GMInventoryService::Reset(const std::string& playerId) {
    Provider().DeleteFilesOf(playerId);
    stores.Delete<InventoryData>();
    // Registered again at once, because MoveTo reads the record through ForgetAgreedVersion.
    stores.RegisterDeviceStorage<InventoryData>();
    MoveTo("");
}

void GMInventoryService::Replace(InventoryState state) {
    // A kept patch would count as unanswered once the agreed version is forgotten.
    state.LastPatch.reset();
    Provider().ForgetAgreedVersion();
    provider->UpdatePlayerId(onlineAuthenticator->Id());  // also drops the answers that are under way
    provider->SaveLocalInventory(state);
    provider->Items.LoadStoredData();
}

void GMInventoryService::SwitchPlayerWithRemoteState(const std::string& formerPlayerId,
                                                     const InventoryModel& remoteInventory) {
    Replace({.ItemList = remoteInventory.ToInstances()});
    // With an unchanged id, this would delete the files that Replace has just written.
    if (formerPlayerId != provider->PlayerId()) provider->DeleteFilesOf(formerPlayerId);
}

Task<> GMInventoryService::UseLocalStateWithRemotePlayer(InventoryState localInventoryState) {
    Replace(std::move(localInventoryState));
    co_await provider->RefreshCatalog();
    // Adopts the server's version without its amounts: if that is 7, the local amounts go out as
    // version 8.
    co_await provider->OverwriteServerCopy();
}
