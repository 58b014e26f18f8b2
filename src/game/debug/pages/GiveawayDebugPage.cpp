// The prize draws: entering them with sample details, tickets, and what is stored.
#include "EventDebugPage.h"
#include "game/events/EventPreferences.h"
#include "game/events/giveaway/GiveawayProgressionEvent.h"
#include "packages/BuildManager/Build.h"
#include "packages/gamemanager/GameManagerService.h"

class GiveawayProgressionEventDebugPage : public EventDebugPage<GiveawayProgressionEvent> {
    using Draw = GiveawayProgressionEvent;

    void ShowEvent(Draw& event) override {
        AddReadout([](Draw& draw) {
            return fmt::format("Event authenticated and online: {}\nTicket progress: {}/{}\nCollected tickets: {} of {}"
                               "\nSubmitted tickets: {}\nNext reminder: {}",
                               TrueOrFalse(draw.AuthenticatedAndOnline()), draw.TicketProgress(), draw.TicketGoal(),
                               draw.Tickets(), draw.MaxTickets(), draw.Saved().SubmittedTickets,
                               DateTime::FromEpochSeconds(draw.Saved().NextReminderEpochTime).ToText());
        });
        AddReadout(
            [](Draw& draw) { return "Save data: " + PrintJson(ToJson(draw.Saved(), {.secrets = false}), true); });
        using LocalSaveData::DebugGiveawayProgressionEventSimulateOffline;
        AddToggle("Simulate being offline", DebugGiveawayProgressionEventSimulateOffline.Get(),
                  [](bool isOn) { DebugGiveawayProgressionEventSimulateOffline.Set(isOn); });
        if (!Build::IsProduction()) AddAction("Enter with sample details", &EnterWithSampleDetails);  // prizes are real
        AddCounter("Wins towards the next ticket", {1, 10}, &Draw::TicketProgress, &Draw::AddTicketProgress);
        AddCounter("Tickets", {1, 10}, &Draw::Tickets,
                   [](Draw& draw, int step) { step > 0 ? draw.AddTickets(step) : draw.SubtractTickets(-step); });
        ShowServer(&event);
        AddAction("Set the next reminder", &Draw::SetNextReminderTime);
        AddAction("End it for this player", &Draw::TerminateCompletedOrEndedEvent);
        AddAction("Forget everything", &Draw::ResetEventSaveDataAndConsumeAllNotifications);
    }

    // A tester has one address, which nobody else has: a draw takes none twice.
    static void EnterWithSampleDetails(Draw& draw) {
        const std::string email = fmt::format("test-{}@example.com", ServiceManager::Get<GameManagerService>()->Id());
        (void)draw.RequestRegistrationAsync({.texts = {"Test", email, email}, .marketingConsent = true});
    }

    void ShowServer(Ref<Draw> draw) {
        auto answer = std::make_shared<std::string>("The server was not asked yet");
        AddLiveLabel([answer] { return *answer; });
        AddButton("Ask the server", [draw, answer] {
            if (draw) (void)AskServer(draw, answer);
        });
    }
    static Task<> AskServer(Ref<Draw> draw, std::shared_ptr<std::string> answer) {
        *answer = "...";
        const GiveawayState state = co_await draw->Draw.GetRegistrationState();
        *answer = fmt::format("Registration State - {}, {} tickets", state.Status, state.Tickets);
    }
};
DEBUG_PAGE(GiveawayProgressionEventDebugPage);
