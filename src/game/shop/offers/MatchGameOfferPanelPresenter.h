/*
 * Declares the panel that sells an offer within a level's popups, and the factory that makes one
 * panel for each request. The factory passes on its references to the controller, the purchases
 * and the packs, so these must outlive both. A panel is used by showing it, moving it between
 * parents as popups change, and hiding it, which also sends its report.
 */
#pragma once
#include "OfferContent.h"
#include "OffersController.h"
#include "game/level/services/IOfferPanels.h"
#include "packages/AssetBundles/AssetManager.h"
#include "packages/iap/IStore.h"

class IAPManager;

// Sells one product where a level has run out of moves.  It travels from popup to popup until the player has decided.
class MatchGameOfferPanelPresenter : public IOfferPanelPresenter {
public:
    MatchGameOfferPanelPresenter(OffersController& offers, IAPManager& purchases, AssetManager& packs,
                                 std::string purchaseContext, SceneObject& defaultParent);

    OfferPanelState PanelState() const override;
    OfferPanelState TryShowOffer() override;
    void HideOffer() override;
    void SetViewParent(SceneObject& parent, bool resetPositionAndScale) override;
    // Goes back to the parent given at construction, keeping its place; does nothing if that
    // parent is gone.
    void SetDefaultViewParent() override;
    void Update() override {}  // the timer keeps itself up to date

private:
    Ref<OfferContent> LoadContent(const Offer& newOffer);
    void Purchase();
    void OnPurchaseComplete(const std::string& purchaseId);
    void OnPurchaseEnded(const std::string& purchaseId);
    // The reason makes no difference here: the player may try again after any failure.
    void OnPurchaseFailed(const std::string& purchaseId, PurchaseFailureReason) { OnPurchaseEnded(purchaseId); }
    void ReportShown() const;

    OffersController& offers;
    IAPManager& purchases;
    AssetManager& packs;
    const std::string purchaseContext;
    const Ref<SceneObject> originalViewParent;

    // Read it through PanelState, which also notices a view that has vanished.
    OfferPanelState state = OfferPanelState::Hidden;
    // Stays set after the panel is hidden, so its presence does not mean that something is shown.
    std::optional<Offer> offer;
    LoadAssetResult<ScreenAsset> screen;  // keeps its pictures loaded
    Ref<OfferContent> view;
    // Starts anew with each offer shown; a purchase that ends or completes overwrites it.
    std::string analyticOutcome = "Popup_Closed";
    std::int64_t openTime = 0;
};

class OfferPanels : public IOfferPanels {
public:
    OfferPanels(OffersController& offers, IAPManager& purchases, AssetManager& packs)
        : offers(offers),
          purchases(purchases),
          packs(packs) {}
    std::unique_ptr<IOfferPanelPresenter> CreateOfferPanelPresenter(const std::string& purchaseContext,
                                                                    SceneObject& defaultParent) override;

private:
    OffersController& offers;
    IAPManager& purchases;
    AssetManager& packs;
};
