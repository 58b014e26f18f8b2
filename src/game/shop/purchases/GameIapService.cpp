#include "GameIapService.h"

#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/models/progression/PiggyBankSettingsModel.h"
#include "game/settings/models/shop/SalesSettingsModel.h"
#include "game/settings/models/shop/ShopSettingsModel.h"
#include "game/settings/models/shop/StarterBundleSettingsModel.h"

std::set<std::string> PurchaseIdsInSettings(GlobalRemoteSettingsProvider& settings) {
    std::set<std::string> ids;
    auto addSales = [&](const std::vector<SaleItem>& sales) {
        for (const SaleItem& sale : sales) {
            ids.insert(sale.shopItem.GetPlatformPurchaseID());
            ids.insert(sale.OriginalPricePurchaseID());
        }
    };
    const auto shop = settings.GetDataModelCopy<ShopSettingsModel>();
    for (const auto* items : {&shop.bundles, &shop.packs})
        for (const ShopItem& item : *items) ids.insert(item.GetPlatformPurchaseID());
    addSales(settings.GetDataModelCopy<SalesSettingsModel>().sales);
    addSales(settings.GetDataModelCopy<StarterBundleSettingsModel>().starterBundles);
    for (const PiggyBankData& bank : settings.GetDataModelCopy<PiggyBankSettingsModel>().PiggyBanks)
        for (const PiggyBankTierData& tier : bank.PiggyBankTiers) ids.insert(tier.PlatformPurchaseID());
    ids.erase("");
    return ids;
}

void GameIapService::FetchProductsOf(GlobalRemoteSettingsProvider& provider) {
    settings = &provider;
    onInitialized.Add(this, &GameIapService::FetchUnfetchedProducts);
    provider.OnRemoteSettingsUpdated.Add(this, &GameIapService::FetchUnfetchedProducts);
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
    ++fetches;
    Store().FetchAdditionalProducts(missing, [self = Ref(this)](std::optional<InitializationFailureReason> failure) {
        if (!self) return;
        --self->fetches;
        if (failure)
            Log(LogLevel::Error, fmt::format("[GameIapService] FetchAdditional products failed because: {}",
                                             PrintJson(ToJson(*failure))));
    });
}
