#pragma once
#include "InGameBoostDescriptionPanel.h"

// Dims all but the board while a boost is chosen: it lies below the board, and takes the interface below itself.  It
// goes all the way before it comes again.
class InGameBoostDarkenLayer : public AnimatedGameComponent {
public:
    Event<> OnShow, OnHide;
    void Show();
    void Hide();
    void RestoreCanvasSortOrders();  // called by the end of its clip "Hide"

    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    std::vector<Ref<SceneObject>> uiCanvasToChangeSortingOrder;
    int destinationSortOrderForUI = -2;
    Ref<InGameBoostDescriptionPanel> inGameBoostDescriptionPanel;

    std::vector<std::pair<Ref<SceneObject>, std::optional<int>>> originalSortOrdersForUI;
    bool isShown = false, shouldShowWhenAllowed = false, shouldHideWhenAllowed = false;
};
