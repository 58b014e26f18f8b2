#pragma once
#include "game/settings/targeting/ValidationCriteriaFactory.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

ENUM(PlacementType, EndOfLevelPlacement);

// Where a product may be offered, with which art, and to whom.
struct OfferPlacement {
    ::PlacementType PlacementType = ::PlacementType::EndOfLevelPlacement;
    std::string ProductId, AssetBundlesPackId, PrefabAssetPath;
    std::shared_ptr<const IValidationCriteria> ValidationCriteria;
};

// An OfferPlacement as the settings hold it.
struct OfferPlacementModel {
    std::string PlacementType;  // its exact name, or its number
    std::string ProductId, AssetBundlesPackId, PrefabAssetPath;
    ::ValidationCriteria ValidationCriteria;

    // Logs an error and gives nothing where the type is unknown.
    std::optional<OfferPlacement> ToOfferPlacement(const ValidationCriteriaFactory& factory) const;
    void Describe(Fields& fields);
};

struct OffersSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.offers-settings-model.v2";
    static constexpr SettingsStamp stamp = SettingsStamp::AlsoWhenStored;
    std::vector<OfferPlacementModel> OfferPlacementModels;

    void Describe(Fields& fields) override { fields("OfferPlacementModels", OfferPlacementModels); }
    std::vector<std::string> Check() const override;
};
