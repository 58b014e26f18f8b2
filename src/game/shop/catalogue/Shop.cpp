/*
 * Builds the shop's lists from a copy of the remote settings, the store's prices, the purchase
 * history and, where they are set, the running sales and the piggy bank. The full list is sorted
 * and filtered first, and then sales and piggy bank are put in. The curated list comes from a
 * matching configuration in the settings, or else is cut down from the full list. Init or
 * RefreshSettings has to run before the lists hold anything from the settings.
 */
#include "Shop.h"

#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/IFeatureFlags.h"
#include "game/shop/purchases/GameIapService.h"
#include "game/shop/sales/SalesSettingsModel.h"
#include "game/shop/sales/StarterBundleSettingsModel.h"

Shop::Shop(const GameIapService& store, const PurchaseHistoryTracker& history, GlobalRemoteSettingsProvider& settings,
           Ref<IFeatureFlags> featureFlags)
    : store(store),
      history(history),
      settings(settings),
      featureFlags(featureFlags) {}

Task<> Shop::Init() {
    RefreshSettings();
    co_return;
}

void Shop::RefreshSettings() {
    // The lists read this copy, so changed settings show up only after the next refresh.
    // Complaints are logged, but the settings are used all the same.
    shopConfig = settings.GetDataModelCopy<ShopSettingsModel>();
    for (const std::string& complaint : shopConfig.Check()) LogOnce(LogLevel::Error, complaint);
}

// ---- The whole list ----

Shop::Items Shop::AllItems() const {
    Items items = shopConfig.bundles;
    items.insert(items.end(), shopConfig.packs.begin(), shopConfig.packs.end());
    return items;
}

bool Shop::IsListed(const ShopItem& item, bool withoutPriceToo) const {
    // An item that the store has no price for is left out, unless the caller asks for such items
    // too.
    return withoutPriceToo || store.HasProductPrice(item.GetPlatformPurchaseID());
}

void Shop::Sort(Items& items) const {
    auto price = [&](const ShopItem& item) { return store.GetProductPrice(item.GetPlatformPurchaseID()); };
    const ShopSortingStrategy strategy =
        history.IsSpender() ? shopConfig.SortingStrategyForSpenders() : shopConfig.SortingStrategyForNonSpenders();
    // Stable, so items of equal price keep the order of the settings. Any other strategy leaves
    // the whole list in that order.
    if (strategy == ShopSortingStrategy::eByHighestPrice) std::ranges::stable_sort(items, std::greater(), price);
    if (strategy == ShopSortingStrategy::eByLowestPrice) std::ranges::stable_sort(items, std::less(), price);
}

std::vector<ShopItem> Shop::GetItems(bool withoutPriceToo) const {
    // Bundles and packs are sorted apart, so even the cheapest bundle stays ahead of the packs
    // when sorting by highest price.
    Items items = shopConfig.bundles, packs = shopConfig.packs;
    Sort(items);
    Sort(packs);
    items.insert(items.end(), packs.begin(), packs.end());
    std::erase_if(items, [&](const ShopItem& item) { return !IsListed(item, withoutPriceToo); });
    // Added after the filter, so sales and the piggy bank are listed even without a store price.
    // The piggy bank goes in last and so stands before the sales.
    AddSales(items, 0);
    AddPiggyBank(items);
    return items;
}

// Each sale goes to the same place, so the last one stands first.
void Shop::AddSales(Items& items, int position) const {
    // A negative position keeps sales out of the list, which a curated configuration can use.
    if (!sales || position < 0) return;
    for (const SaleItem& sale : sales->CurrentActiveSales()) {
        // The position is capped at the list's length: 5 in a list of 3 items appends the sale.
        items.insert(items.begin() + std::min<std::ptrdiff_t>(position, std::ssize(items)), sale.shopItem);
        auto isReplaced = [&](const ShopItem& item) {
            // Without the test for an empty id, a sale that replaces nothing would remove an item
            // that has no product id. The sale id keeps a sale from removing its own item when
            // both share the product id.
            return !item.productID.empty() && item.productID == sale.replacingOtherProductID
                   && item.saleId != sale.saleID;
        };
        if (auto other = std::ranges::find_if(items, isReplaced); other != items.end()) items.erase(other);
    }
}

void Shop::AddPiggyBank(Items& items) const {
    if (!piggyBank || !piggyBank->HasActivePiggyBankEvent()) return;
    if (auto item = piggyBank->GetPiggyBankAsShopItem()) items.insert(items.begin(), std::move(*item));
}

// ---- The curated list ----

Shop::Curated Shop::GetCuratedItems(bool withoutPriceToo) const {
    // Falls back to the items' own flags when no configuration applies, or when its list ends up
    // empty even with sales and piggy bank.
    if (auto curated = CuratedBySettings(withoutPriceToo); curated && !curated->items.empty()) return *curated;
    return CuratedByItems(withoutPriceToo);
}

std::optional<Shop::Curated> Shop::CuratedBySettings(bool withoutPriceToo) const {
    const auto& configurations = shopConfig.curatedShopConfigurations;
    auto config = std::ranges::find_if(
        configurations, [](const CuratedShopViewConfig& each) { return each.ValidationCriteria.IsValid(true); });
    // Only the first valid configuration counts; if it names no products, later ones are not
    // tried.
    if (config == configurations.end() || config->ProductIDs.empty()) return std::nullopt;

    Items pool = AllItems();
    std::erase_if(pool, [&](const ShopItem& item) { return !IsListed(item, withoutPriceToo); });
    Curated curated;
    // The ids set the order of the list. An id that is unknown or was filtered out is skipped.
    for (const std::string& id : config->ProductIDs)
        if (auto item = std::ranges::find(pool, id, &ShopItem::productID); item != pool.end())
            curated.items.push_back(*item);
    // Asked of the pool before sales are added, so neither they nor the items without a price
    // count as remaining.
    curated.areAnyUncuratedItemsRemaining = std::ranges::any_of(
        pool, [&](const ShopItem& item) { return std::ranges::count(config->ProductIDs, item.productID) == 0; });
    AddSales(curated.items, config->SalePositionIndex);
    AddPiggyBank(curated.items);
    return curated;
}

Shop::Curated Shop::CuratedByItems(bool withoutPriceToo) const {
    Curated curated;
    int specialPacks = 0;
    for (ShopItem& item : GetItems(withoutPriceToo)) {
        // Only packs that were kept use up the limit. With a limit of 2, a hidden special pack
        // takes no place, and the third visible one is dropped and marks the list as incomplete.
        const bool isOneTooMany = item.IsSpecialPack() && specialPacks >= shopConfig.maxNumSpecialPacksInCuratedView;
        if (!item.visibleInCuratedView || isOneTooMany) {
            curated.areAnyUncuratedItemsRemaining = true;
            continue;
        }
        specialPacks += item.IsSpecialPack();
        curated.items.push_back(std::move(item));
    }
    return curated;
}

bool Shop::IsEligible(const ShopItem& item, int level) const {
    return item.IsEligible(level, [&](const std::string& id) { return history.GetPurchasedProductCount(id); });
}

// ---- Single items ----

// A sale that runs comes before a regular item of the same store id; one that is over comes last.
std::optional<ShopItem> Shop::GetItemByPlatformPurchaseId(const std::string& purchaseId) const {
    // The first match wins, so the order in which the sources are added is the priority. The piggy
    // bank's item is added even while it cannot be bought, and sales from the settings come last,
    // so that an id still finds its item after the sale is over.
    Items items;
    auto add = [&](const std::vector<SaleItem>& list) {
        for (const SaleItem& sale : list) items.push_back(sale.shopItem);
    };
    if (sales) add(sales->CurrentActiveSales());
    if (piggyBank)
        if (auto item = piggyBank->GetPiggyBankAsShopItem()) items.push_back(std::move(*item));
    std::ranges::move(AllItems(), std::back_inserter(items));
    add(settings.GetDataModelCopy<SalesSettingsModel>().sales);
    add(settings.GetDataModelCopy<StarterBundleSettingsModel>().starterBundles);
    auto found = std::ranges::find(items, purchaseId, &ShopItem::GetPlatformPurchaseID);
    return found != items.end() ? std::optional(*found) : std::nullopt;
}

// ---- Offers ----

std::vector<OfferModel> Shop::GetShopItems() const {
    if (!featureFlags || !featureFlags->PlayOnOffersEnabled()) return {};
    // Offers are made from the bundles alone, in the order of the settings and without a look at
    // prices.
    return {shopConfig.bundles.begin(), shopConfig.bundles.end()};
}

std::optional<OfferModel> Shop::TryGetOfferModel(const std::string& productId) const {
    // With the feature off this list is empty, so no product id finds an offer.
    const std::vector<OfferModel> offers = GetShopItems();
    auto found = std::ranges::find(offers, productId, &OfferModel::ProductId);
    return found != offers.end() ? std::optional(*found) : std::nullopt;
}
