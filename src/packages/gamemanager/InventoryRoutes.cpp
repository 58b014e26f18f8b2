/*
 * Fetches the inventory's catalogue and, by the links found in it, the inventory's version and
 * items, and sends patches of the items. RefreshCatalog comes first: it hands the catalogue's
 * links to TakeUpLink, which registers routes and keeps the patch address, and CanCall holds back
 * the other calls until those links are there. Fetched documents arrive by way of the shared data
 * store, from which TakeDocument moves them out, while a patch's answer carries its own. After
 * ForgetLinks a new refresh has to succeed before items can be called for again.
 */
#include "InventoryRoutes.h"

#include "packages/CommunicationServices/Http/Url.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/serialisation/Serialisation.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.GameManager.GMInventoryService");

namespace {
struct PatchAnswer : BaseResponse {
    InventoryModel inventory{.version = -1};  // stays so for an answer without a body
    // The body is the inventory itself, so its members are read from the top level, with no
    // wrapper around them.
    void Describe(Fields& fields) { inventory.Describe(fields); }
};

// Takes a call's document out of the response store.  One that can't be read makes the answer an error.
template<class Model> std::optional<Model> TakeDocument(Json& kept, BaseResponse& answer) {
    // Emptied before the error is looked at, so that a document left by one call can't be taken
    // for the answer to a later one.
    const Json document = std::exchange(kept, nullptr);
    if (answer.WasError) return std::nullopt;
    try {
        if (document.is_null()) throw DataError("the answer has no document");
        return Deserialize<Model>(document);
    } catch (const DataError& error) { answer = BuildErrorResponse<SimpleResponse>(0, error.what()); }
    return std::nullopt;
}
}

InventoryRoutes::InventoryRoutes(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator,
                                 Ref<Routes> routeList, Ref<DataStore> dataStore)
    : serviceBase(serviceBase),
      onlineAuthenticator(onlineAuthenticator),
      routeList(routeList),
      dataStore(dataStore) {}

// ---- The catalogue and its links ----

bool InventoryRoutes::ShouldRefreshCatalog() const {
    // The age counts in seconds and has to exceed three hours: at 10800 the catalogue is still
    // fresh, at 10801 a refresh is due.
    return !lastCatalogRefresh
           || std::chrono::duration<double>(MainLoop::Current().realTime - *lastCatalogRefresh) > CATALOG_TIMEOUT;
}

Task<std::optional<CatalogState>> InventoryRoutes::RefreshCatalog() {
    if (!ShouldRefreshCatalog() || !onlineAuthenticator->AuthenticatedAndOnline()) co_return std::nullopt;
    const RouteDefinition* route = routeList->Get(RouteKeys::GetInventoryDefinitions);
    if (!route || !IsOnGameServer(route->Url)) co_return std::nullopt;

    ResponseLinks answer = co_await serviceBase->PerformManagedRoute(RouteKeys::GetInventoryDefinitions);
    auto model = TakeDocument<InventoryDefinitionModel>(dataStore->InventoryDefinition, answer);
    // Raised after the document was read, so an unreadable one is reported as an error too. When
    // no call was made, nothing is raised.
    OnCatalogAnswered.RaiseGuarded("the inventory's catalogue", answer.WasError);
    if (!model) {
        debug.Warn("Could not load backend catalog: {} {}", answer.StatusCode, MaskSecrets(answer.ErrorMessage));
        co_return std::nullopt;
    }
    for (const GenericLink& link : answer.links) TakeUpLink(link);
    // Set on success alone, so after a failure the next call tries again instead of waiting three
    // hours.
    lastCatalogRefresh = MainLoop::Current().realTime;
    co_return model->ToCatalog();
}

void InventoryRoutes::TakeUpLink(const GenericLink& link) {
    auto add = [&](RouteKeys key, const char* type) {
        routeList->Add({.Key = key, .Url = link.href, .Auth = AuthType::SessionAuth, .AcceptHeader = {type}});
    };
    if (link.rel != "items" && link.rel != "version") return debug.Info("{}: {}", link.rel, link.href);
    if (!IsOnGameServer(link.href)) return;
    if (link.rel == "items") {
        add(RouteKeys::GetInventory, InventoryModel::ContentType);
        // Reading and patching share this address: GET finds it through the route list, while
        // PatchInventory passes it along itself.
        patchInventoryHref = link.href;
    } else {
        add(RouteKeys::GetInventoryVersion, InventoryVersionModel::ContentType);
        hasVersionRoute = true;
    }
}

// The calls carry the player's token.
bool InventoryRoutes::IsOnGameServer(const std::string& address) const {
    // An address that can't be parsed throws, and ends in the same refusal as a foreign one. The
    // scheme has to match as well, or the token could go out over plain http.
    try {
        const Url link(address), own(routeList->HttpDomain());
        if (link.scheme == own.scheme && link.host == own.host && link.port == own.port) return true;
    } catch (const UrlError&) {}
    debug.Warn("A link of the inventory is ignored: it does not lead to the game server");
    return false;
}

// The routes stay in the route list; it is the cleared members that make CanCall refuse.
void InventoryRoutes::ForgetLinks() {
    lastCatalogRefresh.reset();
    patchInventoryHref.clear();
    hasVersionRoute = false;
}

// ---- The items ----

Task<std::optional<int>> InventoryRoutes::GetRemoteInventoryVersion() {
    if (!CanCall()) co_return std::nullopt;
    ResponseLinks answer = co_await serviceBase->PerformManagedRoute(RouteKeys::GetInventoryVersion);
    auto model = TakeDocument<InventoryVersionModel>(dataStore->InventoryVersion, answer);
    co_return model ? std::optional(model->version) : std::nullopt;
}

Task<RemoteInventoryState> InventoryRoutes::GetRemoteInventory() {
    RemoteInventoryState remote;
    remote.Response = BuildDefaultOfflineResponse<int>();
    if (!CanCall()) co_return remote;
    remote.Response = co_await serviceBase->PerformManagedRoute(RouteKeys::GetInventory);
    remote.Inventory = TakeDocument<InventoryModel>(dataStore->Inventory, remote.Response);
    // The whole inventory is refused rather than one of the two entries chosen. Response and
    // Inventory change together, so a caller may test either.
    if (remote.Inventory && remote.Inventory->HasDuplicates()) {
        remote.Response = BuildErrorResponse<SimpleResponse>(0, "an item is listed twice");
        remote.Inventory.reset();
    }
    if (!remote.Inventory)
        debug.Warn("Could not load backend inventory: {} {}", remote.Response.StatusCode,
                   MaskSecrets(remote.Response.ErrorMessage));
    co_return remote;
}

Task<DataResponse<InventoryModel>> InventoryRoutes::PatchInventory(InventoryModel patch) {
    if (!CanCall()) co_return BuildDefaultOfflineResponse<InventoryModel>();
    PatchAnswer answer = co_await serviceBase->PerformManagedRoute<PatchAnswer>({.Key = RouteKeys::PatchInventory,
                                                                                 .Method = MethodType::PATCH,
                                                                                 .Url = patchInventoryHref,
                                                                                 .Auth = AuthType::SessionAuth,
                                                                                 .Body = Serialize(patch)});
    // A successful call that brought no inventory still has version -1 here and becomes a failure;
    // version 0 passes.
    answer.WasError |= answer.inventory.version < 0;
    co_return DataResponse(answer.inventory, answer);
}
