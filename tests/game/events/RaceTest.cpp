/*
 * Checks the race against rivals on three levels. The first tests call the ranking directly, with
 * a handmade board and a race record; the next ones offer the event on the bench and feed its
 * leaderboard; the last ones run a whole phone against a test server. Points flow the same way
 * throughout: a racer's score is what he has gained since he joined, cut at the goal, and the
 * places, prizes and chests follow from it. Saved records are also read and written without any
 * event.
 */
#include "EventBench.h"
#include "EventPhone.h"
#include "game/events/race/RacePopups.h"

namespace {
struct Races : EventBench {
    static constexpr int goal = 5;
    std::vector<ScoreModel> board = {Row("me", 3, true), Row("a", 10), Row("b", 20), Row("c", 30), Row("d", 40)};
    CompetitiveRaceSaveData race;

    // The path before the name is needed because PlayerId() yields only the part after it, by
    // which RowOf finds the row.
    static ScoreModel Row(const std::string& player, int score, bool isOwn = false) {
        return {.player = "/players/" + player, .rankedScore = score, .currentPlayer = isOwn};
    }
    // The player must be on the board: the result of the search is dereferenced without a check,
    // so a row that a test has erased can't be asked for.
    ScoreModel& RowOf(const std::string& player) {
        return *std::ranges::find(board, player, [](const ScoreModel& row) { return row.PlayerId(); });
    }
    // "me 1 (5)": the place, and the points.
    std::string Ranks(int collected, int now) {
        // The map sorts by player and not by place. That is why the tests can look for neighbours
        // such as "b 1 (5) c 3 (1)" and expect "a " at the front even when a is last.
        std::map<std::string, std::string> ranks;
        const std::vector<Racer> racers = Racers::Rank(race, board, collected, goal, now);
        for (const Racer& racer : racers)
            ranks[racer.PlayerId] = fmt::format("{} {} ({})", racer.PlayerId, racer.Rank, racer.Score);
        std::string text = Racers::IsDecided(racers, goal) ? "decided: " : "";
        for (auto& [player, rank] : ranks) text += rank + " ";
        return text;
    }
};
}

// With a goal of 5, b rises from 20 to 29 and is cut from 9 points to 5, while c gets 31 - 30 = 1.
// The player's own points come from the collected number and not from his row: he joined with 4,
// so 5 collected make 1 point and 9 make 5.
TEST_F(Races, AreRunWithWhatEachHasWonSinceHeJoined) {
    Racers::AddTo(race, board, 4);  // one point more than the server knows
    ASSERT_EQ(race.Participants.size(), 5u);
    EXPECT_EQ(race.Participants[0].Id, "me");
    EXPECT_TRUE(Ranks(4, 100).contains("me 1 (0)"));
    RowOf("b").rankedScore = 29;
    RowOf("c").rankedScore = 31;
    EXPECT_TRUE(Ranks(5, 200).starts_with("a ")) << Ranks(5, 200);
    EXPECT_TRUE(Ranks(5, 200).contains("b 1 (5) c 3 (1)")) << Ranks(5, 200);
    EXPECT_TRUE(Ranks(5, 200).contains("me 2 (1)"));
    RowOf("d").rankedScore = 45;
    // Both b and d have 5 points now, but b was already ranked with them at 200 and d only at 300.
    // The times passed to Ranks must therefore grow from step to step.
    EXPECT_TRUE(Ranks(5, 300).contains("b 1 (5)")) << "who was there first stays ahead";
    EXPECT_EQ(Ranks(9, 400).substr(0, 9), "decided: ");
    EXPECT_TRUE(Ranks(9, 400).contains("me 3 (5)"));
}

// The player has 7 - 3 = 4 points and never reaches the goal. Two rivals with 5 leave the third
// place open; c, whose 7 are cut to 5, takes it and decides the race.
TEST_F(Races, AreLostWhenThreeOthersHaveArrived) {
    Racers::AddTo(race, board, 3);
    for (const char* player : {"a", "b"}) RowOf(player).rankedScore += 5;
    EXPECT_FALSE(Ranks(7, 100).starts_with("decided"));
    RowOf("c").rankedScore += 7;
    EXPECT_TRUE(Ranks(7, 200).starts_with("decided"));
    // A racer who has vanished from the board must vanish from the ranks too, although the race
    // record still began with him.
    std::erase_if(board, [](const ScoreModel& row) { return row.PlayerId() == "b"; });
    EXPECT_FALSE(Ranks(7, 300).contains("b "));
}

TEST_F(Races, SayThatALevelHasEarnedNothingWhileNoneIsRun) {
    auto& event = Offer<CompetitiveRaceEvent>("race");
    LevelAccountData level;
    LevelReport report = {level, level.Earned};
    event.AddToLevelReport(report);
    // The zero has to be written, not just left out: at() would fail if the report had no such
    // entry.
    EXPECT_EQ(level.Earned.at("comp_race_event_trophies"), 0);
}

TEST_F(Races, PayEachPlaceOnceAndGoOn) {
    auto& event = Offer<CompetitiveRaceEvent>("race");
    // The ranks have to be there before the start, since the race takes its rivals from them: four
    // rows and the player make the five racers.
    event.Leaderboard->LeaderboardRanksData = {TaskWrapperResult::Succeeded, board};
    EXPECT_TRUE(event.Text("raceInfoLabelRel")
                    .starts_with("<sprite name=\"" + event.Picture("CollectableIconGlyphmeshImageRel") + "\"> "));
    EXPECT_TRUE(event.CanStartRace());
    EXPECT_TRUE(event.StartRace().empty());  // only later races begin with a gift
    EXPECT_FALSE(event.CanStartRace());
    EXPECT_EQ(event.Race.Racers().size(), 5u);
    EXPECT_EQ(event.PrizeAt(1).front().quantity, 200);
    EXPECT_TRUE(event.PrizeAt(4).empty());
    EXPECT_FALSE(event.HasUnclaimedRewards());
}

TEST_F(Races, CountOnlyWhatIsWonAfterTheirStart) {
    auto& event = Offer<CompetitiveRaceEvent>("race");
    auto& ranks = event.Leaderboard->LeaderboardRanksData;
    ranks = {TaskWrapperResult::Succeeded, board};
    event.StartRace();
    // Raises every row, then tells the event that its board has changed, as new ranks would. The
    // sum of the wins matters: after the start the rows go up by 2, 3 and 11.
    auto pointsAfter = [&](int wins) {  // of a rival, with the next ranks
        for (ScoreModel& row : ranks.scores) row.rankedScore += wins;
        event.Board.Changed.Raise();
        return event.Race.Racers().back().Score;
    };
    // The first ranks after the start only set the point from which a rival counts, so his 2 wins
    // bring nothing. The next one brings 1, and 8 more would make 9 but stop at the goal.
    EXPECT_EQ(pointsAfter(2), 0) << "the ranks at the start were old";
    EXPECT_EQ(pointsAfter(1), 1);
    EXPECT_EQ(pointsAfter(goal + 3), goal);
    event.Race.SetScore(event.Race.Racers().back().PlayerId, 2);
    EXPECT_EQ(event.Race.Racers().back().Score, 2) << "testers can set anybody back";
}

TEST_F(Races, ShowWhatTheFinalPlaceOfEachRacerBrings) {
    auto& event = Offer<CompetitiveRaceEvent>("race");
    event.Leaderboard->LeaderboardRanksData = {TaskWrapperResult::Succeeded, board};
    event.Inbox.ConsumeAllNotifications();
    OpenIdleHome();
    event.StartRace();
    event.OpenMainPopup("Test");
    ASSERT_TRUE(OpensByItself("CompetitiveRaceEventMainPopup"));
    // Gives the number of prizes in a lane and the text of the first, so "2: 200" is two prizes
    // led by 200.
    auto prizesOn = [&](const char* lane) {
        const auto prizes = Find(lane)->Find("lanePrizes")->GetAll<RewardView>(false);
        return fmt::format("{}: {}", prizes.size(), prizes.empty() ? "" : prizes[0]->quantityText->text);
    };
    // Lanes belong to racers and not to places. The second racer arrives first and gets the first
    // prize in lane2; the player arrives after him and sees the smaller one in lane1.
    event.Race.SetScore(event.Race.Racers()[1].PlayerId, goal);
    EXPECT_TRUE(WaitFor([&] { return prizesOn("lane2") == "2: 200"; })) << prizesOn("lane2");
    event.Race.SetScore("me", goal);
    EXPECT_TRUE(WaitFor([&] { return prizesOn("lane1") == "1: 100"; })) << prizesOn("lane1");
}

TEST_F(Races, OweAResultAndAChestOfTheirOwn) {
    auto& event = Offer<CompetitiveRaceEvent>("race");
    using enum CompetitiveRaceState;
    const int coins = Coins();
    event.Saved().RaceDataArray = {
        {.State = Won, .RankWhenRaceWon = 1}, {.State = Won, .RankWhenRaceWon = 1}, {.State = Active}};
    event.Saved().CurrentRaceIndex = 2;
    event.Saved().HasShownRaceCompletedPopup = false;  // here, though another device has gone on
    int opened = 0;
    // Each claim must settle one race, or UnclaimedRace would keep offering the same one; the
    // bound of 5 ends the loop in that case. Two first places have to bring more than a single
    // 200.
    for (; event.UnclaimedRace() && opened < 5; ++opened) EXPECT_TRUE(event.Chest().Claim(&event, RewardType::eAny));
    EXPECT_EQ(opened, 2);
    EXPECT_GT(Coins(), coins + 200);
    EXPECT_FALSE(event.HasResultToShow());
}

// Two layouts of the same race. In the first, participants are an object keyed by id, missing
// races are null and claims stand in RewardSaveData; in the second, participants are a list and
// the claim is a flag of the race. Both must give equal answers, and writing always produces the
// keyed form.
TEST(RaceRecords, AreReadAsTheyAreAndAsTheyWere) {
    const char* records[] = {
        R"({"SubmittedScoreToLeaderboard": false, "CurrentRaceIndex": 1, "RaceDataArray": [{"RaceIndex": 0, "Participants":
            {"me": {"Id": "me", "ScoreOffset": 7, "IsCurrentPlayer": true, "LastScoreUpdateUtcTime": 9}}, "State": 2,
            "RankWhenRaceWon": 3}, null, null], "HasShownEventCompletedPopup": false, "HasShownRaceCompletedPopup": true,
            "RewardSaveData": {"0": "R1"}, "LastShownEntries": {"me": {"Rank": 3, "Score": 5}}, "CanBeTerminated": false})",
        R"({"CurrentRaceIndex": 1, "RaceDataArray": [{"Participants": [{"Id": "me", "ScoreOffset": 7, "IsCurrentPlayer": true,
            "Score": 5, "LastScoreUpdateUtcTime": 9}], "State": 2, "RankWhenRaceWon": 3, "IsRewardClaimed": true}],
            "HasShownRaceCompletedPopup": true, "HasShownEventCompletedPopup": false,
            "LastShownEntries": {"me": {"Rank": 3, "Score": 5}}})"};
    for (const char* stored : records) {
        CompetitiveRaceEventSaveData saved;
        FromJson(ParseJson(stored), saved, {.enumNumbers = true});
        ASSERT_TRUE(saved.RaceAt(0));
        // Null in the first record and beyond the end of the list in the second: both have to read
        // as no race.
        EXPECT_EQ(saved.RaceAt(1), nullptr);
        EXPECT_EQ(saved.RaceAt(0)->RankWhenRaceWon, 3);
        EXPECT_EQ(saved.RaceAt(0)->Participants.at(0).ScoreOffset, 7);
        EXPECT_TRUE(saved.IsRewardClaimed(0));
        EXPECT_EQ(ToJson(saved)["RaceDataArray"][0]["Participants"]["me"]["ScoreOffset"], 7);
    }
}

TEST_F(Races, BeginAnewWhereATesterWants) {
    auto& event = Offer<CompetitiveRaceEvent>("race");
    event.Leaderboard->LeaderboardRanksData = {TaskWrapperResult::Succeeded, board};
    // An index outside the list is brought to its nearest end, so INT_MAX gives the last race and
    // INT_MIN the first. A race is started before each pass, so that there is something to wipe.
    for (auto [asked, given] : {std::pair(1, 1), {INT_MAX, event.NumberOfRaces() - 1}, {INT_MIN, 0}}) {
        event.StartRace();
        event.Race.BeginAnewAt(asked);
        EXPECT_EQ(event.Race.Index(), given);
        EXPECT_TRUE(event.Race.Racers().empty());
        EXPECT_TRUE(event.CanStartRace());
    }
}

// What a merge brings.
TEST(RaceLeague, GoesOnAfterARaceThatAnotherDeviceHasDecided) {
    TestServer server;
    TemporaryFolder device;
    Phone phone(device, server);
    auto race = [] { return Project().EventService->GetEarliestEventByType<CompetitiveRaceEvent>(); };
    const auto started = ServiceManager::Get<EventCalendar>()->StartNow("race", 60);
    phone.Until("rivals", [&] { return race() && race()->IsInState(EventStates::Active) && race()->CanStartRace(); });
    race()->StartRace();
    phone.Until("the race", [&] { return race()->IsInState(RaceStates::Racing); });
    race()->HasFailedToPay = true;  // home leaves the chest alone
    race()->Items.CollectItemById(SharedEvent::CollectibleId, unsigned(race()->RaceGoal()));
    // Only the record is changed, while the running race still stands at Racing. The event has to
    // notice this by itself and move on to the chest instead of waiting for a finish of its own.
    CompetitiveRaceSaveData& record = race()->Saved().RaceDataArray.at(0);
    record.State = CompetitiveRaceState::Won;
    record.RankWhenRaceWon = 1;
    phone.Until("the chest", [&] { return race()->IsInState(RaceStates::RewardToClaim); });
    EXPECT_EQ(race()->Race.LocalScore(), race()->RaceGoal());
}

TEST(RaceLeague, StillHasTheChestInARunThatBeginsAfterTheEnd) {
    TestServer server;
    TemporaryFolder device;
    auto race = [] { return Project().EventService->GetEarliestEventByType<CompetitiveRaceEvent>(); };
    {
        // The inner block ends the first run before the second Phone opens the same folder. What
        // the second one knows of the won race comes from what was saved there or on the server.
        Phone phone(device, server);
        auto await = [&](const AnyTask& task) { phone.Until("an answer", [&] { return task.IsEnded(); }); };
        EventCalendar& calendar = *ServiceManager::Get<EventCalendar>();
        await(calendar.StartNow("race", 60));
        phone.Until("the league", [&] { return race() && race()->IsInState(EventStates::Active); });
        race()->HasFailedToPay = true;  // home leaves the chest alone
        race()->TryAddCollectibles(GmcEventCollectibleType::CompetitiveRacePoints, 1);
        race()->GetSavedDataOfType<CompetitiveRaceEventSaveData>().RaceDataArray.push_back(
            {.State = CompetitiveRaceState::Won, .RankWhenRaceWon = 1});
        await(calendar.EndNow("race"));
        phone.Reach(30);  // which saves
    }
    Phone phone(device, server);
    phone.Until("the chest", [&] { return race() && race()->IsInState(RaceStates::RewardToClaim); });
    EXPECT_TRUE(race()->HasUnclaimedRewards());
}
