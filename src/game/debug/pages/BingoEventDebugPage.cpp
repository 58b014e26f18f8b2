// The bingo: its card and tickets, and which numbers are called.
#include "EventDebugPage.h"
#include "game/events/bingo/BingoEvent.h"

// Each lambda is handed the event when it runs, so the page keeps no reference to it, and
// ShowEvent leaves its own parameter unnamed.
class BingoEventDebugPage : public EventDebugPage<BingoEvent> {
    void ShowEvent(BingoEvent&) override {
        AddReadout([](BingoEvent& bingo) {
            return fmt::format("Cupcakes: {} of {}\nTo be called: {}\nClaimed patterns: {}", bingo.GetBoardProgress(),
                               BingoCard::Size, fmt::join(bingo.GetCallingNumbers(), ", "),
                               fmt::join(bingo.GetCompletedPatternsStrings(), "  "));
        });
        AddCounter("Tickets", {1, 10, 100}, &BingoEvent::Collected, [](BingoEvent& bingo, int step) {
            // The sign of the step picks the call: 10 collects ten tickets, -10 takes ten away.
            // Both calls are given unsigned counts, so a negative step is negated before the cast,
            // which would otherwise wrap it to a huge number.
            if (step > 0) bingo.CollectItemById(BingoEvent::CollectibleId, unsigned(step));
            if (step < 0) bingo.Items.ConsumeItemById(BingoEvent::CollectibleId, unsigned(-step));
        });
        AddSwitch("Call only numbers that are on the card", &BingoEvent::DebugWinningNumbers);
        AddSwitch("Call only numbers that are not", &BingoEvent::DebugLosingNumbers);
        AddAction("Look for completed patterns", [](BingoEvent& bingo) {
            // Closed before the check, so that the game is in view when it runs.
            CloseDebugMenu();
            bingo.DebugCheckForCompletedPatterns();
        });
        AddAction("Allow an advert now", &BingoEvent::DebugMakeAdAvailable);
        AddAction("Fill the shop's stock", &BingoEvent::DebugRestockShopTickets);
        AddAction("Clear the card (prizes are paid only once)", &BingoEvent::DebugResetEventProgress);
    }
};
DEBUG_PAGE(BingoEventDebugPage);
