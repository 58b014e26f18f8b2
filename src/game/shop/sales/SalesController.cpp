/*
 * Decides which sales run, keeps them in step with the save, and leads the player through their
 * popups. The settings fill the list of available sales; UpdateSalesController moves sales from
 * there into the active list and ends those that were turned down. What runs is also noted in the
 * save, from which it is taken up again after a restart or a change of save. Listeners hear of
 * each start and end by event. Lookups return pointers into the two lists, so they must not be
 * kept across a change to them.
 */
#include "SalesController.h"

#include "LastChanceStarterBundlePopup.h"
#include "SalePopupView.h"
#include "SalesDataModel.h"
#include "SalesSettingsModel.h"
#include "StarterBundleSettingsModel.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/IFeatureFlags.h"
#include "game/shop/purchases/GameIapService.h"
#include "packages/ConnectivityService/ConnectivityService.h"

// Asked of the player at each use, because a new set of models may take the place of the old one.
Ref<SalesDataModel> SalesController::Data() const { return surroundings.player.Model<SalesDataModel>(); }

void SalesController::Save() const {
    surroundings.player.RequestWriteProgressSaveDataToExternal("Sales Controller", {.forceOfflineSave = true});
}

// ---- The settings, and the art that they name ----

Task<> SalesController::Init() {
    surroundings.settings.OnRemoteSettingsUpdated.Add(this, &SalesController::RefreshSettings);
    surroundings.player.Models.OnNewDataModelsSet.Add(this, &SalesController::FollowSave);
    // The first fill does not wait for an update event.
    RefreshSettings();
    co_return;
}

void SalesController::PostInit() {
    const SaleItem* main = FindAvailable(Data()->CachedSaleID);
    // No limit is counted as one purchase left, here and wherever PurchasesLeft is compared with
    // 1.
    if (main && PurchasesLeft(*main).value_or(1) > 0) Data()->RestoreMainSale();
}

// Builds the list anew. Where an ID occurs twice the first one stays, so the sales settings win
// over the starter bundles. Running sales are copies and keep the terms they began with.
void SalesController::RefreshSettings() {
    available.clear();
    auto add = [this](std::vector<SaleItem> sales) {
        for (SaleItem& sale : sales)
            if (!FindAvailable(sale.saleID)) available.push_back(std::move(sale));
    };
    add(surroundings.settings.GetDataModelCopy<SalesSettingsModel>().sales);
    add(surroundings.settings.GetDataModelCopy<StarterBundleSettingsModel>().starterBundles);
    for (const SaleItem& sale : available) artFolders.Request(sale.otaContentFileName, sale.saleID);
}

std::string SalesController::GetContentPathForSale(const std::string& saleId) const {
    // Searches the running sales only, so the path is empty for a sale that has not begun.
    const SaleItem* sale = GetSaleItem(saleId);
    return sale ? artFolders.PathOf(sale->otaContentFileName) : "";
}

// ---- Which begin, and which end ----

void SalesController::UpdateSalesController() {
    // Turned down sales go first, so their kind is free for a new sale in the same pass.
    EndRejectedSales();
    // The starter bundle is tried before the targeted sale, because a running bundle keeps the
    // targeted one from starting.
    if (surroundings.connectivity.ConnectionStatus())
        for (SaleType type : {SaleType::eStarterBundle, SaleType::eTargeted, SaleType::eAllUsers})
            TryAddSaleOfType(type);
    PerformSaveDataHealthCheck();
}

void SalesController::EndRejectedSales() {
    // Goes backwards because EndSale removes from this list. A sale whose time is up but which was
    // not turned down stays on as a last chance.
    for (std::size_t i = active.size(); i-- > 0;)
        if (active[i].GetTimeToFinish() < 1 && HasRejectedOffer(active[i].saleID)) EndSale(active[i].saleID);
}

void SalesController::TryAddSaleOfType(SaleType type) {
    const bool yields = type == SaleType::eTargeted && GetCurrentSale(SaleType::eStarterBundle);
    // Saved sales and follow-ups come before new ones, and neither is bound to the type asked for:
    // a call for one type may start a sale of another.
    if (yields || GetCurrentSale(type) || TryAddCachedSale() || TryAddFollowUpSale()) return;
    // Whether one is on may keep others from beginning.  It counts once the store has named its price.
    if (!surroundings.store.IsInitialized() || surroundings.store.AreAnyAdditionalProductsBeingFetched()) return;
    // The first fitting sale in the order of the settings is taken.
    auto next = std::ranges::find_if(available,
                                     [&](const SaleItem& sale) { return sale.saleType == type && IsEligible(sale); });
    if (next != available.end()) StartSale(*next);
}

bool SalesController::IsEligible(const SaleItem& sale) const {
    if (PurchasesLeft(sale).value_or(1) < 1) return false;
    if (sale.saleType == SaleType::eTargeted && sale.targetedSaleCooldown > 0
        && TimeUtils::GetUtcNow()
               < TimeUtils::UnlessAhead(surroundings.player.Model<PlayerBehaviour>()->LastTargetedSaleEndDate)
                     + sale.targetedSaleCooldown)
        return false;
    if (!sale.CanActivate(HasRejectedOffer(sale.saleID))) return false;
    // The rules look at the player once a second, and would miss a sale that has just begun.
    if (sale.validationCriteria && sale.validationCriteria->MustNotHaveSaleOn && HasActiveSale()) return false;
    // Only a download still in progress holds the sale back; one without a content file need not
    // wait.
    return sale.otaContentFileName.empty() || !surroundings.downloads.IsUnderWay(sale.otaContentFileName);
}

void SalesController::StartSale(SaleItem sale, bool isFollowUp) {
    // A sale for all users keeps the end from the settings, while the others run for their
    // duration from now on. The end has to be set before the sale is cached and run.
    if (sale.saleType != SaleType::eAllUsers) sale.endTime = TimeUtils::GetUtcNow() + sale.duration;
    Data()->CacheSale(sale, isFollowUp);
    // A sale that runs again may have its last chance again.
    Data()->ShownLastChances.erase(sale.saleID);
    Save();
    Run(std::move(sale));
}

void SalesController::Run(SaleItem sale) {
    // Added before the event, so that listeners find the sale when they look it up.
    active.push_back(std::move(sale));
    OnSaleStartCallback.RaiseGuarded("a listener to sales");
}

// One that was on when the game ended, whether or not its time is up by now.
bool SalesController::TryAddCachedSale() {
    for (const std::string& saleId : std::views::keys(Data()->CachedActiveSales)) {
        // Skips sales that run already and those the settings do not know. One is taken up per
        // call, and returning straight after Run means the map is not walked further once
        // listeners have been called.
        const SaleItem* definition = GetSaleItem(saleId) ? nullptr : FindAvailable(saleId);
        if (!definition) continue;
        SaleItem sale = *definition;
        TakeUpEnd(sale);
        Run(std::move(sale));
        return true;
    }
    return false;
}

// It may be another player's, whose sales are others or end at other times.
void SalesController::FollowSave() {
    const std::map<std::string, std::int64_t>& saved = Data()->CachedActiveSales;
    // Removed directly and not through EndSale, which would write the end of a sale into the save
    // just loaded. Afterwards each sale left has an entry there, as TakeUpEnd requires.
    if (std::erase_if(active, [&](const SaleItem& sale) { return !saved.contains(sale.saleID); }) > 0)
        OnSaleEndCallback.RaiseGuarded("a listener to sales");
    for (SaleItem& sale : active) TakeUpEnd(sale);
}

// Only a clock that was ahead has let it last longer than it would from now on.
void SalesController::TakeUpEnd(SaleItem& sale) {
    if (sale.saleType == SaleType::eAllUsers) return;
    // Throws if the save has no entry for the sale. Being a reference, it also writes a shortened
    // end back into the model.
    std::int64_t& end = Data()->CachedActiveSales.at(sale.saleID);
    // With a duration of 86400 seconds and a saved end 259200 seconds ahead, the end is cut to
    // 86400 seconds from now. An earlier end stays as it is.
    if (sale.duration > 0) end = std::min(end, TimeUtils::GetUtcNow() + sale.duration);
    sale.endTime = end;
}

// Whoever has bought a sale is offered the next one, whatever else is on.
bool SalesController::TryAddFollowUpSale() {
    // Starter bundles take no part in this, neither as the sale bought nor as the one that
    // follows.
    const SaleItem* bought = FindAvailable(Data()->LastSalePurchased);
    const SaleItem* next = bought && bought->saleType != SaleType::eStarterBundle && !bought->followUpOfferID.empty()
                               ? FindAvailable(bought->followUpOfferID)
                               : nullptr;
    if (!next || next->saleType == SaleType::eStarterBundle) return false;
    if (auto count = Data()->TryGetPurchaseForSaleId(next->saleID); count && *count >= next->salePurchaseLimit)
        return false;  // a limit of 0 means once
    // The follow-up is on already, so the purchase has had its effect. Forgetting it keeps the
    // same follow-up from being started again when it ends.
    if (GetSaleItem(next->saleID)) {
        Data()->LastSalePurchased.clear();
        return false;
    }
    StartSale(*next, /*isFollowUp=*/true);
    return true;
}

// The ID is taken by value because callers pass the one inside the active list, which is erased
// below.
void SalesController::EndSale(std::string saleId) {
    Ref<SalesDataModel> data = Data();
    const std::int64_t now = TimeUtils::GetUtcNow();
    if (data->CachedActiveSales.erase(saleId) > 0) data->LastCachedActiveSalesUpdate = now;
    // Has to look the sale up before it leaves the active list. The date starts the cooldown that
    // IsEligible checks.
    if (const SaleItem* sale = GetSaleItem(saleId); sale && sale->saleType == SaleType::eTargeted)
        surroundings.player.Model<PlayerBehaviour>()->LastTargetedSaleEndDate = now;
    std::erase_if(active, [&](const SaleItem& sale) { return sale.saleID == saleId; });
    if (data->CachedSaleID == saleId) data->CachedSaleID.clear(), data->CachedSaleEndTime = 0;
    data->SeenSales.erase(saleId);
    data->ShownLastChances.erase(saleId);
    data->CachedSalesLastAutoPopupTime.erase(saleId);
    Save();
    // Raised last, when neither the list nor the save holds the sale any more.
    OnSaleEndCallback.RaiseGuarded("a listener to sales");
}

// The server's copy of the save may know other sales, and its settings may have withdrawn one.
void SalesController::PerformSaveDataHealthCheck() {
    Ref<SalesDataModel> data = Data();
    // A running sale that the save does not know is ended.
    for (std::size_t i = active.size(); i-- > 0;)
        if (!data->CachedActiveSales.contains(active[i].saleID)) EndSale(active[i].saleID);
    // Until served settings are there, a sale missing from the list does not count as withdrawn.
    // One withdrawn below while it runs is ended by the loop above on the next pass.
    if (!surroundings.settings.HoldsServedBlocks()) return;
    if (std::erase_if(data->CachedActiveSales, [&](const auto& sale) { return !FindAvailable(sale.first); }) > 0)
        data->LastCachedActiveSalesUpdate = TimeUtils::GetUtcNow();
}

// ---- What is on sale ----

static const SaleItem* FindSale(const std::vector<SaleItem>& sales, const auto& value, auto member) {
    // Gives the first match or null. The pointer leads into the vector and is good only until that
    // changes.
    auto found = std::ranges::find(sales, value, member);
    return found != sales.end() ? &*found : nullptr;
}

const SaleItem* SalesController::FindAvailable(const std::string& saleId) const {
    return FindSale(available, saleId, &SaleItem::saleID);
}

const SaleItem* SalesController::GetSaleItem(const std::string& saleId) const {
    return FindSale(active, saleId, &SaleItem::saleID);
}

const SaleItem* SalesController::GetCurrentSale(SaleType type) const {
    return FindSale(active, type, &SaleItem::saleType);
}

std::vector<SaleItem> SalesController::ActiveSalesWithKnownPrice() const {
    std::vector<SaleItem> sales = active;
    std::erase_if(sales, [&](const SaleItem& sale) {
        return !surroundings.store.HasProductPrice(sale.shopItem.GetPlatformPurchaseID());
    });
    return sales;
}

// Sales whose price the store does not know are left out, so this can be false while
// GetCurrentSale finds one.
bool SalesController::HasActiveSale() const {
    return std::ranges::any_of(active, [&](const SaleItem& sale) {
        return surroundings.store.HasProductPrice(sale.shopItem.GetPlatformPurchaseID());
    });
}

int SalesController::GetSalePercentage(const SaleItem& sale) const {
    // The sale asks for prices through this function; a product unknown to the store yields none.
    return sale.GetSalePercentageToDisplay([&](const std::string& purchaseId) {
        const IapProduct* product = surroundings.store.GetProduct(purchaseId);
        return product ? std::optional(product->priceInMicros) : std::nullopt;
    });
}

std::optional<int> SalesController::PurchasesLeft(const SaleItem& sale) const {
    if (sale.salePurchaseLimit < 1) return std::nullopt;
    // A limit of 3 with 1 bought leaves 2. More purchases than the limit give a negative number,
    // so callers test for less than 1 and not for 0.
    return sale.salePurchaseLimit - Data()->TryGetPurchaseForSaleId(sale.saleID).value_or(0);
}

std::optional<OfferModel> SalesController::TryGetOfferModel(const std::string& productId) const {
    if (!surroundings.featureFlags || !surroundings.featureFlags->PlayOnOffersEnabled()) return std::nullopt;
    for (const SaleItem& sale : active) {
        if (sale.shopItem.productID != productId) continue;
        OfferModel offer(sale.shopItem);
        offer.RosetteText =
            LocalisationUtils::GetLocalisedTextWithSingleParamFromKey(sale.valueRosetteTextID, GetSalePercentage(sale));
        offer.EndTime = TimeUtils::EpochSecondsToDateTime(sale.endTime);
        return offer;
    }
    return std::nullopt;
}

// ---- Buying ----

// A purchase may arrive while its sale is not running, as during the start-up: the item names the sale, too.
void SalesController::OnItemRedeemed(const ShopItem& item) {
    auto running =
        std::ranges::find(active, item.productID, [](const SaleItem& sale) { return sale.shopItem.productID; });
    // Copied, because EndSale may remove the running sale that holds it.
    const std::string saleId = running != active.end() ? running->saleID : item.saleId;
    if (saleId.empty()) return;
    // Counted before PurchasesLeft is read: with a limit of 1, the first purchase leaves 0 and
    // ends the sale. A sale without a limit goes on.
    Data()->IncrementPurchasesForSale(saleId);
    const SaleItem* sale = running != active.end() ? &*running : FindAvailable(saleId);
    if (sale && PurchasesLeft(*sale).value_or(1) < 1) EndSale(saleId);
}

// ---- The popup, and the last chance ----

static Task<> UntilItIsGone(Ref<AbstractPopupController> popup) {
    while (popup) co_await NextFrame();
}

// Sale and context are taken by value, since the task goes on over many frames after the caller
// has returned.
Task<> SalesController::ShowSalePopup(SaleItem sale, std::string context) {
    for (bool showsAgain = true; showsAgain; context = "Show last chance") {
        // Fetched in each round, as the scene may have changed while the last popup was open.
        Ref<PopupManager> popups = CurrentScene().PopupManager;
        if (!popups) co_return;
        auto popup = LoadScreen<SalePopupView>(SalePopupView::PathFor(sale.saleType));
        popup->Setup(*this, sale, context);
        popups->Open(popup);
        co_await UntilItIsGone(popup);
        // The exchange clears the request whichever sale it names. The question is put only if the
        // popup just closed asked for it, and accepting opens the sale popup again.
        showsAgain = std::exchange(bundleToAskFor, "") == sale.saleID && co_await AsksForBundleAgain(sale);
    }
}

Task<bool> SalesController::AsksForBundleAgain(SaleItem bundle) {
    Ref<PopupManager> popups = CurrentScene().PopupManager;
    if (!popups) co_return false;
    auto popup = LoadScreen<LastChanceStarterBundlePopup>(LastChanceStarterBundlePopup::PopupPath);
    // Empty means no answer yet. A popup that goes without one leaves it empty, and then the
    // bundle is neither turned down nor shown again.
    wantsBundle.reset();
    popup->OnAcceptButtonPressed.Add(this, [this] { wantsBundle = true; });
    popup->OnRejectButtonPressed.Add(this, [this] { wantsBundle = false; });
    popups->Open(popup);
    co_await UntilItIsGone(popup);
    if (wantsBundle == false) MarkOfferRejected(bundle);
    co_return wantsBundle == true;
}

void SalesController::OnSalePopupOpened(const SaleItem& sale) {
    surroundings.player.Model<PlayerBehaviour>()->SaleBrowsingAdvancedData.push_back(
        {sale.saleID, TimeUtils::GetUtcNow()});
    Data()->SeenSales[sale.saleID] = true;
    if (sale.saleType == SaleType::eStarterBundle) OnOfferPopupShown(sale.saleID);
    Save();
}

// Once its time is up, a player who closes the popup has turned the sale down.  Of a starter bundle he is asked first.
void SalesController::OnSalePopupClosing(const SaleItem& sale, bool isBought) {
    // Nothing is decided while time is left, after the sale has ended, or when it was turned down
    // before.
    if (sale.GetTimeToFinish() > 0 || !GetSaleItem(sale.saleID) || HasRejectedOffer(sale.saleID)) return;
    // Only noted here, because the sale popup is still closing; ShowSalePopup asks once it is
    // gone. A bundle that was bought passes on and is marked as shown, but not as turned down.
    if (sale.saleType == SaleType::eStarterBundle && !isBought) return void(bundleToAskFor = sale.saleID);
    Data()->ShownLastChances[sale.saleID] = true;
    if (sale.saleType != SaleType::eStarterBundle) MarkOfferRejected(sale);
}

void SalesController::MarkOfferRejected(const SaleItem& sale) {
    if (Data()->CachedSaleID == sale.saleID) Data()->CachedSaleEndTime = TimeUtils::GetUtcNow();
    // Does not end the sale itself: EndRejectedSales does so on the next pass, once its time is
    // up.
    Data()->RejectOffer(sale.saleID);
    Save();
}

bool SalesController::HasRejectedOffer(const std::string& saleId) const {
    return Data()->GetHasRejectedLastChance(saleId);
}

// ---- When its popup may open by itself ----

void SalesController::OnOfferPopupShown(const std::string& saleId) {
    Data()->CachedSalesLastAutoPopupTime[saleId] = TimeUtils::GetUtcNow();
    // At once, or a game that is killed soon would offer the same again.
    surroundings.player.RequestWriteProgressSaveDataToExternal("Sales Controller",
                                                               {.immediate = true, .forceOfflineSave = true});
}

bool SalesController::WasOfferShownToday(const std::string& saleId) const {
    auto shown = Data()->TryGetLastAutoPopupTimeForSaleId(saleId);
    // Compares days and not a span of 24 hours: an offer shown just before the day changes counts
    // as not shown today a few minutes later.
    return shown && TimeUtils::GetDayFromTime(*shown) == TimeUtils::GetCurrentDay();
}

bool SalesController::IsFirstDayOfferActivated(int duration) const {
    const SaleItem* bundle = GetCurrentSale(SaleType::eStarterBundle);
    // The start is worked out as end minus duration, so the caller has to pass the duration the
    // bundle runs for, in seconds.
    return bundle && TimeUtils::GetDayFromTime(bundle->endTime - duration) == TimeUtils::GetCurrentDay();
}

bool SalesController::IsOfferAutomaticPopupInCoolDown(const std::string& saleId) const {
    const SaleItem* sale = GetSaleItem(saleId);
    auto shown = Data()->TryGetLastAutoPopupTimeForSaleId(saleId);
    // An offer that is not running or has never been shown is not in cooldown.
    return sale && shown && TimeUtils::GetUtcNow() < TimeUtils::UnlessAhead(*shown) + sale->automaticPopupCooldown;
}

bool SalesController::LastChanceSeen(const std::string& saleId) const {
    // Uses find so that asking adds no entry; an entry holding false counts as not seen.
    auto shown = Data()->ShownLastChances.find(saleId);
    return shown != Data()->ShownLastChances.end() && shown->second;
}
