#pragma once
#include "InventoryModels.h"
#include "ServiceBase.h"

// The inventory's four calls.  The player's record links to the catalogue, and the catalogue to the others, so nothing
// else can be called before RefreshCatalog has succeeded.  A link counts only if it leads to the game server.
class InventoryRoutes {
public:
    static constexpr auto CATALOG_TIMEOUT = 3h;

    InventoryRoutes(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator, Ref<Routes> routeList,
                    Ref<DataStore> dataStore);

    // Nothing when offline, when the last refresh is recent, or when the call fails.
    Task<std::optional<CatalogState>> RefreshCatalog();
    void ForgetLinks();  // they belong to a player; the next refresh is due at once
    bool HasLinks() const { return !patchInventoryHref.empty() && hasVersionRoute; }
    bool CanCall() { return HasLinks() && onlineAuthenticator->AuthenticatedAndOnline(); }
    Event<bool> OnCatalogAnswered;  // was it an error?

    Task<std::optional<int>> GetRemoteInventoryVersion();
    Task<RemoteInventoryState> GetRemoteInventory();
    Task<DataResponse<InventoryModel>> PatchInventory(InventoryModel patch);

private:
    bool ShouldRefreshCatalog() const;
    bool IsOnGameServer(const std::string& address) const;
    void TakeUpLink(const GenericLink& link);

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
    Ref<Routes> routeList;
    Ref<DataStore> dataStore;
    std::optional<double> lastCatalogRefresh;  // in the main loop's real time
    std::string patchInventoryHref;
    bool hasVersionRoute = false;
};
