#pragma once
#include "game/settings/targeting/ValidationCriteria.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// A picture of a partner's product, by its path in the placement's download.
struct ProductPlacementAsset {
    std::string prefabPath;  // of a popup with a screen of its own; only of `productPlacementImage`
    std::string imagePath;
    bool openPopupOnSamePage = true;  // as the medallion shows; only of `medallionImage`
    ValidationCriteria validation;    // read by nobody

    void Describe(Fields& fields) {
        fields("prefabPath", prefabPath);
        fields("imagePath", imagePath);
        fields("openPopupOnSamePage", openPopupOnSamePage);
        fields("validation", validation);
    }
};

// A partner's product that is shown in the game for some time.  Names and captions are keys of texts.
struct ProductPlacement {
    std::string id, brandName, itemName, recipeBookProductName, link;
    std::string adButtonText = "Prompt[View_Online]", popupButtonText = "Prompt[View_Online]";
    ProductPlacementAsset medallionImage, counterImage, productPlacementImage, recipeBookAdImage;
    std::int64_t startDate = 0, endDate = 0;  // seconds since 1970, both exclusive
    ValidationCriteria validation;            // for whom it is
    // Seconds for which each product shows; and for which a touch holds the slideshow.
    float medallionCycleTime = 0, recipeAdCycleTime = 0, productPlacementScreenCycleTime = 0,
          productPlacementActionCycleTime = 0;
    std::string otaContentFileName;  // the download with its pictures; empty: it has none

    void Describe(Fields& fields) {
        fields("id", id);
        fields("brandName", brandName);
        fields("itemName", itemName);
        fields("link", link);
        fields("adButtonText", adButtonText);
        fields("popupButtonText", popupButtonText);
        fields("recipeBookProductName", recipeBookProductName);
        fields("medallionImage", medallionImage);
        fields("counterImage", counterImage);
        fields("productPlacementImage", productPlacementImage);
        fields("recipeBookAdImage", recipeBookAdImage);
        fields("startDate", startDate);
        fields("endDate", endDate);
        fields("validation", validation);
        fields("medallionCycleTime", medallionCycleTime);
        fields("recipeAdCycleTime", recipeAdCycleTime);
        fields("productPlacementScreenCycleTime", productPlacementScreenCycleTime);
        fields("productPlacementActionCycleTime", productPlacementActionCycleTime);
        fields("otaContentFileName", otaContentFileName);
    }
};

struct ProductPlacementSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.product-placement-settings-model.v3";
    struct ProductPlacementConfiguration {
        std::vector<ProductPlacement> productPlacements;
        void Describe(Fields& fields) { fields("productPlacements", productPlacements); }
    } configuration;

    void OnPostDeserialisation() override;
    void Describe(Fields& fields) override { fields("configuration", configuration); }
};
