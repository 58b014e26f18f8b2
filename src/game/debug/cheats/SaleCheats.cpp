/*
 * Shows testers why sales are or aren't offered, and lets them start over. One page lists the
 * validation rules of every available sale with their results; the other shows the starter bundle
 * and a button that clears what the player's data remembers of sales. Both fetch the controller
 * when they are built and show a single label if there is none. The text is fixed at that time, so
 * the page must be opened again to see a change.
 */
#include "SaleCheats.h"

#include "game/framework/Refs.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/save/Player.h"
#include "game/shop/sales/SalesController.h"
#include "game/shop/sales/SalesDataModel.h"
#include "packages/DebugMenuSystem/DebugRows.h"

void AddSaleValidationChecks(DebugRows& rows) {
    auto sales = LevelServices::Current().metaGame->TryGetFeature<SalesController>();
    if (!sales || sales->AvailableSalesItems().empty()) return void(rows.AddLabel("There are no sales."));
    for (const SaleItem& sale : sales->AvailableSalesItems()) {
        rows.AddHeading("Sale Id: " + sale.saleID);
        // A sale without criteria gets default ones, so it still passes through the same listing.
        // The cache isn't forced to update, so the results shown may be cached ones.
        const ValidationCriteria rules = sale.validationCriteria.value_or(ValidationCriteria());
        for (const auto& [rule, isMet] : rules.ValidationList(/*forceUpdateCache=*/false))
            rows.AddLabel(rule + " : " + TrueOrFalse(isMet));
    }
}

// The active sales, popup times, refusals of a last chance and the sale id are cleared together,
// so that none of them speaks of a sale that the others have forgotten. The write is requested
// after that, so that it holds the cleared state.
static void ForgetActiveSales() {
    Ref<SalesDataModel> data = Project().Player->Model<SalesDataModel>();
    data->CachedActiveSales.clear();
    data->CachedSalesLastAutoPopupTime.clear();
    data->HasRejectedLastChance.clear();
    data->CachedSaleID.clear();
    Project().Player->RequestWriteProgressSaveDataToExternal("a tester's reset of sales");
}

void AddStarterBundleControls(DebugRows& rows) {
    auto sales = LevelServices::Current().metaGame->TryGetFeature<SalesController>();
    if (!sales) return void(rows.AddLabel("Sales controller unavailable"));
    if (const SaleItem* bundle = sales->GetCurrentSale(SaleType::eStarterBundle)) {
        rows.AddLabel("Starter bundle offer id " + bundle->saleID);
        // Less than 1 left counts as over, which also covers an end that lies in the past.
        rows.AddLabel(bundle->GetTimeToFinish() < 1 ? "Offer retraction time has passed."
                                                    : "Retract offer in "
                                                          + LocalizationManager::LocalizeTimeSpan(
                                                              bundle->GetEndTime(), TimeFormatType::LongVariable));
    } else {
        rows.AddLabel("Current sale is not a starter bundle offer");
    }
    // Stands outside the branches, so sales can be reset whether or not a starter bundle is
    // running.
    rows.AddButton("Reset sales", ForgetActiveSales);
}
