// The bingo: its card and tickets, and which numbers are called.
#include "game/events/bingo/BingoEvent.h"
#include "game/framework/Refs.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class BingoEventDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<EventService> events = Project().EventService;
        Ref<BingoEvent> bingo = events ? events->GetEarliestEventByType<BingoEvent>() : nullptr;
        if (!bingo) return void(AddLabel("There is no bingo. The page \"Events\" starts one."));
        AddHeading(bingo->Id());
        AddLiveLabel([bingo] {
            if (!bingo) return std::string("It was dropped.");
            return fmt::format("{} until {}\nCupcakes: {} of {}\nTo be called: {}\nClaimed patterns: {}",
                               bingo->CurrentState().Id, bingo->EndTime.ToText(), bingo->GetBoardProgress(),
                               BingoCard::Size, fmt::join(bingo->GetCallingNumbers(), ", "),
                               fmt::join(bingo->GetCompletedPatternsStrings(), "  "));
        });
        AddMultiStepItem("Tickets", bingo->Collected(), {1, 10, 100}, [bingo](int step) {
            if (!bingo) return 0;
            if (step > 0) bingo->CollectItemById(BingoEvent::CollectibleId, unsigned(step));
            if (step < 0) bingo->Items.ConsumeItemById(BingoEvent::CollectibleId, unsigned(-step));
            return bingo->Collected();
        });
        AddSwitch("Call only numbers that are on the card", bingo, &BingoEvent::DebugWinningNumbers);
        AddSwitch("Call only numbers that are not", bingo, &BingoEvent::DebugLosingNumbers);
        AddAction("Look for completed patterns", bingo, &BingoEvent::DebugCheckForCompletedPatterns);
        AddAction("Allow an advert now", bingo, &BingoEvent::DebugMakeAdAvailable);
        AddAction("Fill the shop's stock", bingo, &BingoEvent::DebugRestockShopTickets);
        AddAction("Clear the card (prizes are paid only once)", bingo, &BingoEvent::DebugResetEventProgress);
    }

    void AddSwitch(const char* caption, Ref<BingoEvent> bingo, bool BingoEvent::* value) {
        AddToggle(caption, (*bingo).*value, [=](bool isOn) {
            if (bingo) (*bingo).*value = isOn;
        });
    }
    void AddAction(const char* caption, Ref<BingoEvent> bingo, void (BingoEvent::*action)()) {
        AddButton(caption, [=] {
            if (bingo) ((*bingo).*action)();
        });
    }
};
DEBUG_PAGE(BingoEventDebugPage);
