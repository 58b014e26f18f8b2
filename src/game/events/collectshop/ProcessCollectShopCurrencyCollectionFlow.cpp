/*
 * Sends the newly collected stickers of each shown shop flying to its medallion, one shop after
 * another.
 */
#include "ProcessCollectShopCurrencyCollectionFlow.h"

#include "CollectShopEvent.h"
#include "game/menu/steps/StepWaits.h"

Routine ProcessCollectShopCurrencyCollectionFlow::Run() {
    // Goes through a copy, as the shown events may change during a flight.
    for (const auto& [shown, medallion] : std::vector(events.ShownEvents())) {
        Ref<CollectShopEvent> event = shown.As<CollectShopEvent>();
        if (!event || event->CollectedCurrency <= 0) continue;
        if (medallion)
            co_await FlyUntil(Landing::Last, {.type = "Event",
                                              .start = spawnPoint,
                                              .end = &medallion->Object(),
                                              .vfxQuantity = event->CollectedCurrency,
                                              .imagePath = event->GetCollectibleSprite()});
        // Cleared even without a medallion, so these stickers don't fly later. The event may have
        // gone during the wait.
        if (event) event->CollectedCurrency = 0;
    }
}
