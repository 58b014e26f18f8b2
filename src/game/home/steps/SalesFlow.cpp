#include "SalesFlow.h"

#include "game/menu/steps/StepWaits.h"

Routine SalesFlow::Run() {
    if (!sales) co_return;
    for (const SaleItem& sale : sales->ActiveSalesWithKnownPrice()) {
        co_await UntilPlayerIsFree();
        if (sales && IsStillOn(sale) && TakeTurn(sale)) co_await sales->ShowSalePopup(sale, "SalesFlow");
    }
}

// The player may have bought it in the popup before, or in the shop to which that led.
bool SalesFlow::IsStillOn(const SaleItem& sale) const {
    return std::ranges::count(sales->ActiveSalesWithKnownPrice(), sale.saleID, &SaleItem::saleID) > 0;
}

bool SalesFlow::TakeTurn(const SaleItem& sale) {
    if (sale.GetTimeToFinish() < 1) return !sales->LastChanceSeen(sale.saleID);
    if (sale.saleType == SaleType::eStarterBundle)
        return !sales->WasOfferShownToday(sale.saleID) && !sales->IsFirstDayOfferActivated(sale.duration);
    if (sales->IsOfferAutomaticPopupInCoolDown(sale.saleID)) return false;
    sales->OnOfferPopupShown(sale.saleID);
    return true;
}
