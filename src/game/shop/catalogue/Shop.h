#pragma once
#include "IFirstPurchaseBonus.h"
#include "IPiggyBank.h"
#include "ISales.h"
#include "OfferModel.h"
#include "ShopSettingsModel.h"
#include "game/hub/IMetaGameFeature.h"
#include "game/shop/purchases/PurchaseHistoryTracker.h"

class GameIapService;
class GlobalRemoteSettingsProvider;
class IFeatureFlags;

// What is for sale now: bundles before coin packs, sales above them, and the piggy bank first.  Each list is made anew
// from the settings, the store's prices and the player's purchases, and belongs to the caller.
class Shop : public IMetaGameFeature {
public:
    Shop(const GameIapService& store, const PurchaseHistoryTracker& history, GlobalRemoteSettingsProvider& settings,
         Ref<IFeatureFlags> featureFlags);
    Ref<ISales> sales;
    Ref<IPiggyBank> piggyBank;
    Ref<IFirstPurchaseBonus> firstPurchaseBonus;

    Task<> Init() override;
    void RefreshSettings();

    // Items without a price in the store are left out, unless all are asked for.
    std::vector<ShopItem> GetItems(bool getAllItemsEvenIfNoPriceAvailable = false) const;
    struct Curated {
        std::vector<ShopItem> items;
        bool areAnyUncuratedItemsRemaining = false;
    };
    Curated GetCuratedItems(bool getAllItemsEvenIfNoPriceAvailable = false) const;  // a few, chosen for this player
    bool IsEligible(const ShopItem& item, int level) const;

    // What was paid for must be found: also a sale that is over.
    std::optional<ShopItem> GetItemByPlatformPurchaseId(const std::string& purchaseId) const;

    // ---- Offers at the end of a level ----
    std::vector<OfferModel> GetShopItems() const;  // the bundles, while the switch for such offers is on
    std::optional<OfferModel> TryGetOfferModel(const std::string& productId) const;

private:
    using Items = std::vector<ShopItem>;
    Items AllItems() const;
    bool IsListed(const ShopItem& item, bool withoutPriceToo) const;
    void Sort(Items& items) const;
    std::optional<Curated> CuratedBySettings(bool withoutPriceToo) const;
    Curated CuratedByItems(bool withoutPriceToo) const;
    void AddSales(Items& items, int position) const;
    void AddPiggyBank(Items& items) const;

    const GameIapService& store;
    const PurchaseHistoryTracker& history;
    GlobalRemoteSettingsProvider& settings;
    const Ref<IFeatureFlags> featureFlags;
    ShopSettingsModel shopConfig;
};
