/*
 * Shows one offer inside a popup, sells it, and reports how it ended. TryShowOffer takes an offer
 * from the controller, loads its screen and listens to its button; Purchase hands the product to
 * the IAPManager, whose callbacks bring the result back. These callbacks carry the ids of
 * purchases, which are compared with that of the offer. The outcome is gathered in analyticOutcome
 * along the way and sent when HideOffer closes a panel that is still shown.
 */
#include "MatchGameOfferPanelPresenter.h"

#include "engine/Screen.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/time/TimeUtils.h"
#include "game/shop/purchases/IAPManager.h"

std::unique_ptr<IOfferPanelPresenter> OfferPanels::CreateOfferPanelPresenter(const std::string& purchaseContext,
                                                                             SceneObject& defaultParent) {
    // The caller gets null while offers are switched off.
    if (!offers.IsEnabled()) return nullptr;
    return std::make_unique<MatchGameOfferPanelPresenter>(offers, purchases, packs, purchaseContext, defaultParent);
}

MatchGameOfferPanelPresenter::MatchGameOfferPanelPresenter(OffersController& offers, IAPManager& purchases,
                                                           AssetManager& packs, std::string purchaseContext,
                                                           SceneObject& defaultParent)
    : offers(offers),
      purchases(purchases),
      packs(packs),
      purchaseContext(std::move(purchaseContext)),
      originalViewParent(&defaultParent) {
    purchases.OnPurchaseCompleteCallback.Add(this, &MatchGameOfferPanelPresenter::OnPurchaseComplete);
    purchases.OnPurchaseFailureCallback.Add(this, &MatchGameOfferPanelPresenter::OnPurchaseFailed);
    // A deferred purchase is treated like a failed one: the button comes back and the panel stays
    // open.
    purchases.OnPurchaseDeferredCallback.Add(this, &MatchGameOfferPanelPresenter::OnPurchaseEnded);
}

// ---- Showing ----

OfferPanelState MatchGameOfferPanelPresenter::PanelState() const {
    // The view can be gone while state still says Shown; the panel then counts as hidden. Methods
    // that first check for Shown here may therefore use view and offer without checks of their
    // own.
    return state == OfferPanelState::Shown && !view ? OfferPanelState::Hidden : state;
}

OfferPanelState MatchGameOfferPanelPresenter::TryShowOffer() {
    if (view) view->Object().Destroy();
    view = nullptr;
    // Set before anything can fail, so that each early return below reports Hidden. A former view
    // is removed without a report.
    state = OfferPanelState::Hidden;
    offer = offers.TryGetOffer(PlacementType::EndOfLevelPlacement);
    if (!offer || !(view = LoadContent(*offer))) return state;
    view->ButtonPressed.Add(this, &MatchGameOfferPanelPresenter::Purchase);
    analyticOutcome = "Popup_Closed";
    openTime = TimeUtils::GetUtcNow();
    return state = OfferPanelState::Shown;
}

Ref<OfferContent> MatchGameOfferPanelPresenter::LoadContent(const Offer& newOffer) {
    // The result goes into the member, not a local, because the screen's pictures must stay loaded
    // as long as the view uses them.
    screen = packs.LoadAsset<ScreenAsset>(newOffer.AssetBundlesPackId, newOffer.PrefabAssetPath);
    if (!screen) {
        Log(LogLevel::Error, screen.ErrorMessage);
        return {};
    }
    Ref<OfferContent> content;
    Guard("the screen of an offer",
          [&] { content = LoadScreen<OfferContent>(screen.Value->path, originalViewParent.Get()); });
    // A missing content is returned as it is, and one that accepts the offer is ready. What is
    // left is a screen that does not fit the product; it is destroyed so that it does not remain
    // under the parent.
    if (!content || content->Setup(newOffer.model)) return content;
    content->Object().Destroy();
    return {};
}

void MatchGameOfferPanelPresenter::HideOffer() {
    // The report has to come before the view is destroyed, since PanelState would say Hidden
    // afterwards. A second call finds the panel hidden and reports nothing.
    if (PanelState() == OfferPanelState::Shown) ReportShown();
    if (view) view->Object().Destroy();
    view = nullptr;
    state = OfferPanelState::Hidden;
}

void MatchGameOfferPanelPresenter::SetViewParent(SceneObject& parent, bool resetPositionAndScale) {
    if (!view) return;
    SceneObject& panel = view->Object();
    // Without a reset the panel keeps its place while it changes parents; with one it goes to the
    // origin of the new parent at scale 1.
    panel.SetParent(parent, /*keepsPlace=*/!resetPositionAndScale);
    if (resetPositionAndScale) panel.anchor = {}, panel.x = panel.y = 0, panel.scale = 1;
}

void MatchGameOfferPanelPresenter::SetDefaultViewParent() {
    if (originalViewParent) SetViewParent(*originalViewParent, false);
}

// ---- Selling ----

void MatchGameOfferPanelPresenter::Purchase() {
    if (PanelState() != OfferPanelState::Shown || purchases.IsBusy()) return;
    // Stays disabled until OnPurchaseEnded enables it again; after a success the view is destroyed
    // instead.
    view->EnablePurchaseButton(false);
    purchases.PurchaseItem(offer->model.ShopItem, purchaseContext);
}

void MatchGameOfferPanelPresenter::OnPurchaseEnded(const std::string& purchaseId) {
    if (PanelState() != OfferPanelState::Shown || offer->model.PurchaseId != purchaseId) return;
    view->EnablePurchaseButton(true);
    analyticOutcome = "PurchaseAttempted";
}

void MatchGameOfferPanelPresenter::OnPurchaseComplete(const std::string& purchaseId) {
    if (PanelState() != OfferPanelState::Shown) return;
    analyticOutcome = "MadePurchase";
    if (offer->model.PurchaseId != purchaseId) return;
    // The order matters: HideOffer sends the outcome set above and sets the state to Hidden, so
    // Purchased has to follow it. The event comes last, and its listeners already find Purchased.
    HideOffer();
    state = OfferPanelState::Purchased;
    PurchaseSuccess.Raise();
}

void MatchGameOfferPanelPresenter::ReportShown() const {
    // Opened at 1000 and closed at 1012 with an end at 4612, the offer reports a time_taken of 12
    // and an offer_time of 3600. An offer without an end reports 0.
    const std::int64_t now = TimeUtils::GetUtcNow();
    const auto& end = offer->model.EndTime;
    Fire(GenericEventSignal{.EventName = "offer_popup_shown",
                            .Properties = {{"context", "PlayOnOffer"},
                                           {"outcome", analyticOutcome},
                                           {"offer_name", offer->model.ProductId},
                                           {"offer_time", end ? TimeUtils::DateTimeToUnixTimestamp(*end) - now : 0},
                                           {"product_id", offer->model.ProductId},
                                           {"time_taken", now - openTime}}});
}
