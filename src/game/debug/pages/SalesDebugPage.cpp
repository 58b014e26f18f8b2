// The timed sales: which are on and until when, and what the player has answered.
#include "game/framework/Refs.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/framework/time/TimeUtils.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/save/Player.h"
#include "game/shop/sales/SalesController.h"
#include "game/shop/sales/SalesDataModel.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class SalesDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<SalesController> sales = LevelServices::Current().metaGame->TryGetFeature<SalesController>();
        if (!sales) return void(AddLabel("There are no sales."));
        // Goes through the sales of the opening; both Refresh calls on this page build the list
        // again.
        for (const SaleItem& sale : sales->AvailableSalesItems()) AddSale(sales, sale);
        AddHeading("The player");
        // Puts the player's whole sales model back to its defaults, then redraws, as the state of
        // each sale may depend on it.
        AddButton("Forget all purchases and answers", [=, this] {
            *Project().Player->Model<SalesDataModel>() = {};
            Refresh();
        });
    }

    void AddSale(Ref<SalesController> sales, const SaleItem& sale) {
        AddHeading(sale.saleID);
        // Null when the sale is not running. The row then ends with the reason, and has no
        // buttons.
        const SaleItem* running = sales->GetSaleItem(sale.saleID);
        if (!running) return void(AddLabel(sales->HasRejectedOffer(sale.saleID) ? "Off: it was turned down" : "Off"));
        AddLabel("On for "
                 + LocalizationManager::LocalizeTimeSpan(running->GetEndTime(), TimeFormatType::LongVariable));
        BeginRow();
        // The button keeps its own copy of the sale, as the pointer is only good while the
        // controller's data stays as it is.
        if (CurrentScene().PopupManager)
            AddButton("Open", [sales, item = *running] {
                CloseDebugMenu();
                (void)sales->ShowSalePopup(item, "DEBUG");
            });
        // The time left is taken when the row is built and added to the present offset. With 600
        // left, a press 10 seconds later lands 10 seconds past the end, never short of it.
        AddButton("Skip to its end", [=, this, left = running->GetTimeToFinish()] {
            TimeUtils::SetDebugTimeOffset(TimeUtils::GetDebugTimeOffset() + left);
            Refresh();
        });
    }
};
DEBUG_PAGE(SalesDebugPage);
