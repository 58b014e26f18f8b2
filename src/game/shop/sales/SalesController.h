#pragma once
#include "game/content/OTAFolders.h"
#include "game/menu/services/IHomeSales.h"
#include "game/shop/catalogue/ISales.h"
#include "game/shop/catalogue/OfferModel.h"

class ConnectivityService;
class GameIapService;
class GlobalRemoteSettingsProvider;
class IFeatureFlags;
class Player;
struct SalesDataModel;

// Runs the timed sales: which begins, which ends, and how the player has answered each.  A regular sale has fixed
// dates; a targeted one and a starter bundle last for a while from their start.  A sale whose time is up stays for a
// last chance: it ends once the player has closed its popup without buying, also after a restart.
class SalesController : public ISales, public IHomeSales {
public:
    struct Surroundings {
        Player& player;
        GlobalRemoteSettingsProvider& settings;
        const GameIapService& store;
        const ConnectivityService& connectivity;  // offline no sale begins
        OTAContentManager& downloads;
        Ref<IFeatureFlags> featureFlags = {};
    };
    explicit SalesController(const Surroundings& surroundings) : surroundings(surroundings) {}

    Task<> Init() override;
    void PostInit() override;
    void RefreshSettings();
    void UpdateSalesController();  // each frame

    // ---- What is on sale ----
    const std::vector<SaleItem>& AvailableSalesItems() const { return available; }  // in the settings, on or not
    const std::vector<SaleItem>& ActiveSaleItems() const { return active; }         // the first one began first
    std::vector<SaleItem> CurrentActiveSales() const override { return active; }
    std::vector<SaleItem> ActiveSalesWithKnownPrice() const override;
    bool HasActiveSale() const;                                    // that can be bought
    const SaleItem* GetSaleItem(const std::string& saleId) const;  // of a running one, until the next frame
    const SaleItem* GetCurrentSale(SaleType type) const;           // the same
    std::string GetContentPathForSale(const std::string& saleId) const override;
    int GetSalePercentage(const SaleItem& sale) const override;
    std::optional<int> PurchasesLeft(const SaleItem& sale) const;  // none: there is no limit

    // ---- Offers outside the shop ----
    std::optional<OfferModel> TryGetOfferModel(const std::string& productId) const;

    // ---- What the player does ----
    void OnItemRedeemed(const ShopItem& item);  // counts the purchase, before it is saved
    // Ends when the popup has closed for good: that of a starter bundle may come back for its last chance.
    Task<> ShowSalePopup(SaleItem sale, std::string context) override;
    void OnSalePopupOpened(const SaleItem& sale);
    void OnSalePopupClosing(const SaleItem& sale, bool isBought);
    void MarkOfferRejected(const SaleItem& sale);
    bool HasRejectedOffer(const std::string& saleId) const;

    // ---- When its popup may open by itself ----
    bool WasOfferShownToday(const std::string& saleId) const override;
    bool IsFirstDayOfferActivated(int duration) const override;  // the starter bundle has begun today
    bool IsOfferAutomaticPopupInCoolDown(const std::string& saleId) const override;
    bool LastChanceSeen(const std::string& saleId) const override;
    void OnOfferPopupShown(const std::string& saleId) override;

private:
    void EndRejectedSales();
    void TryAddSaleOfType(SaleType type);
    bool TryAddCachedSale();
    void FollowSave();
    void TakeUpEnd(SaleItem& sale);
    bool TryAddFollowUpSale();
    bool IsEligible(const SaleItem& sale) const;
    void StartSale(SaleItem sale, bool isFollowUp = false);
    void Run(SaleItem sale);
    void EndSale(std::string saleId);
    void PerformSaveDataHealthCheck();

    Task<bool> AsksForBundleAgain(SaleItem bundle);
    const SaleItem* FindAvailable(const std::string& saleId) const;
    Ref<SalesDataModel> Data() const;
    void Save() const;

    const Surroundings surroundings;
    std::vector<SaleItem> available, active;
    OTAFolders artFolders{surroundings.downloads, "Sale", "sale item"};
    std::string bundleToAskFor;       // its last popup has been closed without an answer
    std::optional<bool> wantsBundle;  // the answer; none while there is none
};
