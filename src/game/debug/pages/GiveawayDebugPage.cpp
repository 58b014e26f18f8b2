// The prize draws: entering them, tickets, and what is stored.
#include "EventDebugPage.h"
#include "game/events/EventPreferences.h"
#include "game/events/giveaway/GiveawayProgressionEvent.h"
#include "packages/BuildManager/Build.h"
#include "packages/gamemanager/GameManagerService.h"

// Reads and alters one GiveawayProgressionEvent: two readouts, counters and actions work on the
// event itself, while the buttons and the editor that ask the server are coroutines. These
// coroutines write to one shared string, which a live label shows, so a new answer replaces the
// one before, whichever button asked. Each puts "..." there before it waits. The entry form and
// the ticket editor are left out of production builds; everything else is there in any build.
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
        // The save data is turned into JSON with secrets switched off, because the text is put on
        // the screen.
        AddReadout(
            [](Draw& draw) { return "Save data: " + PrintJson(ToJson(draw.Saved(), {.secrets = false}), true); });
        using LocalSaveData::DebugGiveawayProgressionEventSimulateOffline;
        // The switch lives in LocalSaveData and not in the event, so the toggle reads and writes
        // it there.
        AddToggle("Simulate being offline", DebugGiveawayProgressionEventSimulateOffline.Get(),
                  [](bool isOn) { DebugGiveawayProgressionEventSimulateOffline.Set(isOn); });
        AddCounter("Wins towards the next ticket", {1, 10}, &Draw::TicketProgress, &Draw::AddTicketProgress);
        // The sign of the step picks the method, and both get a positive count: a step of -10
        // becomes SubtractTickets(10).
        AddCounter("Tickets", {1, 10}, &Draw::Tickets,
                   [](Draw& draw, int step) { step > 0 ? draw.AddTickets(step) : draw.SubtractTickets(-step); });
        // Shared ownership lets a coroutine that finishes late still write its answer, even when
        // the label that showed it is gone.
        auto answer = std::make_shared<std::string>("The server was not asked yet");
        AddLiveLabel([answer] { return *answer; });
        AddButton("Ask the server", [draw = Ref(&event), answer] {
            if (draw) (void)AskServer(draw, answer);
        });
        if (!Build::IsProduction()) {  // there the prizes are real
            AddEntryForm(&event, answer);
            // The editor starts from the tickets held when the page was built and takes 0 to
            // MaxTickets.
            AddIntValueEditor("Set Tickets", event.Tickets(), 0, event.MaxTickets(),
                              [draw = Ref(&event), answer](int count) {
                                  if (draw) (void)SetTickets(draw, count, answer);
                              });
        }
        AddAction("Set the next reminder", &Draw::SetNextReminderTime);
        AddAction("End it for this player", &Draw::TerminateCompletedOrEndedEvent);
        AddAction("Forget everything", &Draw::ResetEventSaveDataAndConsumeAllNotifications);
    }

    using Answer = std::shared_ptr<std::string>;

    // It begins with the tester's own address, which nobody else has: a draw takes none twice.
    void AddEntryForm(Ref<Draw> draw, Answer answer) {
        auto name = AddTextField("Full name"), email = AddTextField("E-mail address");
        name->entry->SetText("Test");
        email->entry->SetText(fmt::format("test-{}@example.com", ServiceManager::Get<GameManagerService>()->Id()));
        auto consent = AddToggle("Marketing consent", true, nullptr);
        AddButton("Register", [=] {
            // The fields are read at the press, so edits count, and the one address fills both the
            // second and the third text of the entry.
            const std::string& address = email->entry->text;
            if (draw)
                (void)Register(draw,
                               {.texts = {name->entry->text, address, address}, .marketingConsent = consent->IsOn()},
                               answer);
        });
    }
    // The caller drops the task, so the parameters are taken by value: the coroutine's own copies
    // must last until the server has answered.
    static Task<> Register(Ref<Draw> draw, GiveawayEntry entry, Answer answer) {
        *answer = "...";
        *answer = fmt::format("Register - {}", co_await draw->RequestRegistrationAsync(std::move(entry)));
    }
    static Task<> SetTickets(Ref<Draw> draw, int count, Answer answer) {
        *answer = "...";
        *answer = fmt::format("Set Tickets - {}", co_await draw->Draw.SetTickets(count));
    }
    static Task<> AskServer(Ref<Draw> draw, Answer answer) {
        *answer = "...";
        const GiveawayState state = co_await draw->Draw.GetRegistrationState();
        *answer = fmt::format("Registration State - {}, {} tickets", state.Status, state.Tickets);
    }
};
DEBUG_PAGE(GiveawayProgressionEventDebugPage);
