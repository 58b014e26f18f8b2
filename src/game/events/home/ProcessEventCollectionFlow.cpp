/*
 * Plays what the last level brought to each event on the home screen, one medallion after another.
 * Run orders a copy of the controller's list and awaits Collect for each entry that has both event
 * and medallion.
 */
#include "ProcessEventCollectionFlow.h"

#include "game/events/SharedEvent.h"
#include "game/menu/steps/StepWaits.h"

// Reward tracks come last, as they open a popup with what was reached.
Routine ProcessEventCollectionFlow::Run() {
    // A copy, because the controller may change its own list while this routine waits.
    std::vector<EventsViewController::Shown> shown = events.ShownEvents();
    std::ranges::stable_partition(shown, [](const auto& each) {
        return !each.event || each.event->EventType() != GMCEventType::RewardTrackEvent;
    });
    for (const auto& [event, medallion] : shown)
        if (event && medallion) co_await Collect(event, medallion);
}

Routine ProcessEventCollectionFlow::Collect(Ref<SharedEvent> event, Ref<EventMedallion> medallion) const {
    const int count = event->Unprocessed();
    // A changed streak needs the flow even with nothing to fly.
    if (count == 0 && !event->IsEventFlowRequired()) co_return;
    for (const EventCollectible& collectible : event->Collectibles())
        if (count > 0 && collectible.UseGenericCollectibleProcessing)
            co_await FlyUntil(Landing::Last, {.type = collectible.CollectibleProcessingFxName,
                                              .start = spawnPoint,
                                              .end = &medallion->Object(),
                                              .vfxQuantity = count,
                                              .imagePath = event->GetCollectibleSprite()});
    // Asked again, since either may have gone during the flights.
    if (event && medallion) co_await event->ShowCollected(medallion);
}
