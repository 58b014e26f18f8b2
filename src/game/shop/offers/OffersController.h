#pragma once
#include "OffersSettingsModel.h"
#include "game/hub/IMetaGameFeature.h"
#include "game/shop/catalogue/OfferModel.h"

class AssetManager;
class GameIapService;
class GlobalRemoteSettingsProvider;
class IFeatureFlags;
class OTAContentManager;

// A product on offer, and the screen that shows it.
struct Offer {
    OfferModel model;
    std::string AssetBundlesPackId, PrefabAssetPath;
};

// Offers single products at fixed places in the game.  The offer of a place is the first one of the settings whose art
// is installed, whose rules fit the player, and whose product is for sale.
class OffersController : public IMetaGameFeature {
public:
    struct Surroundings {
        GlobalRemoteSettingsProvider& settings;
        ValidationCriteriaFactory criteria;
        AssetManager& packs;
        OTAContentManager& downloads;
        const GameIapService& store;
        Ref<IFeatureFlags> featureFlags;
    };
    explicit OffersController(const Surroundings& surroundings) : surroundings(surroundings) {}

    using OfferModelSource = std::function<std::optional<OfferModel>(const std::string& productId)>;
    std::vector<OfferModelSource> offerModelSources;  // the first one that knows a product counts

    Task<> Init() override;
    void RefreshSettings();
    bool IsEnabled() const;
    std::optional<Offer> TryGetOffer(PlacementType type) const;

private:
    std::optional<OfferModel> TryGetOfferModel(const std::string& productId) const;
    const Surroundings surroundings;
    std::vector<OfferPlacement> placements;
    std::set<std::string> requestedPacks;
};
