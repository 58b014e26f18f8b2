/*
 * Leads a link to one of the running sales. Handle looks for the sale before it asks whether the
 * player is inside a level, so a link without a match is told so at once, instead of being asked
 * to come back for nothing.
 */
#include "SalesDeeplinkHandler.h"

#include "DeepLinkingUtils.h"
#include "game/shop/sales/SalesController.h"

static const LandingPage salePage = {GenericDeeplinkLandingPopup::SalePopupPath, "Heading[Sale]",
                                     "Info[InAppEvents_EventDescription_Sale]", "Info[InAppEvents_InsideLevel_Sale]"};

const SaleItem* SalesDeeplinkHandler::Choose(const DeepLinkData& link) const {
    const std::vector<SaleItem>& running = sales.ActiveSaleItems();
    const std::string id = link.Get("sale_id"), type = link.Get("sale_type");
    // A type that is no name of a SaleType counts as absent: without an id, such a link gets the
    // first running sale.
    const bool hasType = std::ranges::count(NamesOf(SaleType()).names, type) > 0;
    // An id decides alone. If it is given, the type is ignored, and an id that matches no running
    // sale gives null, not some other sale.
    auto chosen = std::ranges::find_if(running, [&](const SaleItem& sale) {
        return !id.empty() ? sale.saleID == id : !hasType || ToJson(sale.saleType) == type;
    });
    return chosen == running.end() ? nullptr : &*chosen;
}

bool SalesDeeplinkHandler::Handle(const DeepLinkData& link, bool insideLevel) {
    const SaleItem* sale = Choose(link);
    if (!sale)
        DeepLinkingUtils::OpenEventInactivePopup(salePage);
    else if (insideLevel)
        DeepLinkingUtils::OpenInsideLevelPopup(salePage);
    else
        (void)sales.ShowSalePopup(*sale, "Deep link");
    return true;
}
