/*
 * Keeps the offer placements from the remote settings and picks an offer for a place in the game.
 * RefreshSettings rebuilds the list at Init and after each update of the settings, and requests
 * the art packs that are lacking. TryGetOffer goes through the list in the order of the settings
 * and checks packs, criteria and price anew at each call, so an offer can appear once its pack has
 * arrived.
 */
#include "OffersController.h"

#include "game/content/RequestAssetPack.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/IFeatureFlags.h"
#include "game/shop/purchases/GameIapService.h"
#include "packages/AssetBundles/AssetManager.h"

bool OffersController::IsEnabled() const {
    return surroundings.featureFlags && surroundings.featureFlags->PlayOnOffersEnabled();
}

Task<> OffersController::Init() {
    surroundings.settings.OnRemoteSettingsUpdated.Add(this, &OffersController::RefreshSettings);
    RefreshSettings();
    co_return;
}

void OffersController::RefreshSettings() {
    // Cleared before the check, so that nothing old remains when the feature is off.
    placements.clear();
    if (!IsEnabled()) return;
    const auto settings = surroundings.settings.GetDataModelCopy<OffersSettingsModel>();
    for (const OfferPlacementModel& model : settings.OfferPlacementModels)
        if (auto placement = model.ToOfferPlacement(surroundings.criteria)) placements.push_back(*std::move(placement));
    for (const OfferPlacement& placement : placements) {
        const std::string pack = placement.AssetBundlesPackId;
        // The insert comes last, so a pack is noted as requested just when it is really lacking.
        // Its result is true the first time, and later refreshes do not request the same pack
        // again.
        if (!pack.empty() && !surroundings.packs.HasPack(pack) && requestedPacks.insert(pack).second)
            RequestAssetPack(surroundings.downloads, surroundings.packs, pack);
    }
}

std::optional<Offer> OffersController::TryGetOffer(PlacementType type) const {
    if (!IsEnabled()) return std::nullopt;
    for (const OfferPlacement& placement : placements) {
        if (placement.PlacementType != type || !surroundings.packs.HasPack(placement.AssetBundlesPackId)) continue;
        if (!placement.ValidationCriteria->IsMet()) continue;
        // A product that is unknown or has no price does not end the search; the next placement
        // gets its turn.
        if (auto model = TryGetOfferModel(placement.ProductId))
            return Offer{*std::move(model), placement.AssetBundlesPackId, placement.PrefabAssetPath};
    }
    return std::nullopt;
}

std::optional<OfferModel> OffersController::TryGetOfferModel(const std::string& productId) const {
    for (const OfferModelSource& source : offerModelSources)
        if (auto model = source(productId)) {
            if (surroundings.store.HasProductPrice(model->PurchaseId)) return model;
            // The first source that knows the product decides. If the store has no price for its
            // model, later sources are not asked.
            break;
        }
    return std::nullopt;
}
