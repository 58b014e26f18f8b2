/*
 * Asks the store for the products that settings models and single callers name and that have no
 * price yet. The store's initialization, a settings update and a newly named id all run the same
 * pass, which builds the full set afresh, so nothing has to remember what is still open.
 */
#include "GameIapService.h"

#include "ISellsProducts.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

static std::set<std::string> PurchaseIdsInSettings(GlobalRemoteSettingsProvider& settings) {
    std::set<std::string> ids;
    const RemoteSettingsService::Store models = settings.Snapshot();
    for (const SettingsBlock& block : models.DataModels())
        if (auto* seller = dynamic_cast<const ISellsProducts*>(block.model.get()))
            for (const std::string& id : seller->PurchaseIds()) ids.insert(id);
    ids.erase("");
    return ids;
}

void GameIapService::FetchProductsOf(GlobalRemoteSettingsProvider& provider) {
    // Set before anything can start a pass, because the pass dereferences it.
    settings = &provider;
    onInitialized.Add(this, &GameIapService::FetchUnfetchedProducts);
    provider.OnRemoteSettingsUpdated.Add(this, &GameIapService::FetchUnfetchedProducts);
    // For a store that is initialized already; otherwise this returns at once and onInitialized
    // runs the pass.
    FetchUnfetchedProducts();
}

void GameIapService::FetchProduct(const std::string& purchaseId) {
    if (otherProducts.insert(purchaseId).second) FetchUnfetchedProducts();
}

void GameIapService::FetchUnfetchedProducts() {
    if (!IsInitialized()) return;
    std::set<std::string> missing = PurchaseIdsInSettings(*settings);
    missing.insert(otherProducts.begin(), otherProducts.end());
    std::erase_if(missing, [&](const std::string& id) { return HasProductPrice(id); });
    if (missing.empty()) return;
    // A count, not a flag: an update during a fetch can start another one.
    ++fetches;
    Store().FetchAdditionalProducts(missing, [self = Ref(this)](std::optional<InitializationFailureReason> failure) {
        if (!self) return;
        --self->fetches;
        if (failure)
            Log(LogLevel::Error, fmt::format("[GameIapService] FetchAdditional products failed because: {}",
                                             PrintJson(ToJson(*failure))));
    });
}
