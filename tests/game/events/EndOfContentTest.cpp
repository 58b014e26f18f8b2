/*
 * Tests the league that begins once the last level is won and brings earlier levels back as
 * stages. QJEventService owns the event, whose weekly cycle decides when it runs, and each won
 * stage adds 5 to a progress that fills hampers. The first part checks the plain calculations of
 * cycles and levels, the second plays the league at home, and the third adds a server with a
 * ranked league and prizes. The last test continues an old save whose neighbours are simulated.
 * Time has to be moved and the event updated before a cycle can end.
 */
#include "EventBench.h"
#include "EventPhone.h"
#include "game/analytics/AnalyticsService.h"
#include "game/economy/rewards/RewardDepotModel.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/events/endofcontent/EndOfContentGMCEvent.h"
#include "game/events/endofcontent/QJEventService.h"
#include "game/framework/themes/ThemeManager.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/LevelServices.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "packages/ContentEngineService/ContentEngineService.h"

using enum GameProgressionMode;

// ---- Without a player ----

TEST(EventCycles, FollowEachOther) {
    const QJEventDefinition event = {.cycleStart = 100, .start = 100, .end = 170, .repeatCount = -1, .repeatTime = 100};
    // Each pair is a time and the start of the cycle expected for it. Before the first cycle the
    // first one is returned, 170 still belongs to the cycle from 100, and 171 already gets the one
    // from 200. For 1234 it is 1200, whose cycle lasts until 1270.
    const std::pair<int, int> cases[] = {{50, 100}, {100, 100}, {170, 100}, {171, 200}, {200, 200}, {1234, 1200}};
    for (auto [now, start] : cases) {
        EXPECT_EQ(EndOfContentCycle::At(event, now).start, start) << now;
        EXPECT_EQ(EndOfContentCycle::At(event, now).end, start + 70) << now;
    }
    EXPECT_TRUE(EndOfContentCycle::At(event, 169).Contains(169));
    // At() still returns the ending cycle at 170, but Contains leaves the end out, so the event is
    // not running at that moment.
    EXPECT_FALSE(EndOfContentCycle::At(event, 170).Contains(170)) << "it would begin and end without a pause";
}

// Lists the level of each stage in turn. A stage for which no level is found adds nothing, so an
// empty text means that there were none.
static std::string StagesOf(ReplayLevels levels, int count) {
    std::string text;
    for (int stage = 0; stage < count; ++stage)
        if (auto next = levels.At(stage)) text += fmt::format("{} ", next->level);
    return text;
}

TEST(ReplayedLevels, ComeInTheSameOrderForEverybody) {
    LevelLibrary library;
    library.Load(R"([{"id": "A"}, {"id": "B"}, {"id": "C"}, {"id": "D"}, {"id": "E"}, {"id": "F"}, {"id": "G"},
                     {"id": "H"}, {"id": "I"}])");
    QJEventDefinition event = {
        .eocMinLevel = 1, .eocBlacklistIds = {"C"}, .eocBlacklistNumbers = {4}, .ignoreRecentAmountOfLevels = 2};
    // Levels 2, 5, 6, 7 and 8 remain: 1 is not above the minimum, 3 and 4 are excluded and 9 lies
    // beyond the limit of 8. All five are played before one returns, and a level does not come
    // back within two stages.
    EXPECT_EQ(StagesOf({event, 8, library, 7, nullptr}, 10), "5 2 6 7 8 2 5 6 7 8 ");
    // Another start value gives another order, but the same one on every device, so these exact
    // texts must not change.
    EXPECT_EQ(StagesOf({event, 8, library, 8, nullptr}, 5), "6 2 5 8 7 ");

    // One easy stage comes first, then hard and easy ones take turns. Without the excluded 4 and
    // the unreachable 9, the easy levels are 2 and 5 and the hard ones 7 and 8.
    const EndOfContentEventData rhythm = {
        .easyLevels = {2, 4, 5},
        .hardLevels = {7, 8, 9},
        .introLevelsDifficulties = {EocLevelDifficulty::Easy},
        .loopingLevelsDifficulties = {EocLevelDifficulty::Hard, EocLevelDifficulty::Easy}};
    EXPECT_EQ(StagesOf({event, 8, library, 7, &rhythm}, 6), "5 7 2 8 5 7 ");

    // Six recent levels are to be avoided, but only five can be played. The result is no level at
    // all rather than a repetition.
    event.ignoreRecentAmountOfLevels = 6;
    EXPECT_EQ(StagesOf({event, 8, library, 7, nullptr}, 3), "");
}

// ---- At home ----

namespace {
struct EndOfContentLeague : EventBench {
    QJEventService& events = Made<QJEventService>();
    // Taken once for each test. Tests that refresh the event pool ask for EndOfContent() again
    // instead of using this reference.
    EndOfContentEvent& league = *events.EndOfContent();
    Player& player = *Project().Player;

    // Reports a win directly, without a board being played.
    void WinLevel() { Made<MetaGameHandler>().LevelWon(Standard); }
    // Level 100 is the last one. The Step lets the game notice the new level before the win is
    // reported.
    void WinLastLevel() {
        player.SetLevelToPlay(100);
        Step();
        WinLevel();
        player.SetLevelToPlay(101);
        player.Model<MetaProgressModel>()->LevelRewardProgression = 101;  // or a gift would open first
    }
    // Leaves the welcome popup open. Tests that go on at home call CloseWelcome first.
    void EnterLeague() {
        WinLastLevel();
        OpenHome();
        EXPECT_EQ(TextOf("playLevel"), "Stage 1");
        ASSERT_TRUE(OpensByItself("EndOfContentStartPopup"));
    }
    void CloseWelcome() {
        ClosePopup();
        ASSERT_TRUE(BootFlowEnds());
    }
    int CountHampers() {  // what an ad adds to one has no number
        return int(std::ranges::count_if(player.Model<RewardDepotModel>()->Rewards,
                                         [](const Reward& reward) { return reward.set > 0; }));
    }
};
}

TEST_F(EndOfContentLeague, BringsEarlierLevelsBackAfterTheLastOne) {
    // A win one level before the last must not start the league.
    player.SetLevelToPlay(99);
    Step();
    WinLevel();
    EXPECT_FALSE(league.IsVisible());
    EnterLeague();
    EXPECT_EQ(Project().ThemeManager->GetThemeId(), "eoc");
    EXPECT_TRUE(Find("terraceTable"));
    CloseWelcome();
    EXPECT_EQ(TextOf("playLevel"), "Stage 1");
    EXPECT_EQ(LevelServices::Current().CurrentProgression(), EndOfContent);

    std::set<int> levels;
    for (int stage = 0; stage < 8; ++stage) {
        EXPECT_EQ(league.GetLevelNumber(false), stage + 1);
        levels.insert(player.LevelToPlay());
        WinLevel();
        // Stands for the usual step to the next level after a win. Within the league the stage
        // decides what is played, and the reached level stays at 101.
        player.SetLevelToPlay(player.LevelToPlay() + 1);  // which changes nothing
    }
    EXPECT_EQ(levels.size(), 8u);
    // The ten lowest levels are not brought back.
    EXPECT_GT(*levels.begin(), 10);
    EXPECT_EQ(player.ReachedLevel(), 101);
    // Eight stages at 5 each make 40. The win of level 100 itself does not count.
    EXPECT_EQ(league.GetProgress(), 40);
    EXPECT_EQ(league.TryGetWonTrophies(), 5);
}

TEST_F(EndOfContentLeague, BeginsWithTheGiftThatWasStillWaiting) {
    // A gift earned before the league is waiting already. It must open after the welcome instead
    // of being lost.
    Made<RewardManager>().CreateLevelReward(100);
    EnterLeague();
    CurrentPopup()->Escape();
    EXPECT_TRUE(OpensByItself("LevelRewardHamperPopup"));
}

TEST_F(EndOfContentLeague, TellsReportedPlayersFromMutedOnesAndShowsTheTrophiesOfItsTable) {
    auto& ranked = Offer<EndOfContentGMCEvent>("chef-league");
    // The profile claims 3 trophies while the table has 25, so the popup shows which of the two it
    // uses. The flag replaces the player's name in the row.
    const Json profile = {{"display-name", "Rude"}, {"flagged", true}, {"trophies", 3}};
    ranked.Leaderboard->LeaderboardRanksData = {
        TaskWrapperResult::Succeeded, {{.player = "/players/p1", .playerProfile = profile, .rankedScore = 25}}};
    EXPECT_EQ(ranked.Rows().at(0).name, "Reported name");
    OpenHome();
    ranked.Rows().at(0).actions.at(0).run();
    EXPECT_EQ(TextOf("PlayerProfilePopup trophyText"), "25");
}

TEST_F(EndOfContentLeague, WelcomesThePlayerAtHisNextVisitIfHeLeavesBefore) {
    WinLastLevel();
    OpenHome();
    // The intro is done but the welcome has not been closed. Opening home again stands for the
    // next visit, which has to make up for it.
    ASSERT_TRUE(WaitFor([&] { return league.IsVisible() && !league.NeedsIntro(); }));
    OpenHome();
    EXPECT_TRUE(OpensByItself("EndOfContentStartPopup"));
    EXPECT_FALSE(league.NeedsWelcome());
}

TEST_F(EndOfContentLeague, FillsItsRingUpToHampersThatArePaidOnce) {
    EnterLeague();
    CloseWelcome();
    for (int i = 0; i < 7; ++i) WinLevel();  // so he has passed two steps
    const int rewards = CountHampers();
    Press("VIPLeagueButton");
    ASSERT_TRUE(OpensByItself("EndOfContentRewardHamperPopup"));
    EXPECT_GT(CountHampers(), rewards);
    // Two steps were passed and the popup has paid the first, so exactly one claim is left. The
    // one after it returns nothing.
    EXPECT_NE(league.ClaimReward(), std::nullopt);
    EXPECT_EQ(league.ClaimReward(), std::nullopt);

    std::string steps;
    // Seven wins have brought the progress to 35. Each round notes the progress if a hamper can be
    // claimed, claims it and wins again, so every step appears once: at 60 and then every 40.
    for (int stage = 7; stage < 40; ++stage) {
        if (league.CanClaimProgressReward()) steps += fmt::format("{} ", league.GetProgress());
        (void)league.ClaimReward();
        WinLevel();
    }
    EXPECT_EQ(steps, "60 100 140 180 ");
}

TEST_F(EndOfContentLeague, EndsWithItsWeekAndBeginsAnew) {
    EnterLeague();
    CloseWelcome();
    for (int i = 0; i < 7; ++i) WinLevel();  // which fill the ring twice, and he leaves its hampers for the next day
    const int rewards = CountHampers();
    clock.skipped += 7 * 24h;
    Project().GameTime.frame = -1;  // so that the time passes before home can end the league, as in a level
    league.Update();
    // Both unclaimed hampers are paid when the cycle ends, so they do not depend on a visit during
    // its week.
    EXPECT_EQ(CountHampers(), rewards + 2) << "another device may end it first";
    ASSERT_TRUE(WaitFor([&] { return !league.IsVisible() && HomePage().BootFlowCompleted(); }));
    EXPECT_TRUE(WaitFor([&] { return TextOf("playLevel") == "Level 100"; }));
    EXPECT_TRUE(WaitFor([&] { return TextOf("levelRewardHUD unlockLevelText") == "Open!"; }));
    EXPECT_EQ(Project().ThemeManager->GetThemeId(), "kitchen");
    EXPECT_EQ(league.GetProgress(), 0);
    // The new cycle is already running, but the league stays hidden and the progress empty until
    // the next win opens it.
    EXPECT_TRUE(league.IsActive());
    WinLevel();
    EXPECT_TRUE(OpensByItself("EndOfContentStartPopup"));
}

TEST_F(EndOfContentLeague, PaysABrokenSaveOnlySomeOfItsHampers) {
    EnterLeague();
    CloseWelcome();
    // At one hamper for every 40, this value would stand for about 25 million of them. Payment
    // stops at 200, and the later updates must not add another 200.
    player.Model<EventProgressModel>()->SetProgress("EndOfContent", 1e9f);
    clock.skipped += 7 * 24h;
    Project().GameTime.frame = -1;  // so that the time passes before home can end the league
    const int rewards = CountHampers();
    for (int frame = 0; frame < 3; ++frame) league.Update();
    EXPECT_EQ(CountHampers(), rewards + 200);
}

TEST_F(EndOfContentLeague, PausesUntilTheNextWeekWhenItEndsEarly) {
    EnterLeague();
    CloseWelcome();
    // Ending early closes the current cycle only. The league stays inactive until the next week
    // begins.
    league.End();
    Step();
    EXPECT_FALSE(league.IsActive());
    clock.skipped += 7 * 24h;
    EXPECT_TRUE(WaitFor([&] { return league.IsActive(); }));
}

TEST_F(EndOfContentLeague, KeepsItsLastRepeatWhenItEndsEarly) {
    // Allows a single repeat. The pool has to be refreshed before the event reads the override.
    player.Model<EventProgressModel>()->SetOverride("EndOfContent", "rep", 1);
    events.RefreshEventPool();
    const Ref<EndOfContentEvent> limited = events.EndOfContent();
    // The first early end must still leave the one repeat for the following week. After the second
    // there is nothing left, and the league stays inactive.
    for (bool comesAgain : {true, false}) {
        ASSERT_TRUE(WaitFor([&] { return limited->IsActive(); }));
        limited->End();
        clock.skipped += 7 * 24h;
        Wait(1);
        EXPECT_EQ(limited->IsActive(), comesAgain);
    }
}

// ---- With a server ----

namespace {
// League() looks the event up on each call, because PassWeek refreshes the pool and a kept
// reference could be that of the earlier event.
struct EndOfContentWeek : EventPhone<EndOfContentGMCEvent, ServerOnWednesday> {
    Player& player = *Project().Player;
    static Ref<EndOfContentEvent> League() { return Made<QJEventService>().EndOfContent(); }
    // Waits until the named popup has come to rest and escapes each other one that has. A popup
    // still moving is left alone until a later pass.
    void UntilOpen(const std::string& name) {  // other events have popups, too
        phone.Until(name, [&] {
            Ref<AbstractPopupController> popup = CurrentScene().PopupManager->CurrentPopup();
            if (!popup || !popup->IsAtRest()) return false;
            if (popup->Object().name == name) return true;
            popup->Escape();
            return false;
        });
    }
    void Win() { Made<MetaGameHandler>().LevelWon(Standard); }
    // The welcome opens before the server's league is known, so this also waits until the event
    // has one attached.
    void EnterLeague() {
        Win();
        player.SetLevelToPlay(101);
        UntilOpen("EndOfContentStartPopup");
        CloseCurrentPopup();
        phone.Until("its league", [] { return League()->League() != nullptr; });
    }
    // The server's clock and the game's must move by the same week, or they would disagree on
    // which league runs. Then the pool is refreshed, the new content is fetched, and the events
    // are built from it, in this order.
    void PassWeek() {
        constexpr Duration week = 7 * 24h;
        server.AdvanceClock(week);
        TimeUtils::SetDebugTimeOffset(std::chrono::duration_cast<std::chrono::seconds>(week).count());
        Made<QJEventService>().RefreshEventPool();  // as in a run that begins only then
        Await(ServiceManager::Get<ContentEngineService>()->FetchNow());
        Project().EventService->RefreshEventsFromContentEngine();
    }
};
}

TEST_F(EndOfContentWeek, EndsWithTheResultAndOnePrizeAndTheNextOneFollows) {
    RunningGame::HaveGifts();
    player.Model<MetaProgressModel>()->LevelRewardProgression = 101;
    phone.Reach(100);
    EnterLeague();
    const std::string running =
        PrintJson(ServiceManager::Get<AnalyticsService>()->UserProperties()["event_identifier_list"]);
    // Analytics know the league by the server's name alone, so one league is not counted as two.
    EXPECT_TRUE(running.contains("VipLeague") && !running.contains("EndOfContent")) << running;
    const Ref<EndOfContentGMCEvent> first = League()->League();
    Win();
    EXPECT_EQ(first->Collected(), 5);
    // Added to the 5 from the win, this makes the 100,005 for which the loop below waits. It
    // refreshes the table repeatedly, since the server may not have ranked the score yet.
    first->AddProgress(100'000);
    phone.Until("the first place", [&] {
        (void)first->Board.Refresh();
        const ScoreModel* own = first->Leaderboard->LeaderboardRanksData.CurrentPlayerScore();
        return own && own->rankedScore == 100'005;
    });
    EXPECT_EQ(League()->RankText(), "#1");

    const int coins = player.Inventory.GetQuantity("Coin");
    PassWeek();
    UntilOpen("EndOfContentLeaderboardPopup");
    phone.Until("its prize", [&] {
        CloseCurrentPopup();
        return first->ClaimablePrizes().empty();
    });
    phone.Touch("ClaimButton");
    // The reference becomes empty if the finished league is removed, which counts as its end as
    // well.
    phone.Until("the end", [&] { return !first || first->IsInState(EventStates::Terminated); });
    // Exactly 1000 coins for the first place: a prize paid twice would show here.
    EXPECT_EQ(player.Inventory.GetQuantity("Coin"), coins + 1000);

    phone.Until("the end of its cycle", [] {
        CloseCurrentPopup();
        return !League()->IsVisible();
    });
    EXPECT_TRUE(Made<RewardManager>().HasUnredeemedLevelReward()) << "the hamper that its trophies have filled";
    EnterLeague();
    EXPECT_NE(League()->League(), first);
    EXPECT_EQ(League()->GetProgress(), 0);
}

TEST_F(EndOfContentWeek, AGameThatStayedOpenGoesOnInTheLeagueThatAnotherDeviceHasEntered) {
    RunningGame::HaveGifts();
    phone.Reach(100);
    EnterLeague();
    Win();
    const Ref<EndOfContentGMCEvent> first = League()->League();
    // Cycle times are in seconds, and a week has 7 * 86,400 = 604,800 of them.
    const std::int64_t nextStart = League()->Cycle().start + 7 * 86400;
    server.AdvanceClock(7 * 24h);
    // Unlike in PassWeek, the pool is not refreshed, because this game has been running all the
    // time.
    TimeUtils::SetDebugTimeOffset(7 * 86400);
    auto& progress = *player.Model<EventProgressModel>();  // as the other device's save has it
    progress.SetOverride("EndOfContent", EventProgressModel::CycleStart, nextStart);
    progress.SetOverride("EndOfContent", "end", nextStart + 7 * 86400);
    // The other device has already made progress in the new cycle. Joining it must keep these 40
    // instead of starting from 0.
    progress.SetProgress("EndOfContent", 40);
    Await(ServiceManager::Get<ContentEngineService>()->FetchNow());
    Project().EventService->RefreshEventsFromContentEngine();
    phone.Until("the next league", [&] {
        CloseCurrentPopup();
        return League()->League() && League()->League() != first;
    });
    EXPECT_TRUE(League()->IsVisible());
    EXPECT_EQ(League()->GetProgress(), 40);
}

// ---- A cycle that began before the server had leagues ----

TEST_F(EndOfContentLeague, GoesOnWithTheNeighboursOfAnOldSave) {
    player.SetLevelToPlay(101);
    player.Model<MetaProgressModel>()->LevelRewardProgression = 101;
    // The start is that of the current cycle, otherwise the save would count as one from a past
    // week. It holds no server league, so the neighbours are simulated.
    FromJson(ParseJson(fmt::format(R"({{"Progress": {{"EndOfContent": 2000}}, "Overrides": {{"EndOfContent":
                 {{"act": "True", "vis": "True", "see": "7", "pla": "2000", "sta": "{}"}}}}}})",
                                   league.Cycle().start)),
             *player.Model<EventProgressModel>());
    clock.skipped += 72h;
    events.RefreshEventPool();
    const Ref<EndOfContentEvent> old = events.EndOfContent();
    ASSERT_TRUE(old->IsSimulated());
    const std::vector<EventPlayer> players = old->GetLeaderboard().Players;
    ASSERT_EQ(players.size(), 50u);
    std::string others;  // saves remember no more than the seed
    // Leaves out the first row and takes the three after it. Names and scores must come out the
    // same on each run, or the neighbours of a saved league would change.
    for (const EventPlayer& each : players | std::views::drop(1) | std::views::take(3))
        others += fmt::format("{} {}, ", each.Profile.displayName, each.CurrentScore);
    EXPECT_EQ(others, "Rosemary Sugar 40, Minty Spoon 30, Crumble Grater 25, ");

    OpenIdleHome();
    ASSERT_TRUE(WaitFor(
        [] { return Project().ThemeManager->GetThemeId() == "eoc" && HomeServices::Current().attention.IsFree(); }));
    Press("VIPLeagueButton");
    ASSERT_TRUE(OpensByItself("SimulatedLeaguePopup"));
    ClosePopup();

    const int coins = Coins();
    // With the 72 hours from above this makes a full week, so the cycle is over wherever in it the
    // test began.
    clock.skipped += 96h;
    ASSERT_TRUE(OpensByItself("SimulatedLeaguePopup"));
    CurrentPopup()->Escape();
    // Escapes every popup that follows and stops only when none is open and the coins have
    // arrived.
    EXPECT_TRUE(WaitFor([&] {
        if (CurrentPopup()) CurrentPopup()->Escape();
        return !CurrentPopup() && Coins() > coins;
    }));
    EXPECT_EQ(Coins(), coins + 1000);
    // The old table is dropped with its cycle. The event itself goes on, and its next cycle is no
    // longer simulated.
    EXPECT_FALSE(player.Model<EventProgressModel>()->HasLeaderboard());
    EXPECT_TRUE(old->IsActive());
    EXPECT_FALSE(old->IsSimulated());
}
