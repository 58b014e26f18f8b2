#include "ProductPlacementPopup.h"

#include "ProductPlacementManager.h"
#include "game/framework/scenes/MusicTriggers.h"

static constexpr auto slideChange = "Change";
static constexpr int mostDots = 15;

void SwipeArea::TouchBegan(Vec2 point) {
    startX = point.x;
    touched.Raise();
}

void SwipeArea::TouchEnded(Vec2 point) {
    if (std::abs(point.x - startX) > swipeSensitivity) swiped.Raise(point.x < startX ? 1 : -1);
}

void ProductPlacementPopup::Setup(int index) {
    selectedIndex = index;
    Project().MusicTriggers->TriggerEnterProductPlacementPopup();
}

void ProductPlacementPopup::InitWithSpoofData() {
    Project().ProductPlacementManager->SpoofProductPlacementAvailability();
    Setup(0);
}

void ProductPlacementPopup::Started() {
    AbstractPopupController::Started();
    ProductPlacementManager& manager = *Project().ProductPlacementManager;
    placements = manager.CurrentPlacements();
    newObject->SetActive(manager.IsAnyUnseen(placements));
    if (placements.empty()) return Log(LogLevel::Error, "[ProductPlacementPopup] Placements not provided");
    manager.MarkAsSeen(placements);

    if (selectedIndex >= std::ssize(placements)) selectedIndex = 0;
    fadeWaitTimer = placements.front().productPlacementScreenCycleTime;
    lastActionWaitTimer = secondsSinceTouch = placements.front().productPlacementActionCycleTime;
    for (int i = 0; i < std::ssize(placements) && placements.size() <= mostDots; ++i) {
        dots.push_back(dotObject.Create(*dotHolder));
        dots.back()->Setup(i);
        dots.back()->ButtonPressed.Add(this, &ProductPlacementPopup::SetCurrentPlacement);
    }
    swipeArea->touched.Add(this, &ProductPlacementPopup::OnTouched);
    swipeArea->swiped.Add(this, &ProductPlacementPopup::Swipe);
    fadeToIndex = selectedIndex;
    ChangePlacement();
}

void ProductPlacementPopup::Update(float seconds) {
    if (slides->IsPlaying(slideChange) || placements.size() < 2) return;
    secondsSinceTouch += seconds;
    if (secondsSinceTouch < lastActionWaitTimer) return;
    secondsShown += seconds;
    if (secondsShown >= fadeWaitTimer) SetCurrentPlacement((fadeToIndex + 1) % int(placements.size()));
}

void ProductPlacementPopup::Swipe(int direction) {
    const int count = int(placements.size());
    if (count > 1) SetCurrentPlacement((fadeToIndex + direction + count) % count);
}

// The clip fades the slide out, changes it and fades it in again.
void ProductPlacementPopup::SetCurrentPlacement(int index) {
    if (slides->IsPlaying(slideChange) || index == selectedIndex) return;
    fadeToIndex = index;
    secondsShown = 0;
    slides->Play(slideChange);
}

void ProductPlacementPopup::ChangePlacement() {
    if (placements.empty()) return;
    selectedIndex = fadeToIndex;
    for (int i = 0; i < std::ssize(dots); ++i) dots[std::size_t(i)]->SetActiveImage(i == selectedIndex);
    const ProductPlacement& placement = placements[std::size_t(selectedIndex)];
    productImage->sprite = Project().ProductPlacementManager->GetImageForProductPlacement(
        placement.id, placement.productPlacementImage.imagePath);
    productImage->Object().SetActive(productImage->sprite != nullptr);
    headingText->text = placement.brandName;
    infoText->text = placement.itemName;
    popupButton->text = placement.popupButtonText;
}

void ProductPlacementPopup::ViewPlacement() {
    if (placements.empty()) return OnCloseButtonPressed();
    Project().ProductPlacementManager->FollowLink(placements[std::size_t(selectedIndex)], "home screen");
}

// The back key comes here, too, so the music always changes back.
void ProductPlacementPopup::OnCloseButtonPressed() {
    if (!IsClosing()) Project().MusicTriggers->TriggerExitProductPlacementPopup();
    AbstractPopupController::OnCloseButtonPressed();
}

void ProductPlacementPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("newObject", newObject).Required();
    fields("dotHolder", dotHolder).Required();
    fields("headingText", headingText).Required();
    fields("infoText", infoText).Required();
    fields("popupButton", popupButton).Required();
    fields("productImage", productImage).Required();
    fields("swipeArea", swipeArea).Required();
    fields("slides", slides).Required();
    fields("dotObject", dotObject).Required();
    fields.Operation("ViewPlacement", &ProductPlacementPopup::ViewPlacement).Required();
    fields.Operation("ChangePlacement", &ProductPlacementPopup::ChangePlacement).Required();
}
