/*
 * Shows how much of one inventory item the player has, and follows the inventory's change event
 * from Started on.
 */
#include "CurrencyView.h"

#include "LevelServices.h"
#include "engine/Widgets.h"
#include "game/framework/LocalisationUtils.h"

void CurrencyView::Started() {
    // Without a type the label changes only through SetCurrency.
    if (currencyType.empty()) return;
    Services().inventory->OnItemChanged.Add(this, &CurrencyView::OnItemChanged);
    // The event tells of later changes, so the first amount is fetched here.
    OnItemChanged(currencyType);
}

void CurrencyView::OnItemChanged(const std::string& item) {
    if (item == currencyType) SetCurrency(Services().inventory->GetQuantity(item));
}

void CurrencyView::SetCurrency(int total) { totalCurrencyLabel->text = LocalisationUtils::GetLocalisedDouble(total); }

void CurrencyView::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("currencyType", currencyType);
    fields("totalCurrencyLabel", totalCurrencyLabel).Required();
    fields("vfxTarget", vfxTarget);
    fields("pressed", OnPressed);
}
