/*
 * Drives a hot streak through won and lost levels, a kill, a merge of saved states and its end,
 * and a season pass from loading to ending. HotStreaks offers the streak on a bench and updates
 * the events once; its tests then call LevelEntered, LevelWon and LevelLost themselves instead of
 * playing. The saved state in events.PlayerState outlives a single event object, so a test can
 * make a second one and compare. The league test needs a phone and a server instead, as ranks and
 * prizes come from there.
 */
#include "EventBench.h"
#include "game/account/Phone.h"
#include "game/events/hotstreak/HotStreakEvent.h"
#include "game/events/seasonpass/SeasonPassEvent.h"
#include "game/hub/MetaGameHandler.h"

using enum GameProgressionMode;

namespace {
// Of 5, 10, 15, 20 and 30 points.
struct HotStreaks : EventBench {
    HotStreakEvent& streak = Offer<HotStreakEvent>("hot-streak", WithoutPacks);
    HotStreaks() { events.UpdateEvents(); }

    static void WithoutPacks(EventModel& entry) {  // none of them is on this device
        for (const char* pack : {"hamperFileNameRel", "towerFileNameRel", "ovenBackgroundFileNameRel"})
            entry.Content.componentViews[0]["data"][pack] = "";
    }
    // Plays one level at a time and notes by how much Collected grew, so two wins from the start
    // read "5 10 ".
    std::string Win(int levels) {  // gives the points of each
        std::string points;
        for (int i = 0; i < levels; ++i) {
            const int before = streak.Collected();
            streak.LevelEntered(Standard);
            streak.LevelWon(Standard);
            points += fmt::format("{} ", streak.Collected() - before);
        }
        return points;
    }
    int AtStake() {
        return Made<MetaGameHandler>().GetItemsToLose({WinLossRewardIconFlag::HotStreakEvent}).at(0).quantity;
    }
};
}

TEST_F(HotStreaks, BringMoreForEachWinInARowUntilALevelIsLost) {
    ASSERT_TRUE(streak.IsInState(EventStates::Active));
    EXPECT_EQ(Win(1), "5 ");
    // The win has already moved the streak to the second tier, but until the next level is entered
    // the amount is still the 5 just won.
    EXPECT_EQ(AtStake(), 5) << "was won";
    streak.LevelEntered(Standard);
    EXPECT_EQ(AtStake(), 10);
    // The first of these enters the open level once more, and its win still brings 10. Tiers count
    // from 0: the wins use tiers 1 to 4 and then stay at 4, with 30 points.
    EXPECT_EQ(Win(5), "10 15 20 30 30 ");
    // A level lost on the side map leaves the streak alone, while one lost at the end of content
    // breaks it. TierLastSeen keeps the 4 from before, and the next win starts at 5 again.
    streak.LevelLost(SideMap);
    EXPECT_EQ(streak.GetMultiplier(), 30);
    streak.LevelLost(EndOfContent);
    EXPECT_EQ(streak.TierLastSeen(), 4);
    EXPECT_EQ(Win(2), "5 10 ");
    EXPECT_EQ(EarnedInLevel().at("win_streak_comp_event_level"), 2);
    EXPECT_EQ(EarnedInLevel("side_map").at("win_streak_comp_event_level"), 0);

    streak.EndTime = streak.Now() - 1s;
    // After its end a win brings no points but still raises the tier, here from 2 to 3.
    EXPECT_EQ(Win(1), "0 ");
    EXPECT_EQ(streak.Tier(), 3);
}

TEST_F(HotStreaks, EndWithALevelThatAnEarlierRunHasLeft) {
    Win(2);
    streak.LevelEntered(Standard);
    const Ref<RewardPayoutCollectionHelper> payouts = RewardServices::Current().payouts;
    // The two runs differ in openLevels: the first still has the streak's level open, the second
    // knows of none and so takes the level for lost.
    EventSurroundings thisRun{.player = Project().Player, .payouts = payouts},
        nextRun{.player = Project().Player, .payouts = payouts};
    thisRun.openLevels->insert(streak.Id());
    // thisRun has to come first: both work on the same saved state, and the second run sets the
    // tier back to 0.
    for (auto [run, tier] : {std::pair(&thisRun, 2), std::pair(&nextRun, 0)})
        for (EventModel& entry : ServiceManager::Get<EventCalendar>()->AllEntries("en"))
            if (entry.ContentId == streak.Id()) {
                HotStreakEvent madeAnew(events, *run);
                madeAnew.UpdateData(streak.Type(), entry);
                madeAnew.Initialise();
                EXPECT_EQ(madeAnew.Tier(), tier);
            }
    EXPECT_EQ(streak.TierLastSeen(), 2);
}

TEST_F(HotStreaks, EndWithNoLevelThatWasLeftBeforeTheWinsOfAnotherDeviceAlsoAtTheHighestTier) {
    Win(5);
    streak.LevelEntered(Standard);
    const Json atKill = events.PlayerState.GetStateData();
    clock.skipped += 10s;
    Step();
    streak.LevelWon(Standard);  // as on the other device
    const Json onTablet = events.PlayerState.GetStateData();
    events.PlayerState.LoadStateData(atKill);
    EventSurroundings nextRun{.player = Project().Player, .payouts = RewardServices::Current().payouts};
    for (EventModel& entry : ServiceManager::Get<EventCalendar>()->AllEntries("en"))
        if (entry.ContentId == streak.Id()) {
            HotStreakEvent madeAnew(events, nextRun);
            madeAnew.UpdateData(streak.Type(), entry);
            madeAnew.Initialise();
            // With no open level in this run the streak counts as broken. The win from the tablet
            // is 10 seconds later and outweighs that. The tier was 4 before that win too, so its
            // number alone cannot tell that there was one.
            EXPECT_EQ(madeAnew.Tier(), 0);
            events.PlayerState.MergeStateData(onTablet);
            EXPECT_EQ(madeAnew.Tier(), 4);
        }
}

TEST_F(HotStreaks, ShowTheOldMultiplierUntilTheNewPointsHaveArrived) {
    Win(1);
    events.UpdateEvents();
    ASSERT_TRUE(streak.IsInState(RankedEvent::Registering));
    auto shown = [&] { return TextOf("eventMedallion multiplierText"); };
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return bool(Medallion()); }));
    // The multiplier is 10 by now, but the medallion starts with the value from before the win. A
    // loss is shown late as well: X10 stays until home is opened again.
    EXPECT_EQ(shown(), "X5");
    EXPECT_TRUE(WaitFor([&] { return shown() == "X10"; }));
    ASSERT_TRUE(BootFlowEnds());
    streak.LevelLost(Standard);
    EXPECT_EQ(shown(), "X10");
    OpenHome();
    EXPECT_TRUE(WaitFor([&] { return Medallion() && shown() == "X5"; }));
}

TEST_F(HotStreaks, AreRefusedWithoutPoints) {
    for (const Json& payload : {Json(), Json::object(), Json{{"WinstreakMultiplierTiers", Json::array()}}})
        EXPECT_THROW(Offer<HotStreakEvent>("hot-streak", [&](EventModel& entry) { entry.CustomPayload = payload; }),
                     DataError);
}

// The calendar may have another one on that day, so the test keeps to the one that it has started.
TEST(HotStreakLeague, PaysThePlaceOnceItIsFinal) {
    TestServer server;
    TemporaryFolder device;
    Phone phone{device, server};
    EventCalendar& calendar = *ServiceManager::Get<EventCalendar>();
    Ref<HotStreakEvent> streak;
    const auto started = calendar.StartNow("hot-streak", 60);
    phone.Until("its start", [&] {
        streak = Project().EventService->GetEarliestEventByType<HotStreakEvent>();
        return streak && streak->IsInState(EventStates::Active);
    });
    streak->ChangeCurrency(100'000);
    phone.Until("the place", [&] { return streak->Place() == 1; });
    EXPECT_TRUE(streak->IsInState(EventStates::Participant));
    // The first place cannot be claimed while the event runs; R1 appears once it is Ending.
    EXPECT_TRUE(streak->ClaimablePrizes().empty());

    const auto ended = calendar.EndNow("hot-streak");
    phone.Until("the final ranks", [&] { return streak->IsInState(EventStates::Ending); });
    ASSERT_EQ(streak->ClaimablePrizes(), std::vector<std::string>{"R1"});
    const int coins = Project().Player->Inventory.GetQuantity("Coin");
    const Task<> presenting = streak->PresentPrizes();
    // The presentation goes on until its popups are closed, so whichever is open is escaped each
    // time round.
    phone.Until("the hamper", [&] {
        if (RunningGame::CurrentPopup()) RunningGame::CurrentPopup()->Escape();
        return presenting.IsEnded();
    });
    EXPECT_EQ(Project().Player->Inventory.GetQuantity("Coin"), coins + 800);
    phone.Until("the end", [&] { return !streak || streak->IsInState(EventStates::Terminated); });
}

using SeasonPasses = EventBench;

TEST_F(SeasonPasses, HaveTiersWithTwoRewardsAndWaitForTheirContent) {
    auto& pass = Offer<SeasonPassEvent>("season-pass");
    const std::vector<SeasonPassTier>& tiers = pass.Tiers();
    ASSERT_EQ(tiers.size(), 5u);
    EXPECT_EQ(tiers[1].TotalCollectiblesToReachTier, 20);
    EXPECT_EQ(tiers[1].TotalCollectiblesToCompleteTier, 50);
    EXPECT_EQ(pass.Progress.TryGetReward(tiers[1].PremiumReward)->credits.at(0).quantity, 200);
    EXPECT_EQ(pass.Progress.TryGetReward(tiers[1].FreeReward)->credits.at(0).quantity, 1);
    events.UpdateEvents();
    EXPECT_TRUE(pass.IsInState(EventStates::Loading));

    pass.IsContentAvailable = [] { return true; };
    events.UpdateEvents();
    ASSERT_TRUE(pass.IsInState(EventStates::Active));
    // The second tier begins at 20, so this is exactly enough for the first. With its reward
    // unclaimed the pass stops in Ending when its time is over.
    pass.TryAddCollectibles(GmcEventCollectibleType::SeasonPassCollectibles, 20);
    pass.EndTime = pass.Now() - 1s;
    events.UpdateEvents();
    EXPECT_TRUE(pass.IsInState(EventStates::Ending)) << "the first tier is still to be claimed";
}
