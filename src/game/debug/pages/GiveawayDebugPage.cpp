// The prize draws: entering them with sample details, tickets, and what is stored.
#include "game/events/EventPreferences.h"
#include "game/events/giveaway/GiveawayPopups.h"
#include "game/framework/Refs.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class GiveawayProgressionEventDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        bool isAny = false;
        Ref<EventService> events = Project().EventService;
        for (const Ref<LiveEvent>& event : events ? events->GetAllEvents() : std::vector<Ref<LiveEvent>>())
            if (auto draw = event.As<GiveawayProgressionEvent>()) ShowDraw(draw), isAny = true;
        if (!isAny) AddLabel("There is no prize draw. The page \"Events\" starts one.");
    }

    void ShowDraw(Ref<GiveawayProgressionEvent> draw) {
        AddHeading(draw->Id());
        AddLiveLabel([draw] {
            if (!draw) return std::string("It was dropped.");
            const auto& saved = draw->Saved();
            return fmt::format("{}, {}\nTickets: {} of {}, {} on the server\nNext ticket: {}/{}\nNext reminder: {}",
                               draw->CurrentState().Id, draw->AuthenticatedAndOnline() ? "online" : "offline",
                               draw->Tickets(), draw->MaxTickets(), saved.SubmittedTickets, draw->TicketProgress(),
                               draw->TicketGoal(), DateTime::FromEpochSeconds(saved.NextReminderEpochTime).ToText());
        });
        AddLabel(PrintJson(ToJson(draw->Saved(), {.secrets = false})));
        using LocalSaveData::DebugGiveawayProgressionEventSimulateOffline;
        AddToggle("Simulate being offline", DebugGiveawayProgressionEventSimulateOffline.Get(),
                  [](bool isOn) { DebugGiveawayProgressionEventSimulateOffline.Set(isOn); });
        AddButton("Enter with sample details", [draw] {
            const std::string email = fmt::format("test{}@example.com", DateTime::UtcNow().ToEpochSeconds());
            if (draw) (void)draw->RequestRegistrationAsync({.texts = {"Test", email, email}, .marketingConsent = true});
        });
        AddMultiStepItem("Wins towards the next ticket", draw->TicketProgress(), {1, 10}, [draw](int step) {
            if (!draw) return 0;
            draw->AddTicketProgress(step);
            return draw->TicketProgress();
        });
        AddMultiStepItem("Tickets", draw->Tickets(), {1, 10}, [draw](int step) {
            if (!draw) return 0;
            step > 0 ? draw->AddTickets(step) : draw->SubtractTickets(-step);
            return draw->Tickets();
        });
        ShowServer(draw);
        AddButton("Set the next reminder", [draw] {
            if (draw) draw->SetNextReminderTime();
        });
        AddButton("End it for this player", [draw] {
            if (draw) draw->TerminateCompletedOrEndedEvent();
        });
        AddButton("Forget everything", [this, draw] {
            if (draw) draw->ResetEventSaveDataAndConsumeAllNotifications();
            Refresh();
        });
    }

    void ShowServer(Ref<GiveawayProgressionEvent> draw) {
        auto answer = std::make_shared<std::string>("The server was not asked yet");
        AddLiveLabel([answer] { return *answer; });
        AddButton("Ask the server", [draw, answer] {
            if (draw) (void)AskServer(draw, answer);
        });
    }
    static Task<> AskServer(Ref<GiveawayProgressionEvent> draw, std::shared_ptr<std::string> answer) {
        *answer = "...";
        const GiveawayState state = co_await draw->Draw.GetRegistrationState();
        *answer = fmt::format("Registration State - {}, {} tickets", state.Status, state.Tickets);
    }
};
DEBUG_PAGE(GiveawayProgressionEventDebugPage);
