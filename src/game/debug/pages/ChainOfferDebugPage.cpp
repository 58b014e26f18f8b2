// The chain offers: how far the player has come, and what the next offer is.
#include "EventDebugPage.h"
#include "game/events/chainoffer/ChainOfferEvent.h"

class ChainOfferEventDebugPage : public EventDebugPage<ChainOfferEvent> {
    void ShowEvent(ChainOfferEvent&) override {
        AddReadout([](ChainOfferEvent& chain) {
            // Null when there is no next offer, which the readout gives as "none".
            const ChainOfferData* next = chain.CurrentOffer();
            return fmt::format("Taken: {} of {}\nNext: {}", chain.GetEventProgress(), chain.GetEventGoal(),
                               next ? fmt::format("{} ({})", next->RewardId, next->OfferType) : "none");
        });
        AddSwitch("Nothing costs anything", &ChainOfferEvent::DebugQuickOffersOverride);
        AddAction("Begin it anew (each offer is paid only once)", [](ChainOfferEvent& chain) {
            // Starting over takes two steps. The flag is cleared, or it would still say that the
            // popup had been shown, and all that was collected is consumed: with 4 collected, 4
            // are taken away.
            chain.GetSavedDataOfType<ChainOfferEventSaveData>().HasShownEventCompletedPopup = false;
            chain.Items.ConsumeItemById(ChainOfferEvent::CollectibleId, unsigned(chain.Collected()));
        });
    }
};
DEBUG_PAGE(ChainOfferEventDebugPage);
