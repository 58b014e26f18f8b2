/*
 * Turns a medallion through the partners' products, which are read once at creation. Update counts
 * the time that a product has been shown and then either switches at once or plays the transition,
 * after which the operation ShowNext completes the change. SetProductPlacement is the one place
 * that changes the index, so that the medallion, the counter top and the clock stay together.
 * Without products, or once none is available, the object hides.
 */
#include "ProductPlacementHUD.h"

#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/menu/HomeServices.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"

static constexpr auto pictureChange = "MedallionImageTransition";

void ProductPlacementHUD::Created() {
    placements = HomeServices::Current().productPlacements;
    if (placements) products = placements->GetCurrentProductPlacements();
    if (products.empty()) return Hide();
    SetProductPlacement(0);
}

void ProductPlacementHUD::Hide() {
    if (placements) placements->ShowOnCounterTop("");
    Object().SetActive(false);
}

// Needs placements and an index within products. A product without a picture leaves the former
// picture standing.
void ProductPlacementHUD::SetProductPlacement(std::size_t index) {
    currentIndex = index;
    showTime = 0;
    placements->ShowOnCounterTop(products[index].id);
    if (auto picture = placements->GetMedallionImage(products[index].id)) productImage->sprite = std::move(picture);
}

void ProductPlacementHUD::Update(float seconds) {
    // This must come first: NextIndex divides by the number of products.
    if (products.empty()) return;
    if (!placements || !placements->IsAnyProductPlacementAvailable()) return Hide();
    newTag->SetActive(IsAnyUnseen());
    showTime += seconds;
    const IProductPlacements::Product &current = products[currentIndex], &next = products[NextIndex()];
    // With one product, NextIndex gives (0 + 1) % 1 = 0, so next is current and nothing turns. The
    // clock runs on past the cycle time until ShowNext resets it; without the check of the
    // animator, the transition would be started again in each frame.
    if (&next == &current || showTime < current.medallionCycleTime || animator->IsPlaying(pictureChange)) return;
    if (next.medallionImage == current.medallionImage)
        ShowNext();
    else
        animator->Play(pictureChange);
}

void ProductPlacementHUD::ShowNext() { SetProductPlacement(NextIndex()); }

bool ProductPlacementHUD::IsAnyUnseen() const {
    const std::vector<std::string>& seen = Project().Player->Model<PlayerBehaviour>()->SeenProductPlacements;
    // Looks at the whole list, so the tag can be lit while a product already seen is on show.
    return std::ranges::any_of(products, [&](auto& product) { return std::ranges::count(seen, product.id) == 0; });
}

void ProductPlacementHUD::OpenPopup() {
    if (products.empty() || !placements || !HomeServices::Current().TakesPresses()) return;
    const IProductPlacements::Product& product = products[currentIndex];
    Ref<AbstractPopupController> popup = placements->CreatePopup(product.id);
    // The signal is fired after this check, so a popup that could not be made is not counted as
    // viewed.
    if (!popup) return;
    Fire(GenericEventSignal{.EventName = "product_placement_viewed",
                            .Properties = {{"context", "home screen"}, {"link_followed", product.link}}});
    CurrentScene().PopupManager->Open(popup);
}

void ProductPlacementHUD::Describe(Fields& fields) {
    fields("productImage", productImage).Required();
    fields("newTag", newTag).Required();
    fields("animator", animator).Required();
    fields.Operation("OpenPopup", &ProductPlacementHUD::OpenPopup).Required();
    fields.Operation("ShowNext", &ProductPlacementHUD::ShowNext).Required();
}
