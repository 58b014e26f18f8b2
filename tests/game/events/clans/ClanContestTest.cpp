/*
 * Plays a contest between clans from joining to the final prize, and checks who is still paid when
 * membership changes on the way. The tests with a phone run against a test server: they start the
 * event, join a clan, add points, wait for the place and let the calendar end the event. What
 * happens while the result is open then decides about the prize. The remaining tests need no
 * server and feed saved data or made-up members straight into the event.
 */
#include "ClanEventPhone.h"
#include "game/events/EventBench.h"
#include "game/events/clans/CompetitiveTeamEventPopups.h"

namespace {
struct ClanContest : ClanEventPhone<CompetitiveTeamEvent> {
    void ClosePopups() {
        phone.Until("the end of the popups", [&] {
            CloseCurrentPopup();
            return !CurrentScene().PopupManager->HasPopupQueued();
        });
    }
    void UntilResult() {
        // Looks for the result before it closes anything, so the result popup itself stays open
        // for the test to act during it.
        phone.Until("the result", [&] {
            if (CurrentScene().PopupManager->CurrentPopup().As<CompetitiveTeamEventMainPopup>()) return true;
            CloseCurrentPopup();  // another event may have ended, too
            return false;
        });
    }
};
struct ClanContestMembers : EventBench {};
}

TEST_F(ClanContest, RanksClansAndPaysNobodyWhoLeavesHisDuringTheResult) {
    Start("clan-contest");
    EXPECT_FALSE(Event()->CanAddCollectibles());
    JoinClan();
    UntilState(EventStates::Active);
    Event()->TryAddCollectibles(GmcEventCollectibleType::LevelWon, 1);
    EXPECT_EQ(Event()->Collected(), 5);
    // The win above was worth 5 points, while an exact amount is added as it is: 5 + 99'995 =
    // 100'000.
    Event()->TryAddCollectibles(GmcEventCollectibleType::LevelWon, 99'995, {.isExact = true});
    UntilState(EventStates::Participant);
    phone.Until("the first place", [&] { return Event()->Place() == 1; });
    EXPECT_GE(Event()->Rows().size(), 30u);
    EXPECT_TRUE(Event()->Rows()[0].isOwn);
    EXPECT_GE(Event()->Rows()[0].score, 100'000);

    (void)Event()->ShowMembersOf(Clans().CurrentClanId());
    EXPECT_TRUE(phone.Find("CompetitiveTeamEventContributorsPopup")) << "the own clan is known";
    ClosePopups();

    // Held here because Event() may stop finding the contest once it is over. The Ref turns false
    // when the event is gone, which the last wait relies on.
    const Ref<CompetitiveTeamEvent> contest = Event();
    Await(calendar.EndNow("clan-contest"));
    phone.Until("the final ranks", [&] { return contest->IsInState(EventStates::Ending); });
    EXPECT_EQ(contest->ClaimablePrizes(), std::vector<std::string>{"R1"});
    EXPECT_EQ(contest->Place(), 1);
    UntilResult();
    // Read while the result is still open and R1 unpaid, so that any prize paid after leaving
    // would show.
    const int coins = Project().Player->Inventory.GetQuantity("Coin");
    Await(Clans().LeaveClan());
    phone.Until("the end", [&] { return !contest || contest->IsInState(EventStates::Terminated); });
    EXPECT_EQ(Project().Player->Inventory.GetQuantity("Coin"), coins);
    phone.logged.Take();
}

TEST_F(ClanContest, StillPaysWhoIsRemovedFromHisClanDuringTheResult) {
    Start("clan-contest");
    JoinClan();
    UntilState(EventStates::Active);
    Event()->TryAddCollectibles(GmcEventCollectibleType::LevelWon, 100'000, {.isExact = true});
    UntilState(EventStates::Participant);
    phone.Until("the first place", [&] { return Event()->Place() == 1; });
    ClosePopups();
    const Ref<CompetitiveTeamEvent> contest = Event();
    Await(calendar.EndNow("clan-contest"));
    UntilResult();
    // The row is deleted behind the game's back, unlike LeaveClan, which the player asks for. The
    // game learns of it only by the refresh that follows.
    server.With([me = Phone::Id()](World& world) { world.db.Run("DELETE FROM clan_members WHERE player = ?", me); });
    Await(Clans().RefreshCurrentClan());
    EXPECT_FALSE(contest->IsInClan());
    EXPECT_FALSE(contest->IsFinished());
    EXPECT_EQ(contest->ClaimablePrizes(), std::vector<std::string>{"R1"});
}

TEST_F(ClanContest, IsOverForWhoChangesClans) {
    Start("clan-contest");
    // Puts the joining clearly after the start of the contest; in the same second it could still
    // count as in time.
    phone.Until("another second", [] { return Event()->Now() > Event()->StartTime + 1s; });
    // Makes the clan joined next not the player's first, for a first clan may be joined late
    // without losing the contest.
    server.With([me = Phone::Id()](World& world) { world.db.Run("INSERT INTO clan_veterans VALUES (?)", me); });
    JoinClan();
    phone.Until("the end", [&] { return !Event() || Event()->IsInState(EventStates::Terminated); });
}

TEST_F(ClanContestMembers, KeepThePlaceThatAnEarlierVersionHasSaved) {
    auto& event = Offer<CompetitiveTeamEvent>("clan-contest");
    event.GetSavedDataOfType<LeaderboardEventSaveData>().cachedRank = 40;  // the player's own
    // The two saved ranks differ, so a place of 3 proves that the clan's is used and not the 40.
    event.GetSavedDataOfType<CompetitiveTeamEventSaveData>().CachedClanRank = 3;
    events.UpdateEvents();
    EXPECT_EQ(event.Place(), 3);
}

TEST_F(ClanContestMembers, ReadItsNameInASentenceThoughTheServerNamesItByAKey) {
    EXPECT_EQ(Offer<CompetitiveTeamEvent>("clan-contest").Medallion().front().offlineText,
              "You need a connection to cook with your team in “Team Tournament”.");
}

TEST_F(ClanContestMembers, StandByWhatTheyHaveWonAndLateOnesAtTheEnd) {
    auto& event = Offer<CompetitiveTeamEvent>("clan-contest");
    event.CollectItemById(SharedEvent::CollectibleId, 9);
    const std::int64_t start = event.StartTime.ToEpochSeconds();
    const ClanMembers members = {{.PlayerId = "1", .JoinedAt = start},
                                 {.PlayerId = "12", .JoinedAt = start},
                                 {.PlayerId = "first", .IsClanOwner = true, .IsFirstClan = true, .JoinedAt = start + 9},
                                 {.PlayerId = "late", .JoinedAt = start + 1},
                                 {.PlayerId = "me", .IsLocalPlayer = true, .JoinedAt = start - 9}};
    std::string rows;
    // The own 9 come from what was collected here, as the ranks lack them. "x" is no member any
    // more but keeps its 2 points. "late" joined a second after the start, so its 8 count as 0 and
    // it gets rank -1, while "first" joined later still but is ranked, being in its first clan.
    // Places run on to 6 even for rows without a rank.
    for (const RankedRow& row : event.MemberRows(members, {{.player = "/players/1", .rankedScore = 10},
                                                           {.player = "/players/late", .rankedScore = 8},
                                                           {.player = "/players/x", .rankedScore = 2}}))
        rows += fmt::format("{}/{}:{}{}{} ", row.rank, row.place, row.score, row.isOwn ? " own" : "",
                            *row.isLeader ? " leader" : "");
    EXPECT_EQ(rows, "1/1:10 2/2:9 own 3/3:2 4/4:0 leader -1/5:0 -1/6:0 ");
}
