/*
 * Loads the popup's screen and fills its list before returning it, and rebuilds the rows whenever
 * the list raises OnRefresh.
 */
#include "KitchenSetsHubPopup.h"

Ref<AbstractPopupController> KitchenSetsHubPopup::Create(const std::string& themeId) {
    auto popup = LoadScreen<KitchenSetsHubPopup>(PopupPath);
    popup->Setup(themeId);
    return popup;
}

void KitchenSetsHubPopup::Setup(const std::string& themeId) {
    kitchenSetsHubScrollView->OnRefresh.Add(this, [list = kitchenSetsHubScrollView] { list->RebuildPanels(); });
    kitchenSetsHubScrollView->RebuildPanels();
    // Has to follow RebuildPanels, as the row is looked up among those already built.
    kitchenSetsHubScrollView->ScrollToItem(themeId, KitchenSetsHubScrollView::TopAlignment);
}

void KitchenSetsHubPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("kitchenSetsHubScrollView", kitchenSetsHubScrollView).Required();
}
