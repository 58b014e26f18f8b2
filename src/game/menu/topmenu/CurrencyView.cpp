/*
 * Keeps a label equal to the quantity that the inventory shows for one item. PopulateView
 * subscribes and fills in the first value, later changes arrive through UpdateViewFromInventory,
 * and both end in the virtual SetCurrency, where subclasses add their own display.
 */
#include "CurrencyView.h"

#include "engine/Widgets.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/menu/MenuServices.h"

static constexpr int highlightedOrder = 101;  // popups and their overlay have 100

void CurrencyView::Started() {
    if (populatesItself) PopulateView();
}

void CurrencyView::PopulateView() {
    // Removing first keeps a repeated call from subscribing twice. The call is qualified because
    // LivesView::Shutdown would also drop the subscriptions that LivesView::Initialise has just
    // made.
    CurrencyView::Shutdown();
    MenuServices::Current().inventory->OnItemChanged.Add(this, &CurrencyView::UpdateViewFromInventory);
    UpdateViewFromInventory(currencyType);
}

void CurrencyView::Shutdown() {
    MenuServices::Current().inventory->OnItemChanged.Remove(this, &CurrencyView::UpdateViewFromInventory);
}

void CurrencyView::UpdateViewFromInventory(const std::string& item) {
    if (item == currencyType) SetCurrency(MenuServices::Current().inventory->GetShownQuantity(item));
}

void CurrencyView::SetCurrency(int total) {
    if (totalCurrencyLabel) totalCurrencyLabel->text = LocalisationUtils::GetLocalisedDouble(total);
}

void CurrencyView::ShowHighlighted(bool isHighlighted) {
    Object().order = isHighlighted ? std::optional(highlightedOrder) : std::nullopt;
}

void CurrencyView::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("currencyType", currencyType);
    fields("populatesItself", populatesItself);
    fields("totalCurrencyLabel", totalCurrencyLabel);
    fields("vfxTarget", vfxTarget);
    fields("pressed", OnPressed);
    fields.Operation("InvokeOnPressed", &CurrencyView::InvokeOnPressed);
}
