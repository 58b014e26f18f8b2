/*
 * Tests a giveaway from its entry form to its last ticket. The tests on the bench have no
 * connection: they fill in the form by typing, taps and the back button, or set the draw's saved
 * data directly, and then check popups and states. The online test registers with a test server
 * and compares the tickets on the phone with those in the server's table. Entering makes the
 * player a participant, wins bring tickets, and the highest number of tickets completes the draw.
 */
#include "EventBench.h"
#include "game/account/Phone.h"
#include "game/events/giveaway/AutofillDataProvider.h"
#include "game/events/giveaway/GiveawayProgressionEventDetailsPopup.h"
#include "packages/ContentEngineService/ContentEngineService.h"

namespace {
struct Giveaways : EventBench {
    GiveawayProgressionEvent& OfferDraw() {
        return Offer<GiveawayProgressionEvent>("giveaway", [](EventModel& entry) {
            entry.PlayerData.GiveawayUrl = "https://api.brevlin.test/giveaways/summer/registrations";
            entry.Content.componentViews[0]["data"]["AssetsFolderNameRel"] = "";  // no pack is on this device
        });
    }
    void OpenForm() {
        OfferDraw();
        OpenIdleHome();
        ASSERT_TRUE(OpensByItself("GiveawayProgressionEventPopup"));
        Press("GiveawayMainButton");
        ASSERT_TRUE(OpensByItself("GiveawayProgressionEventDetailsPopup"));
    }
    std::vector<Ref<VerifiableInputField>> FieldsOfForm() {  // those of the form, then those to type into
        return CurrentPopup()->Object().GetAll<VerifiableInputField>(true);
    }
    void Type(int field, const std::string& text) {
        // The form's own three fields come first and their counterparts for typing follow in the
        // same order, so field 1, the email, is typed into at index 4.
        TextEntry& entry = FieldsOfForm()[std::size_t(3 + field)]->Entry();
        ASSERT_TRUE(WaitFor([&] { return entry.IsFocused(); }, 1)) << field;
        entry.SetText(text);
        // Submitting moves the focus to the next field. That is why a test focuses just the first
        // one itself, and why Type begins by waiting for focus.
        entry.submitted.Raise(text);
    }
};

// Plays with a server.
struct GiveawayOnline : testing::Test {
    TestServer server;
    TemporaryFolder device;
    Phone phone{device, server};

    static Ref<GiveawayProgressionEvent> Draw() {
        return Project().EventService->GetEarliestEventByType<GiveawayProgressionEvent>();
    }
    // The calendar's, without waiting for the packs that belong to it.
    void Start() {
        auto starting = ServiceManager::Get<EventCalendar>()->StartNow("giveaway", 60);
        // Each poll looks through the catalogue again, as the entry may not have arrived yet, and
        // stops once the service has taken up a draw. Ids are compared by their beginning because
        // they may go on after the name.
        phone.Until("the calendar", [] {
            for (auto [id, entry] : ServiceManager::Get<ContentEngineService>()->ContentData().EventCatalog.Catalog) {
                if (!id.starts_with("giveaway")) continue;
                entry.Content.componentViews[0]["data"]["AssetsFolderNameRel"] = "";
                Project().EventService->TakeUp(entry);
            }
            return bool(Draw());
        });
        UntilState(EventStates::Active);
    }
    void UntilState(const char* state) {
        phone.Until(state, [&] { return Draw() && Draw()->IsInState(state); });
    }
    int OnServer() {
        // -1 means that there is no entry yet, which keeps it apart from an entry with 0 tickets.
        return server.With(
            [](World& world) { return world.db.Value<int>("SELECT tickets FROM giveaway_entries").value_or(-1); });
    }
    static void Win(int levels) {
        for (int i = 0; i < levels; ++i) Draw()->LevelWon(GameProgressionMode::Standard);
    }
};
}

TEST(GiveawayEntries, NeedANameAndTheSameAddressTwice) {
    const std::string ninetyNine(99, 'a');
    const struct {
        std::string name, email, confirmation;
        std::optional<InputFieldType> invalid;
    } cases[] = {{"Ann", "ann@example.com", "ANN@example.com", {}},
                 {ninetyNine, "a.b-c@my-shop.example.org", "a.b-c@my-shop.example.org", {}},
                 {ninetyNine + "a", "a@b.com", "a@b.com", InputFieldType::Name},
                 {"  ", "a@b.com", "a@b.com", InputFieldType::Name},
                 {"Ann", "ann@example", "ann@example", InputFieldType::Email},
                 {"Ann", "ann@example.c", "ann@example.c", InputFieldType::Email},
                 {"Ann", "ann@example.com", "anna@example.com", InputFieldType::EmailConfirmation}};
    for (const auto& [name, email, confirmation, invalid] : cases)
        EXPECT_EQ((GiveawayEntry{.texts = {name, email, confirmation}}.FirstInvalidField()), invalid) << name << email;
}

TEST_F(Giveaways, LeadBackToTheFilledFormWithoutAConnection) {
    OpenForm();
    FieldsOfForm()[0]->Entry().SetFocus(true);
    Type(0, "Ann");
    Type(1, "ann@example.com");
    Type(2, "ann@example.com");
    Press("GiveawaySubmitButton");
    EXPECT_TRUE(Find("termsError")->IsActive());
    // The refused attempt must not store the address for autofill, as the terms have not been
    // accepted yet.
    EXPECT_EQ(Project().AutofillDataProvider->RealWorldPrizeData.Email, "");
    Find("terms")->Get<Toggle>()->Press();
    Press("GiveawaySubmitButton");
    ASSERT_TRUE(OpensByItself("GiveawayProgressionEventPopup"));
    EXPECT_EQ(TextOf("GiveawayProgressionEventPopup title"), "No connection");
    // Leaving the message has to lead back to the form with its texts kept, so that the player
    // need not type them again.
    CurrentPopup()->Escape();
    ASSERT_TRUE(OpensByItself("GiveawayProgressionEventDetailsPopup"));
    EXPECT_EQ(FieldsOfForm()[2]->Entry().text, "ann@example.com");
    // The address that was typed must not turn up in the log, even after a failed request.
    EXPECT_EQ(logged.Take().find("ann"), std::string::npos);
}

TEST_F(Giveaways, LeadFromOneFieldToTheNextAndToASwitchAtATap) {
    OpenForm();
    Wait(1);
    for (int field : {0, 2}) {  // the last one lies below the panel for typing
        const Vec2 place = FieldsOfForm()[std::size_t(field)]->Entry().Object().Position();
        // The tap lands on a field of the form, but the focus must go to its counterpart three
        // places on: from 0 to 3 and from 2 to 5.
        Finger(TouchPhase::Began, place);
        Finger(TouchPhase::Ended, place);
        EXPECT_TRUE(WaitFor([&] { return FieldsOfForm()[std::size_t(3 + field)]->Entry().IsFocused(); }, 1)) << field;
    }
    // The last field is still being typed into, so this one tap has to get past the typing and
    // turn the switch as well.
    TouchAt(Find("marketing")->Position());
    EXPECT_TRUE(Find("marketing")->Get<Toggle>()->isOn);
}

TEST_F(Giveaways, LeadBackFromTypingToTheFormAndFromThereHome) {
    OpenForm();
    // Held as a Ref because the entry goes away with the form, and the last check waits for the
    // Ref to become empty.
    const Ref<TextEntry> typed = &FieldsOfForm()[3]->Entry();
    // The second round shows that the field can be opened again after going back, and that the new
    // text replaces the old one.
    for (const char* name : {"Ann", "Anna"}) {
        FieldsOfForm()[0]->Entry().SetFocus(true);
        ASSERT_TRUE(WaitFor([&] { return typed->IsFocused(); }, 1));
        typed->SetText(name);
        PressBack();
        EXPECT_FALSE(typed->IsFocused());
        EXPECT_FALSE(typed->IsActive()) << "its panel is gone";
        EXPECT_EQ(FieldsOfForm()[0]->Entry().text, name);
    }
    // No field is being typed into any more, so the same button now closes the form itself.
    PressBack();
    EXPECT_TRUE(WaitFor([&] { return !typed; }));
}

TEST_F(Giveaways, ThankNobodyForADrawThatHeDidNotEnter) {
    GiveawayProgressionEvent& draw = OfferDraw();
    events.UpdateEvents();
    ASSERT_TRUE(draw.IsInState(EventStates::Active));
    // The draw is active but was not entered, so its end leads straight to Terminated, with no
    // state in between for thanks.
    draw.EndTime = draw.Now() - 1s;
    events.UpdateEvents();
    EXPECT_TRUE(draw.IsInState(EventStates::Terminated));
}

TEST_F(Giveaways, CongratulateOnTheLastTicketOnce) {
    GiveawayProgressionEvent& draw = OfferDraw();
    // Set before the first update, which therefore leads to Participant and not to Active.
    draw.Saved().Entered = true;
    events.UpdateEvents();
    ASSERT_TRUE(draw.IsInState(EventStates::Participant));
    draw.AddTickets(draw.MaxTickets());
    OpenIdleHome();
    ASSERT_TRUE(OpensByItself("GiveawayProgressionEventPopup"));
    EXPECT_TRUE(draw.IsInState(EventStates::Complete));
    // The popup that opened by itself has used up the notification, so nothing is left to open it
    // a second time.
    EXPECT_FALSE(draw.Inbox.HasPendingNotifications());
}

TEST_F(GiveawayOnline, CountsTheTicketsOfAllDevicesAndNeverFewer) {
    RunningGame::HaveGifts();
    phone.Reach(30);
    Start();
    auto entering = Draw()->RequestRegistrationAsync({.texts = {"Ann", "ann@example.com", "ann@example.com"}});
    phone.Until("an answer", [&] { return entering.IsEnded(); });
    UntilState(EventStates::Participant);
    // The first ticket comes with the registration, before a level is won.
    phone.Until("the first ticket", [&] { return OnServer() == 1; });
    // Three wins make a ticket: two leave the count at 1, and the third raises it to 2.
    Win(2);
    EXPECT_EQ(Draw()->Tickets(), 1);
    Win(1);
    EXPECT_EQ(Draw()->Tickets(), 2);
    phone.Until("the second ticket", [&] { return OnServer() == 2; });

    // Plays the part of another device that is ahead. The next three wins bring this phone from 2
    // to 3, but the higher number has to prevail on both sides, so phone and server end at 9.
    server.With([](World& world) { world.db.Run("UPDATE giveaway_entries SET tickets = 9"); });
    Win(3);
    phone.Until("those of another device", [&] { return Draw()->Tickets() == 9; });
    EXPECT_EQ(OnServer(), 9);
    // These 120 wins would add 40 tickets to the 9, but the count stops at MaxTickets, and that
    // same number must reach the server.
    Win(3 * 40);
    EXPECT_EQ(Draw()->Tickets(), Draw()->MaxTickets());
    UntilState(EventStates::Complete);
    phone.Until("all tickets", [&] { return OnServer() == Draw()->MaxTickets(); });
    phone.logged.Take();
}
