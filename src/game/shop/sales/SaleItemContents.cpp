/*
 * Lays out what a sale gives: the first payout goes to the spotlight and each further one gets a
 * view made from the template. A lone payout may have the amount it was before the extra beside
 * it.
 */
#include "SaleItemContents.h"

#include "SalePrices.h"
#include "game/framework/text/LocalisationUtils.h"

void PreExtraPayout::Show(const SaleItem& sale) {
    const std::vector<ShopItemPayout>& payouts = sale.shopItem.payouts;
    Object().SetActive(payouts.size() == 1 && GivesMoreForThePrice(sale));
    if (Object().IsActive())
        amountBefore->text =
            LocalisationUtils::GetLocalisedDouble(QuantityBeforeExtra(payouts.front().quantity, sale.salePercentage));
}

void PreExtraPayout::Describe(Fields& fields) { fields("amountBefore", amountBefore).Required(); }

void SaleItemContents::Setup(const SaleItem& sale) {
    const std::vector<ShopItemPayout>& payouts = sale.shopItem.payouts;
    if (!payouts.empty()) spotlight->Show(payouts.front());
    for (const ShopItemPayout& payout : payouts | std::views::drop(1))
        bonusPayout.Create(*bonusPayouts)->Show(payout.currency, payout.quantity);
    // Must come before the bonus root is decided, because the next line reads whether this part
    // has switched itself on. A sale with one payout and no extra hides the root.
    preExtra->Show(sale);
    bonusRoot->SetActive(payouts.size() > 1 || preExtra->Object().IsActive());
}

void SaleItemContents::Describe(Fields& fields) {
    fields("spotlight", spotlight).Required();
    fields("bonusRoot", bonusRoot).Required();
    fields("bonusPayouts", bonusPayouts).Required();
    fields("preExtra", preExtra).Required();
    fields("bonusPayout", bonusPayout).Required();
}
