/*
 * Keeps the configured placements, picks those the player may see now, and records which have been
 * seen. Each settings update replaces the list and requests the downloads; each query filters it
 * afresh, so a placement can turn up once its download has arrived. Pictures are looked up in the
 * folder of the placement's own download. The product chosen for the counter is remembered by id,
 * so the choice and the counter object can come in either order.
 */
#include "ProductPlacementManager.h"

#include "ProductPlacementPopup.h"
#include "engine/Engine.h"
#include "game/framework/assets/DiskAssets.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/time/TimeUtils.h"
#include "game/menu/HomeServices.h"
#include "game/save/models/player/PlayerBehaviour.h"

ProductPlacementManager::ProductPlacementManager(Surroundings given) : surroundings(std::move(given)) {
    UpdateSettings();
    surroundings.settings.OnRemoteSettingsUpdated.Add(this, &ProductPlacementManager::UpdateSettings);
}

void ProductPlacementManager::UpdateSettings() {
    // Replaces the whole list, so pointers from Find don't survive an update.
    placements =
        surroundings.settings.GetDataModelCopy<ProductPlacementSettingsModel>().configuration.productPlacements;
    // Requested whatever the dates are, so a placement that starts later can have its pictures by
    // then.
    for (const ProductPlacement& placement : placements) folders.Request(placement.otaContentFileName, placement.id);
}

// ---- What there is to see ----

bool ProductPlacementManager::CanShowToUser(const ProductPlacement& placement, std::int64_t time) const {
    const std::string& download = placement.otaContentFileName;
    // With a start of 100 and an end of 200 it shows from 101 to 199. A placement that names a
    // download stays out until its folder is there; one that names none isn't held back by this.
    return placement.startDate < time && time < placement.endDate && surroundings.isOldEnough()
           && (download.empty() || !folders.PathOf(download).empty()) && placement.validation.IsValid(true);
}

std::vector<ProductPlacement> ProductPlacementManager::GetProductPlacementsForDate(std::int64_t time) const {
    std::vector<ProductPlacement> shown;
    // Keeps the order of the settings, which is also the order of the popup's pages.
    std::ranges::copy_if(placements, std::back_inserter(shown), [&](auto& each) { return CanShowToUser(each, time); });
    return shown;
}

std::vector<ProductPlacement> ProductPlacementManager::CurrentPlacements() const {
    return GetProductPlacementsForDate(TimeUtils::GetUtcNow());
}

const ProductPlacement* ProductPlacementManager::Find(const std::string& id) const {
    // Searches all placements, also those not on show now. Ids are unique, as
    // OnPostDeserialisation rejects duplicates.
    auto found = std::ranges::find(placements, id, &ProductPlacement::id);
    return found == placements.end() ? nullptr : &*found;
}

std::shared_ptr<const Picture>
ProductPlacementManager::GetImageForProductPlacement(const std::string& id, const std::string& imagePath) const {
    const ProductPlacement* placement = Find(id);
    const std::string folder = placement ? folders.PathOf(placement->otaContentFileName) : "";
    // An unknown id, a download that isn't there yet and an empty path all give null, and the
    // callers then hide their image.
    if (folder.empty() || imagePath.empty()) return nullptr;
    return DiskAssetContainer(folder).FindAssetAsSprite(imagePath);  // never from outside that folder
}

void ProductPlacementManager::SpoofProductPlacementAvailability() {
    for (ProductPlacement& placement : placements) {
        // Lies in the past because the start is exclusive: with the current second itself, the
        // placement would fail the check until the next one.
        placement.startDate = TimeUtils::GetUtcNow() - 10;
        placement.endDate = std::numeric_limits<std::int64_t>::max();
        placement.validation = {};
        if (folders.PathOf(placement.otaContentFileName).empty())
            placement.otaContentFileName.clear();  // shown without its pictures
    }
}

// ---- What the player does with it ----

bool ProductPlacementManager::IsAnyUnseen(const std::vector<ProductPlacement>& shown) const {
    const auto& seen = surroundings.player.Model<PlayerBehaviour>()->SeenProductPlacements;
    return std::ranges::any_of(shown, [&](auto& placement) { return std::ranges::count(seen, placement.id) == 0; });
}

void ProductPlacementManager::MarkAsSeen(const std::vector<ProductPlacement>& shown) {
    auto& seen = surroundings.player.Model<PlayerBehaviour>()->SeenProductPlacements;
    // Each id is looked up before it is added, so it is stored once however often its product is
    // shown.
    for (const ProductPlacement& placement : shown)
        if (std::ranges::count(seen, placement.id) == 0) seen.push_back(placement.id);
    surroundings.player.RequestWriteProgressSaveDataToExternal("Product Placements", {.forceOfflineSave = true});
}

void ProductPlacementManager::FollowLink(const ProductPlacement& placement, const char* context) {
    Fire(GenericEventSignal{.EventName = "product_placement_followed",
                            .Properties = {{"context", context}, {"link_followed", placement.link}}});
    // The recipe book doesn't mark products as it shows them, so there it is following the link
    // that makes one seen.
    MarkAsSeen({placement});
    if (!placement.link.starts_with("https://"))
        return Log(LogLevel::Warn, fmt::format("The link of product {} is no https address", placement.id));
    Engine::Current().OpenAddress(placement.link);
}

// ---- For the medallion ----

std::vector<IProductPlacements::Product> ProductPlacementManager::GetCurrentProductPlacements() const {
    std::vector<Product> products;
    for (const ProductPlacement& placement : CurrentPlacements())
        products.push_back(
            {placement.id, placement.link, placement.medallionImage.imagePath, placement.medallionCycleTime});
    return products;
}

std::shared_ptr<const Picture> ProductPlacementManager::GetMedallionImage(const std::string& productId) const {
    const ProductPlacement* placement = Find(productId);
    return placement ? GetImageForProductPlacement(productId, placement->medallionImage.imagePath) : nullptr;
}

void ProductPlacementManager::ShowOnCounterTop(const std::string& productId) {
    // Stored even when there is no counter yet; the counter asks for it in Created.
    onCounterTop = productId;
    const ProductPlacement* placement = Find(productId);
    // An id that isn't found clears the counter instead of leaving the previous product there.
    if (counterTop)
        counterTop->Show(placement ? GetImageForProductPlacement(productId, placement->counterImage.imagePath)
                                   : nullptr);
}

Ref<AbstractPopupController> ProductPlacementManager::CreatePopup(const std::string& productId) {
    const std::vector<ProductPlacement> shown = CurrentPlacements();
    auto placement = std::ranges::find(shown, productId, &ProductPlacement::id);
    // The product may have ended since the caller got its id, and then there is no popup.
    if (placement == shown.end()) return nullptr;
    const std::string& ownScreen = placement->productPlacementImage.prefabPath;
    auto popup = LoadScreen<ProductPlacementPopup>(ownScreen.empty() ? ProductPlacementPopup::PopupPath : ownScreen);
    // The index counts within the filtered list: the third of four products opens page 2. If the
    // product doesn't ask for its own page, the slideshow starts at page 0.
    popup->Setup(placement->medallionImage.openPopupOnSamePage ? int(placement - shown.begin()) : 0);
    return popup;
}

Ref<ProductPlacementManager> ProductPlacementManager::Current() {
    return HomeServices::Current().productPlacements.As<ProductPlacementManager>();
}

// The medallion and the backdrop are made in any order.
void ProductPlacementCounterTopObject::Created() {
    Ref<ProductPlacementManager> products = ProductPlacementManager::Current();
    // Leaves the counter empty if there is no manager to ask.
    Show(nullptr);
    if (!products) return;
    // Registers first, because ShowOnCounterTop reaches the counter only through this reference.
    // The call then repeats the choice made before the counter existed.
    products->counterTop = this;
    products->ShowOnCounterTop(products->onCounterTop);
}

void ProductPlacementCounterTopObject::Show(std::shared_ptr<const Picture> picture) {
    // Has to be tested before the next line, which moves the picture away and leaves the pointer
    // null.
    productOnCounter->Object().SetActive(picture != nullptr);
    productOnCounter->sprite = std::move(picture);
}
