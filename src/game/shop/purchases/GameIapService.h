#pragma once
#include "packages/iap/IapService.h"

class GlobalRemoteSettingsProvider;

// The store, with the products that the settings and the events name.
class GameIapService : public IapService {
public:
    using IapService::IapService;
    void FetchProductsOf(GlobalRemoteSettingsProvider& settings);  // once the store is ready, and after each update

    void FetchProduct(const std::string& purchaseId);  // one that no settings name

    bool AreAnyAdditionalProductsBeingFetched() const { return fetches > 0; }
    bool HasProductPrice(const std::string& purchaseId) const { return GetProduct(purchaseId) != nullptr; }

private:
    void FetchUnfetchedProducts();
    Ref<GlobalRemoteSettingsProvider> settings;
    std::set<std::string> otherProducts;
    int fetches = 0;
};
