/*
 * Takes the current placements when set up and shows them in turn, starting over after the last.
 * Update counts the time, and Change starts the animation without touching selectedIndex. The step
 * to the next product is made in ShowNext, which Describe also offers as an operation.
 */
#include "RecipePanelProductPlacementController.h"

#include "ProductPlacementManager.h"

static constexpr auto productChange = "Change";

void RecipePanelProductPlacementController::Setup() {
    // A copy that lasts until the next Setup, so a product whose time runs out meanwhile stays in
    // the round.
    placements = ProductPlacementManager::Current()->CurrentPlacements();
    Object().SetActive(!placements.empty());
    if (placements.empty()) return;
    displayTime = placements.front().recipeAdCycleTime;
    // Starts at the last one so that ShowNext wraps to the first: with three products, (2 + 1) % 3
    // is 0.
    selectedIndex = placements.size() - 1;
    ShowNext();
}

void RecipePanelProductPlacementController::ShowNext() {
    if (placements.empty()) return;
    ProductPlacementManager& manager = *ProductPlacementManager::Current();
    selectedIndex = (selectedIndex + 1) % placements.size();
    secondsShown = 0;
    const ProductPlacement& placement = placements[selectedIndex];
    // Speaks for the whole list: it also shows beside a seen product while another is unseen.
    newTag->SetActive(manager.IsAnyUnseen(placements));
    productImage->sprite = manager.GetImageForProductPlacement(placement.id, placement.recipeBookAdImage.imagePath);
    productImage->Object().SetActive(productImage->sprite != nullptr);
    brandText->text = placement.brandName;
    productNameText->text = placement.recipeBookProductName;
    buttonText->text = placement.adButtonText;
}

void RecipePanelProductPlacementController::Update(float seconds) {
    // Keeps the chosen names as transparent as the picture while the animation fades it.
    for (const Ref<Label>& text : fadingTexts) text->Object().alpha = productImage->Object().alpha;
    // A single product has nothing to change to. The clock stands still during the animation, so a
    // change can't be started twice.
    if (placements.size() < 2 || slides->IsPlaying(productChange)) return;
    secondsShown += seconds;
    if (secondsShown >= displayTime) Change();
}

void RecipePanelProductPlacementController::Change() {
    const ProductPlacement& old = placements[selectedIndex];
    const ProductPlacement& next = placements[(selectedIndex + 1) % placements.size()];
    // Chosen anew for each change: if two products share the brand but not the name, only the name
    // fades.
    fadingTexts.clear();
    if (old.brandName != next.brandName) fadingTexts.push_back(brandText);
    if (old.recipeBookProductName != next.recipeBookProductName) fadingTexts.push_back(productNameText);
    slides->Play(productChange);
}

void RecipePanelProductPlacementController::OpenPlacement() {
    // Follows the product selected at this moment, which during a change is the old one until
    // ShowNext runs.
    if (!placements.empty()) ProductPlacementManager::Current()->FollowLink(placements[selectedIndex], "recipe book");
}

void RecipePanelProductPlacementController::Describe(Fields& fields) {
    fields("productImage", productImage).Required();
    fields("brandText", brandText).Required();
    fields("productNameText", productNameText).Required();
    fields("buttonText", buttonText).Required();
    fields("newTag", newTag).Required();
    fields("slides", slides).Required();
    fields.Operation("OpenPlacement", &RecipePanelProductPlacementController::OpenPlacement).Required();
    fields.Operation("ShowNext", &RecipePanelProductPlacementController::ShowNext).Required();
}
