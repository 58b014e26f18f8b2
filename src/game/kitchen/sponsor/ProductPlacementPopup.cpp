/*
 * Shows the current placements as pages of a slideshow. Setup stores the first page and has to run
 * before Started, which fetches the placements, marks them all as seen and passes their number and
 * timing to ShowPages. The pages are then filled by index through ShowPage, and the button follows
 * the link of the page on show.
 */
#include "ProductPlacementPopup.h"

#include "ProductPlacementManager.h"
#include "game/framework/Refs.h"
#include "game/framework/scenes/MusicTriggers.h"

// The music changes back however it closes: a link into the game needs no button.
void ProductPlacementPopup::Setup(int index) {
    selectedIndex = index;
    Project().MusicTriggers->TriggerEnterProductPlacementPopup();
    OnPopupClosingBegins.Add(this, [] { Project().MusicTriggers->TriggerExitProductPlacementPopup(); });
}

void ProductPlacementPopup::InitWithSpoofData() {
    // Has to happen before Started fetches the current placements, or those outside their dates
    // would be missing from the sample.
    ProductPlacementManager::Current()->SpoofProductPlacementAvailability();
    isSample = true;
    Setup(0);
}

void ProductPlacementPopup::Started() {
    SlideshowPopup::Started();
    ProductPlacementManager& manager = *ProductPlacementManager::Current();
    placements = manager.CurrentPlacements();
    // Asked before MarkAsSeen below; the other way round nothing would be unseen and the label
    // would never show.
    newObject->SetActive(manager.IsAnyUnseen(placements));
    if (placements.empty()) return Log(LogLevel::Error, "[ProductPlacementPopup] Placements not provided");
    manager.MarkAsSeen(placements);
    // The first placement's times hold for all pages; those of the others aren't read.
    ShowPages({.count = int(placements.size()),
               .first = selectedIndex,
               .secondsEach = placements.front().productPlacementScreenCycleTime,
               .secondsAfterTouch = placements.front().productPlacementActionCycleTime});
}

void ProductPlacementPopup::ShowPage(int index) {
    const ProductPlacement& placement = placements[std::size_t(index)];
    productImage->sprite = ProductPlacementManager::Current()->GetImageForProductPlacement(
        placement.id, placement.productPlacementImage.imagePath);
    // A product without a picture shows only its texts, except in a sample, where the image stays
    // active.
    productImage->Object().SetActive(productImage->sprite || isSample);
    headingText->text = placement.brandName;
    infoText->text = placement.itemName;
    popupButton->text = placement.popupButtonText;
}

void ProductPlacementPopup::ViewPlacement() {
    // Without placements there is no page to take a link from, so the button just closes the
    // popup.
    if (placements.empty()) return OnCloseButtonPressed();
    ProductPlacementManager::Current()->FollowLink(placements[std::size_t(CurrentPage())], "home screen");
}

void ProductPlacementPopup::Describe(Fields& fields) {
    SlideshowPopup::Describe(fields);
    fields("newObject", newObject).Required();
    fields("headingText", headingText).Required();
    fields("infoText", infoText).Required();
    fields("popupButton", popupButton).Required();
    fields("productImage", productImage).Required();
    fields.Operation("ViewPlacement", &ProductPlacementPopup::ViewPlacement).Required();
}
