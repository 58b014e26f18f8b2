// The collect shops: the player's stickers, and what was bought.
#include "EventDebugPage.h"
#include "game/events/collectshop/CollectShopEvent.h"

// The base calls ShowEvent for each collect shop in turn. The rows take the shop as an argument
// instead of capturing it, so the base can check that it still exists.
class CollectShopDebugPage : public EventDebugPage<CollectShopEvent> {
    void ShowEvent(CollectShopEvent&) override {
        AddReadout([](CollectShopEvent& shop) {
            return fmt::format("Sticker amount: {}\nBought: {} of {}", shop.GetCurrentCurrency(),
                               shop.NumberOfPurchasedItems(), shop.GetShopItemPack().PackItems.size());
        });
        // After a step the row shows what GetCurrentCurrency returns, not the old number plus the
        // step.
        AddCounter("Stickers", {1, 10, 100}, &CollectShopEvent::GetCurrentCurrency, &CollectShopEvent::ChangeCurrency);
        AddAction("As many as at the start", &CollectShopEvent::ResetStickers);
        AddAction("Forget all but what was paid", &CollectShopEvent::ResetPurchasedItems);
    }
};
DEBUG_PAGE(CollectShopDebugPage);
