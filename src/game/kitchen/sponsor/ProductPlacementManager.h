#pragma once
#include "ProductPlacementSettingsModel.h"
#include "engine/Widgets.h"
#include "game/content/OTAFolders.h"
#include "game/menu/services/IProductPlacements.h"
#include "game/save/Player.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

// Where partners' products stand in the kitchen.  It is found by name, whatever backdrop there is.
class ProductPlacementCounterTopObject : public Component {
public:
    void Show(std::shared_ptr<const Picture> picture);  // null: nothing stands there
    void Created() override;
    void Describe(Fields& fields) override { fields("productOnCounter", productOnCounter).Required(); }

private:
    Ref<Image> productOnCounter;
};

// The partners' products that this player may see now, with their downloaded pictures.
class ProductPlacementManager : public IProductPlacements {
public:
    struct Surroundings {
        Player& player;
        GlobalRemoteSettingsProvider& settings;
        OTAContentManager& downloads;
        std::function<bool()> isOldEnough;  // whoever has not given an age is
    };
    explicit ProductPlacementManager(Surroundings surroundings);
    static Ref<ProductPlacementManager> Current();  // behind the slot of the home screen

    std::vector<ProductPlacement> GetProductPlacementsForDate(std::int64_t time) const;
    std::vector<ProductPlacement> CurrentPlacements() const;
    const std::vector<ProductPlacement>& AllPlacements() const { return placements; }  // whoever may see them
    std::shared_ptr<const Picture> GetImageForProductPlacement(const std::string& id,
                                                               const std::string& imagePath) const;

    bool IsAnyUnseen(const std::vector<ProductPlacement>& shown) const;
    void MarkAsSeen(const std::vector<ProductPlacement>& shown);
    void FollowLink(const ProductPlacement& placement, const char* context);  // in the browser; only to https addresses
    void SpoofProductPlacementAvailability();  // every player sees all of them, until the settings change

    // ---- For the medallion ----
    bool IsAnyProductPlacementAvailable() const override { return !CurrentPlacements().empty(); }
    std::vector<Product> GetCurrentProductPlacements() const override;
    std::shared_ptr<const Picture> GetMedallionImage(const std::string& productId) const override;
    void ShowOnCounterTop(const std::string& productId) override;
    Ref<AbstractPopupController> CreatePopup(const std::string& productId) override;

private:
    friend ProductPlacementCounterTopObject;
    void UpdateSettings();
    bool CanShowToUser(const ProductPlacement& placement, std::int64_t time) const;
    const ProductPlacement* Find(const std::string& id) const;

    const Surroundings surroundings;
    std::vector<ProductPlacement> placements;
    OTAFolders folders{surroundings.downloads, "Product Placement", "product placement item"};
    Ref<ProductPlacementCounterTopObject> counterTop;
    std::string onCounterTop;
};
