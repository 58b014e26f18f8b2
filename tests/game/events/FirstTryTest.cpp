/*
 * Tests ranked events, from the points of a single win to the prize for the final place. The tests
 * on the bench win levels after a chosen number of attempts and check points, texts, states and
 * the prizes of places directly on the event. The league tests run a phone against a test server,
 * where points have to travel to the leaderboard and back before a place is known. In both, the
 * event's state decides what comes next: points lead to registration, and the end of the event
 * leads to the prizes.
 */
#include "EventBench.h"
#include "EventPhone.h"
#include "game/events/firsttry/FirstTryCompletionEvent.h"
#include "game/events/firsttry/FirstTryCompletionEventMainPopup.h"
#include "game/events/hotstreak/HotStreakEvent.h"
#include "game/events/popups/BaseEventPopups.h"
#include "game/framework/widgets/ListView.h"
#include "game/level/LevelServices.h"

using enum GameProgressionMode;

namespace {
struct FirstTries : EventBench {
    FirstTryCompletionEvent& event = Offer<FirstTryCompletionEvent>("first-try");
    // The member above has already offered the event, so this update can make it active before a
    // test begins.
    FirstTries() { events.UpdateEvents(); }
    // Enters the level `attempts` times, wins it once and returns the difference, so points from
    // earlier calls do not count. The amount of 0 is not what gets added: without isExact the
    // event works out the points from the attempts.
    int Win(int attempts) {  // gives the points
        const int before = event.Collected();
        for (int i = 0; i < attempts; ++i) event.LevelEntered(Standard);
        event.LevelWon(Standard);
        event.TryAddCollectibles(GmcEventCollectibleType::FirstTryCompletionPoints, 0);
        return event.Collected() - before;
    }
};
}

using FirstTryLeague = EventPhone<FirstTryCompletionEvent>;

TEST_F(FirstTries, BringThePointsOfTheirAttempt) {
    ASSERT_TRUE(event.IsInState(EventStates::Active));
    // Four attempts or more bring the least, 5 points. The order matters too, as a win must start
    // the count afresh: if the first case carried over, the second would count three attempts and
    // bring 8, not 12.
    const std::pair<int, int> cases[] = {{1, 20}, {2, 12}, {3, 8}, {4, 5}, {9, 5}};
    for (auto [attempts, points] : cases) EXPECT_EQ(Win(attempts), points) << attempts;
    event.LevelEntered(SideMap);
    EXPECT_EQ(event.AttemptsCount(), 0);
    EXPECT_EQ(event.PointsFor(LevelSelectionUI::VeryHard, 2), 35);

    // One entry is counted now, and the panel speaks of the try after it: the second, with the
    // same 12 as in the case of two attempts above.
    event.LevelEntered(Standard);
    LevelServices::Current().events->ShowAttemptPanel(game.engine.Root());
    EXPECT_EQ(TextOf("FirstTryCompletionAttemptPanel title"), "Second try");
    EXPECT_EQ(TextOf("FirstTryCompletionAttemptPanel description"), "A win still brings 12 medals");
    // The end alone stops the points, without a call to UpdateEvents in between.
    event.EndTime = event.Now() - 1s;
    EXPECT_EQ(Win(1), 0);
    EXPECT_FALSE(LevelServices::Current().events->IsFirstTryCompletionRunning());
}

TEST_F(FirstTries, AreAnnouncedInTheWordsOfTheEvent) {
    event.Inbox.ConsumeAllNotifications();  // or it would open its start
    OpenIdleHome();
    event.StartTime = event.Now() + 90min;
    event.OpenPopup<BaseEventAnnouncingPopup>("Test")->Fill(
        {.description = "Sharpen your knives: {0} to go!", .started = "Now or never!"});
    EXPECT_EQ(TextOf("BaseEventAnnouncingPopup description"), "Sharpen your knives: 1h 30m to go!");
    ASSERT_TRUE(OpensByItself("BaseEventAnnouncingPopup"));
    // The open popup follows StartTime, so moving the start into the past swaps the countdown for
    // the other text without another Fill.
    event.StartTime = event.Now() - 1s;
    EXPECT_TRUE(WaitFor([&] { return TextOf("BaseEventAnnouncingPopup description") == "Now or never!"; }));
}

TEST_F(FirstTries, PayTheFirstTenPlaces) {
    std::string ids;
    // These places lie on both sides of the limits: 4 and 5 share R4, 6 to 10 share R5, and 0 and
    // 11 get nothing, which leaves a bare colon.
    for (int place : {0, 1, 3, 4, 5, 6, 10, 11})
        ids += fmt::format("{}:{} ", place, fmt::join(event.Prizes.IdsAt(place), "+"));
    EXPECT_EQ(ids, "0: 1:R1 3:R3 4:R4 5:R4 6:R5 10:R5 11: ");
}

// Whatever the type of its rules; a prize without any is for everybody.
TEST_F(EventBench, ThePrizesOfPlacesFollowTheirNumbers) {
    auto change = [](EventModel& entry) {
        for (auto& [group, parts] : entry.Content.components)
            for (Json& part : parts) {
                if (part["type"] == "goal-v3") part["data"]["rules"][0]["type"] = "place";
                if (part["rel"] == "R3") part["data"]["rules"] = Json::array();
                // With >= the goal has no upper end, so R2 goes to 2, 3, 128 and 129 alike, while
                // place 1 does not reach it.
                if (part["rel"] == "G2") part["data"]["rules"][0]["comparator"] = ">=";
            }
    };
    auto prizesOf = [](const RankedEvent& event) {
        std::string ids;
        for (int place : {0, 1, 2, 3, 128, 129})
            ids += fmt::format("{}:{} ", place, fmt::join(event.Prizes.IdsAt(place), "+"));
        return ids;
    };
    // Place 0 gets nothing at all, not even R3, which has lost its rules and goes to each of the
    // other places.
    EXPECT_EQ(prizesOf(Offer<FirstTryCompletionEvent>("first-try", change)),
              "0: 1:R1+R3 2:R2+R3 3:R2+R3 128:R2+R3 129:R2+R3 ");
    auto& streak = Offer<HotStreakEvent>("hot-streak", change);
    EXPECT_EQ(prizesOf(streak), "0: 1:R1+R3 2:R2+R3 3:R2+R3 128:R2+R3 129:R2+R3 ");
    // The ids are the same for 128 and 129, so the limit lies in what CreditsAt finds and not in
    // the rules.
    EXPECT_FALSE(streak.Prizes.CreditsAt(128).empty());
    EXPECT_TRUE(streak.Prizes.CreditsAt(129).empty()) << "its table shows none there";
}

TEST_F(FirstTries, KeepWhoeverWasTakenInBeforeTheEnd) {
    Win(1);
    // The points from the win make this update move the event from Active to Registering.
    events.UpdateEvents();
    ASSERT_TRUE(event.IsInState(RankedEvent::Registering));
    // A stored address is what marks the player as taken in. The update after the end must honour
    // it and move on to Participant, although the event was still registering when time ran out.
    event.GetSavedDataOfType<SavedDataTeamLeaderboard>().LeaderboardUrl = "my group";  // the answer came in a level
    event.EndTime = event.Now() - 1s;
    events.UpdateEvents();
    EXPECT_TRUE(event.IsInState(EventStates::Participant));
}

TEST_F(FirstTries, OfferAnotherTryWhileNoRanksCome) {
    event.Inbox.ConsumeAllNotifications();
    OpenIdleHome();
    auto popup = event.OpenPopup<FirstTryCompletionEventMainPopup>("Test");
    ASSERT_TRUE(OpensByItself("FirstTryCompletionEventMainPopup"));
    Ref<ListView> ranks = popup->Object().GetInChildren<ListView>();
    ranks->Object().Find("listRetry")->Get<Button>()->Press();
    EXPECT_TRUE(WaitFor([&] { return ranks->CurrentState() == ListView::State::Failed; }));
}

TEST_F(FirstTryLeague, PaysThePlaceOnceItIsFinal) {
    Await(calendar.StartNow("first-try", 60));
    UntilState(EventStates::Active);
    // isExact adds the amount as it stands, and it is high enough to lead the ranks, as the checks
    // of place 1 expect.
    Event()->TryAddCollectibles(GmcEventCollectibleType::FirstTryCompletionPoints, 100'000, {.isExact = true});
    UntilState(EventStates::Participant);
    // A refresh is not awaited, so each step asks again until the ranks hold the player with the
    // full score. Until then there may be no own entry, hence the null check.
    phone.StepUntil([&] {  // the server has the points
        (void)Event()->Board.Refresh();
        const ScoreModel* own = Event()->Leaderboard->LeaderboardRanksData.CurrentPlayerScore();
        return own && own->rankedScore == 100'000;
    });
    EXPECT_EQ(Event()->Place(), 1);
    EXPECT_GE(Event()->Rows().size(), 40u);
    EXPECT_EQ(Event()->Rows()[0].score, 100'000);
    // Being first is not enough, as nothing can be claimed while the event still runs.
    EXPECT_TRUE(Event()->ClaimablePrizes().empty());

    // Requests for ranks now fail, often enough that the repeated refreshes below do not use up
    // the failures before the rows are gone.
    server.Add({.route = "GET /player-scores/leaderboards", .times = 1000, .status = 404});
    phone.StepUntil([&] {
        (void)Event()->Board.Refresh();
        return !Event()->HasRows();
    });
    // The end lies in the past just for the IsFinal check. std::exchange keeps the real one, which
    // is put back before the event goes on.
    const DateTime end = std::exchange(Event()->EndTime, Event()->Now() - 1min);
    EXPECT_FALSE(Event()->Board.IsFinal());  // though ranks have come in the same second
    Event()->EndTime = end;
    server.With([](World& world) { world.troubles.clear(); });
    // The test has not asked for ranks again since the failures were cleared, so the place must
    // still be known without rows.
    EXPECT_GT(Event()->Place(), 0);

    // Event() searches by type and may find nothing once the league is over, so this Ref is kept
    // for the last step, which also accepts that it has become empty.
    const Ref<FirstTryCompletionEvent> league = Event();
    const auto ended = calendar.EndNow("first-try");
    UntilState(EventStates::Ending);
    ASSERT_EQ(Event()->ClaimablePrizes(), std::vector<std::string>{"R1"});
    const int coins = Project().Player->Inventory.GetQuantity("Coin");
    const Task<> presenting = Event()->PresentPrizes();
    // Closing whatever popup is in front gets the prize claimed. ClaimButton is looked for
    // afterwards, and the presentation ends only after it is pressed.
    phone.StepUntil([&] {
        CloseCurrentPopup();
        return Event()->ClaimablePrizes().empty();
    });
    phone.StepUntil([] { return ObjectIdentifier::Find("ClaimButton") != nullptr; });
    phone.Press("ClaimButton");
    phone.StepUntil([&] { return presenting.IsEnded(); });
    EXPECT_EQ(Project().Player->Inventory.GetQuantity("Coin"), coins + 600);
    phone.StepUntil([&] { return !league || league->IsInState(EventStates::Terminated); });
}

TEST_F(FirstTryLeague, SavesWhatNewsThePlayerHasSeenForHisOtherDevices) {
    Await(calendar.StartNow("first-try", 60));
    UntilState(EventStates::Active);
    // Opening this face shows nothing and just changes the saved data to a number that is easy to
    // find. The test itself never asks for a save, so OpenFace has to bring it about.
    const MedallionFace news = {
        .takeNews = [] { return true; },
        .open = [](auto&) { Event()->GetSavedDataOfType<FirstTryCompletionEventSaveData>().AttemptsCount = 77; }};
    OpenFace(*Event(), news, "Test");
    phone.Until("the server's copy", [&] {
        return server.With([](World& world) {
            // The saved data is JSON text inside a JSON dump, so its quotes are escaped and the
            // search needs a backslash before the quote.
            return world.db.Rows("SELECT data FROM player_states").dump().contains("AttemptsCount\\\":77");
        });
    });
}
