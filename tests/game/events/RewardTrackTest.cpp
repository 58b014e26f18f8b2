/*
 * Follows a reward track from its start popup to its farewell. Collected lemons first wait as
 * unprocessed progress; when home can show the reward popup, they are turned into full tiers and
 * paid, and closing the popups leads on. The tests interrupt this path by a killed game, a busy
 * home or an end in the middle of a level, and check that nothing is lost or paid twice. The last
 * test holds for other events with a saved end as well.
 */
#include "EventBench.h"
#include "game/analytics/AnalyticsService.h"
#include "game/debug/cheats/LevelCheats.h"
#include "game/events/giveaway/GiveawayProgressionEvent.h"
#include "game/events/hotstreak/HotStreakEvent.h"
#include "game/events/levels/EventsInLevels.h"
#include "game/events/race/CompetitiveRaceEvent.h"
#include "game/events/rewardtrack/RewardTrackEvent.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/hub/MetaGameHandler.h"

namespace {
struct RewardTracks : EventBench {
    static constexpr auto mainPopup = "RewardTrackEventPopup", rewardPopup = "RewardTrackEventRewardHamperPopup";
    RewardTrackEvent& track = Offer<RewardTrackEvent>("reward-track");  // of 20, 30, 40, 50, ...

    // Joins without the popup: the saved flag alone changes nothing until the next update turns it
    // into the Participant state.
    void Join() {
        track.GetSavedDataOfType<RewardTrackEventSaveData>().Entered = true;
        events.UpdateEvents();
        ASSERT_TRUE(track.IsInState(EventStates::Participant));
    }
    int Rockets() { return Project().Player->Inventory.GetQuantity("PreGameBoostLineBomb"); }
    // Closes at most one popup per look and goes on until none is left, because closing one may
    // bring up the next.
    void Claim() {
        ASSERT_TRUE(WaitFor([&] {
            if (CurrentPopup()) CurrentPopup()->Escape();
            return !CurrentPopup();
        }));
    }
};
}

TEST_F(RewardTracks, AreJoinedByWhoeverSeesTheirStartOneAtATime) {
    OpenHome();
    ASSERT_TRUE(OpensByItself(mainPopup));
    EXPECT_EQ(TextOf("RewardTrackEventPopup objectiveDescription"), "Collect 20 lemons to fill the basket!");
    std::string openedFrom;
    // Subscribed when the popup already stands, so the signal caught here comes with its closing,
    // though it names the place that had opened it.
    Project().SignalBus->Subscribe<EventInteractionSignal>(
        &track, [&](const EventInteractionSignal& signal) { openedFrom = signal.Context; });
    ClosePopup();
    EXPECT_EQ(openedFrom, "MainPopup/EventStartedAutoPopup");
    EXPECT_TRUE(track.IsInState(EventStates::Participant));
    EXPECT_EQ(track.ObjectivesOnBoard().size(), 1u);
    EXPECT_TRUE(Offer<RewardTrackEvent>("reward-track-rockets").IsInState(EventStates::PreAnnouncement));
    Step();
    EXPECT_TRUE(events.GetEventById("reward-track-rockets")->IsInState(EventStates::Loading));
}

TEST_F(RewardTracks, TakeWhatAWonLevelHasBroughtAlsoAfterTheirEnd) {
    Join();
    OpenLevel("7");
    static_cast<EventsInLevels&>(*LevelServices::Current().events).ChangeCount(track, 12);
    const WinLoseItems atStake = Made<MetaGameHandler>().GetItemsToLose({WinLossRewardIconFlag::RewardTrackEvent});
    ASSERT_EQ(atStake.size(), 1u);
    // At least 12, not exactly 12: whatever the level itself adds does no harm.
    EXPECT_GE(atStake[0].quantity, 12);
    // The track ends after the lemons were gathered but before the win, which must still hand them
    // over.
    track.EndTime = track.Now() - 1s;
    LevelCheats::Win();
    EXPECT_TRUE(WaitFor([&] { return track.Unprocessed() >= 12; }, 60));
}

TEST_F(RewardTracks, PayEachTierOnceThoughAKilledGameShowsItAgain) {
    Join();
    // 55 lemons fill the tiers of 20 and 30 and leave 5 for the third. The first pays 50 coins,
    // the second a rocket, and both are in the inventory as soon as the popup stands, before
    // anything is claimed.
    track.SubmitObjectiveProgress(55);
    const int coins = Coins(), rockets = Rockets();
    OpenHome();
    ASSERT_TRUE(OpensByItself(rewardPopup));
    EXPECT_EQ(Coins(), coins + 50);
    EXPECT_EQ(Rockets(), rockets + 1);
    EXPECT_EQ(track.Unprocessed(), 0);
    Claim();
    ASSERT_TRUE(BootFlowEnds());

    // Puts the processed lemons back, as if the game had been killed before it saved that they
    // were done. Altogether 145 lemons fill four tiers (20 + 30 + 40 + 50 = 140), but the first
    // two are already paid, so the coins grow by 100 and the rockets stay.
    track.GetSavedDataOfType<QJBaseEventSaveData>().UnprocessedCollectibles[SharedEvent::CollectibleId] = 55;
    track.SubmitObjectiveProgress(90);  // two more tiers, of which the second pays 100 coins
    OpenHome();
    ASSERT_TRUE(OpensByItself(rewardPopup));
    EXPECT_EQ(Coins(), coins + 150);
    EXPECT_EQ(Rockets(), rockets + 1);
    Claim();
    EXPECT_TRUE(BootFlowEnds());
}

TEST_F(RewardTracks, PayWhenTheirPopupCanShowIt) {
    Join();
    track.SubmitObjectiveProgress(25);
    const int coins = Coins();
    // As long as this is held, home can't bring up a popup. Payment waits with it, so that the
    // player never gets coins without seeing why.
    auto busy = home.attention.Take("a test");
    OpenHome();
    Wait(8);
    EXPECT_EQ(Coins(), coins);
    busy.reset();
    OpenHome();  // which leaves the first one
    ASSERT_TRUE(OpensByItself(rewardPopup));
    EXPECT_EQ(Coins(), coins + 50);
}

TEST_F(RewardTracks, SayFarewellOnceAllIsPaid) {
    Join();
    track.SubmitObjectiveProgress(track.Tiers().MaxCurrency() + 7);
    OpenHome();
    ASSERT_TRUE(OpensByItself(rewardPopup));
    // Escape comes first in each look and the search for the button second, so the popup is
    // hurried along until the button is there.
    ASSERT_TRUE(WaitFor([&] { return CurrentPopup()->Escape(), ObjectIdentifier::Find("WatchAdButton"); }));
    Press("WatchAdButton");
    // Counted after the ad, so that the comparison concerns ClaimButton alone: it closes the
    // matter but pays nothing more.
    const int coins = Coins();
    Press("ClaimButton");
    ASSERT_TRUE(OpensByItself(mainPopup));
    EXPECT_EQ(Coins(), coins);
    EXPECT_EQ(TextOf("RewardTrackEventPopup wonLabel"), "The basket is full!\nWhat a picnic!");
    ClosePopup();
    EXPECT_TRUE(WaitFor([&] { return track.IsInState(EventStates::Terminated) && !Medallion(); }));
}

TEST_F(RewardTracks, AreReportedEachUnderItsName) {
    Join();
    track.ChangeCurrency(25, /*isToBeShown=*/false);
    const Json player = ServiceManager::Get<AnalyticsService>()->UserProperties();
    const std::string name = track.AnalyticName() + "_" + track.Id();
    EXPECT_EQ(player["reward_track_event_active"], Json::array({name}));
    // Progress is told within the current tier: 25 lemons are 20 for the first and 5 of 30 for the
    // second.
    EXPECT_EQ(player["reward_track_event_tier_progress"], PrintJson({{name, 5}}));
    EXPECT_EQ(player["reward_track_event_tier_goal"], PrintJson({{name, 30}}));
}

// Before and after are totals, the fills are counted within each tier. 95 is 20 + 30 + 40 and 5 of
// the fourth. All tiers together take 880, so the last, of 140, begins at 740: 870 stands at 130
// in it, and whatever exceeds 880 is cut. Even without progress one fill comes back, so there is a
// tier to show.
TEST_F(RewardTracks, FillOneTierAfterAnother) {
    const std::tuple<int, int, const char*> cases[] = {
        {0, 0, "1: 0 to 0 of 20; "},
        {8, 19, "1: 8 to 19 of 20; "},
        {0, 20, "1: 0 to 20 of 20; 2: 0 to 0 of 30; "},  // a tier that is just full shows the next
        {15, 95, "1: 15 to 20 of 20; 2: 0 to 30 of 30; 3: 0 to 40 of 40; 4: 0 to 5 of 50; "},
        {870, 1500, "12: 130 to 140 of 140; "},
        {880, 1500, "12: 140 to 140 of 140; "},
    };
    for (auto& [before, after, expected] : cases) {
        std::string fills;
        for (const TierFill& fill : track.Tiers().FillsBetween(before, after))
            fills += fmt::format("{}: {} to {} of {}; ", fill.tier, fill.from, fill.to, fill.objective);
        EXPECT_EQ(fills, expected);
    }
}

// ---- All types that remember their end ----

using EventsWithAnEnd = EventBench;

TEST_F(EventsWithAnEnd, GoOnAfterAStartWithAClockThatWasAhead) {
    SharedEvent* const offered[] = {&Offer<RewardTrackEvent>("reward-track"), &Offer<CompetitiveRaceEvent>("race"),
                                    &Offer<GiveawayProgressionEvent>("giveaway"), &Offer<HotStreakEvent>("hot-streak")};
    for (SharedEvent* event : offered) {
        // Both passes use the same saved data, and Initialise stands for a new start. The pass
        // with the clock 30 days ahead has to come first, since it leaves the memory of an end
        // that the second must overcome.
        for (auto [ahead, isOver] : {std::pair(30 * 24h, true), {0h, false}}) {
            clock.skipped = ahead;
            event->Initialise();
            event->Update();
            EXPECT_EQ(event->IsInState(EventStates::Terminated), isOver) << event->Id();
            event->GetSavedDataOfType<SavedDataEvent>().TerminationTime = event->StartTime + 1h;  // once it is right
        }
    }
}
