/*
 * Darkens the scene through the clips "Show" and "Hide", and lends the listed canvases a lower
 * sort order in between. A call that comes too early is only noted in a flag, and Update repeats
 * it each frame until it goes through. Show and Hide each clear the other's flag, so the last
 * request wins.
 */
#include "InGameBoostDarkenLayer.h"

void InGameBoostDarkenLayer::Show() {
    shouldHideWhenAllowed = false;
    // While isShown is still true the request stays pending; it goes through once
    // RestoreCanvasSortOrders has cleared isShown. Otherwise orders already lowered would be saved
    // as the original ones.
    shouldShowWhenAllowed = std::exchange(isShown, true);
    if (shouldShowWhenAllowed) return;
    ResetTrigger("Hide");
    TriggerAnimation("Show");
    for (auto& canvas : uiCanvasToChangeSortingOrder)
        originalSortOrdersForUI.emplace_back(canvas, std::exchange(canvas->order, destinationSortOrderForUI));
    OnShow.Raise();
}

void InGameBoostDarkenLayer::Hide() {
    shouldShowWhenAllowed = false;
    // Waits until the panel has left InProgressToShowing.
    shouldHideWhenAllowed =
        inGameBoostDescriptionPanel->CurrentPanelState == InGameBoostDescriptionPanel::PanelState::InProgressToShowing;
    if (shouldHideWhenAllowed) return;
    ResetTrigger("Show");
    TriggerAnimation("Hide");
}

void InGameBoostDarkenLayer::Update(float) {
    if (shouldShowWhenAllowed) Show();
    if (shouldHideWhenAllowed) Hide();
}

void InGameBoostDarkenLayer::RestoreCanvasSortOrders() {
    // The exchange empties the list, so a second call changes no canvas.
    for (auto& [canvas, order] : std::exchange(originalSortOrdersForUI, {})) canvas->order = order;
    isShown = false;
    OnHide.Raise();
}

void InGameBoostDarkenLayer::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("uiCanvasToChangeSortingOrder", uiCanvasToChangeSortingOrder);
    fields("destinationSortOrderForUI", destinationSortOrderForUI);
    fields("inGameBoostDescriptionPanel", inGameBoostDescriptionPanel).Required();
    fields.Operation("RestoreCanvasSortOrders", &InGameBoostDarkenLayer::RestoreCanvasSortOrders).Required();
}
