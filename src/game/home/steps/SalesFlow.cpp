#include "SalesFlow.h"

#include "game/level/services/OffersAtHome.h"
#include "game/menu/steps/StepWaits.h"

Routine SalesFlow::Run() {
    if (!sales || !OffersAtHome::MayInterrupt()) co_return;
    for (const SaleItem& sale : sales->ActiveSalesWithKnownPrice()) {
        co_await UntilPlayerIsFree();
        if (!sales || !IsStillOn(sale) || !TakeTurn(sale)) continue;
        OffersAtHome::OnOpened();
        co_await sales->ShowSalePopup(sale, "SalesFlow");
    }
}

// The player may have bought it in the popup before, or in the shop to which that led.
bool SalesFlow::IsStillOn(const SaleItem& sale) const {
    return std::ranges::count(sales->ActiveSalesWithKnownPrice(), sale.saleID, &SaleItem::saleID) > 0;
}

bool SalesFlow::TakeTurn(const SaleItem& sale) {
    const bool wasShownToday = sales->WasOfferShownToday(sale.saleID);  // then its last chance waits until tomorrow
    if (sale.GetTimeToFinish() < 1) return !wasShownToday && !sales->LastChanceSeen(sale.saleID);
    if (sale.saleType == SaleType::eStarterBundle)
        return !wasShownToday && !sales->IsFirstDayOfferActivated(sale.duration);
    if (sales->IsOfferAutomaticPopupInCoolDown(sale.saleID)) return false;
    sales->OnOfferPopupShown(sale.saleID);
    return true;
}
