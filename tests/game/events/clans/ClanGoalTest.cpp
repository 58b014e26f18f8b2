/*
 * Checks an event in which a clan gathers stars together to fill three chests, and is ranked for a
 * prize at the end. With a phone and a test server, the tests add stars, wait until the chests or
 * the place can be claimed, and close the hampers while the coins are counted. Without a server,
 * they set the number of participants and the ranks by hand, to check how the goals of the chests
 * and the clan's total are worked out.
 */
#include "ClanEventPhone.h"
#include "game/events/EventBench.h"
#include "game/events/clans/CollaborativeTeamEventPopups.h"

namespace {
struct ClanGoal : ClanEventPhone<CollaborativeTeamEvent> {
    static int Coins() { return Project().Player->Inventory.GetQuantity("Coin"); }
    void AddStars(int stars) {
        Event()->TryAddCollectibles(GmcEventCollectibleType::LevelWon, stars, {.isExact = true});
    }
    // The presentation goes on only as its hampers are closed, so popups are closed at each step
    // until the task has ended.
    void UntilPaid(const Task<>& presenting) {
        phone.Until("all hampers", [&] {
            CloseCurrentPopup();
            return presenting.IsEnded();
        });
    }
};

// With made-up members, and without a server.
struct ClanGoalStars : EventBench {
    CollaborativeTeamEvent& event = Offer<CollaborativeTeamEvent>("clan-goal");

    void Register(int members) {
        auto& saved = event.GetSavedDataOfType<SavedDataTeamLeaderboard>();
        saved.LeaderboardUrl = "/board";
        saved.ParticipantsCount = members;
    }
    std::string Chests() const {
        std::string list;
        for (const auto& chest : event.Chests()) list += fmt::format("{}:{} ", chest.rewardId, chest.stars);
        return list;
    }
};
}

TEST_F(ClanGoal, OpensChestsForEachMemberAndPaysTheBestAtTheEnd) {
    Start("clan-goal");
    JoinClan();
    UntilState(EventStates::Active);
    Event()->TryAddCollectibles(GmcEventCollectibleType::LevelWon, 1);
    EXPECT_EQ(Event()->Collected(), 1);
    UntilState(EventStates::Participant);
    phone.Until("the ranks", [] { return Event()->HasRows(); });
    EXPECT_TRUE(Event()->ClaimablePrizes().empty());

    // Comes on top of the one star from before, so the first goal is surely met, but the second is
    // not.
    AddStars(Event()->Chests()[0].stars);
    phone.Until("the first chest", [] { return Event()->ClaimablePrizes() == std::vector<std::string>{"Chest1"}; });
    int coins = Coins();
    UntilPaid(Event()->PresentChest("Chest1"));
    EXPECT_EQ(Coins(), coins + 100);
    EXPECT_TRUE(Event()->ClaimablePrizes().empty());

    const Ref<CollaborativeTeamEvent> goal = Event();
    // The goals are totals and not steps, so the stars of the third chest fill the second as well.
    AddStars(Event()->Chests()[2].stars);
    phone.Until("the goal", [&] { return goal->IsInState(EventStates::Complete); });
    phone.Until("the prizes",
                [&] { return goal->ClaimablePrizes() == std::vector<std::string>{"R1", "Chest2", "Chest3"}; });
    coins = Coins();
    const Task<> presenting = goal->PresentPrizes();
    EXPECT_FALSE(goal->HasResultToShow()) << "home would open the ranks between two hampers";
    UntilPaid(presenting);
    // 1000 coins for the place and the two remaining chests; Chest1 was paid before and must not
    // be paid again.
    EXPECT_EQ(Coins(), coins + 300 + 200 + 500);
    phone.Until("the end", [&] { return !goal || goal->IsInState(EventStates::Terminated); });
    phone.logged.Take();
}

TEST_F(ClanGoal, PromisesNoChestThatOnlyALaterVersionCanPay) {
    Start("clan-goal");
    JoinClan();
    UntilState(EventStates::Active);
    AddStars(1);
    UntilState(EventStates::Participant);
    phone.Until("the ranks", [] { return Event()->HasRows(); });
    // A copy, since the event's own data is changed and made anew while the test waits.
    const CollaborativeTeamEvent::Chest chest = Event()->Chests()[0];
    AddStars(chest.stars);
    phone.Until("the chest", [&] {
        for (EventReward& reward : Event()->Progress.Rewards)  // which each refresh makes anew
            for (RewardCredit& credit : reward.credits) credit.currency = "Crystal";
        return Event()->Progress.IsClaimed(chest.rewardId);
    });
    // A chest that can't be paid yet is marked as claimed, but the event goes on.
    EXPECT_TRUE(Event()->IsInState(EventStates::Participant));
}

TEST_F(ClanGoalStars, AskForMoreTheMoreMembersTakePart) {
    Register(12);
    EXPECT_EQ(Chests(), "Chest1:65 Chest2:149 Chest3:236 ");
    EXPECT_FLOAT_EQ(event.ChestsFilledBy(0), 0);
    EXPECT_FLOAT_EQ(event.ChestsFilledBy(65), 1);
    // Between two goals the share is linear: 107 is 42 above 65, half of the 84 stars up to 149.
    // Beyond the last goal it stays at 3.
    EXPECT_FLOAT_EQ(event.ChestsFilledBy(107), 1.5);
    EXPECT_FLOAT_EQ(event.ChestsFilledBy(999), 3);
    // So many members would make the goal overflow an int; it must stop at INT_MAX instead.
    Register(INT_MAX);
    EXPECT_EQ(event.Chests()[2].stars, INT_MAX);

    event.CollectItemById(SharedEvent::CollectibleId, 55);  // the server knows of 40
    event.Leaderboard->LeaderboardRanksData = {
        TaskWrapperResult::Succeeded,
        {{.rankedScore = 40, .currentPlayer = true}, {.rankedScore = 25}, {.rankedScore = -1}}};
    // The player's own 55 replace the 40 that the server knows, the other member adds 25, and the
    // score of -1 is left out: 55 + 25 = 80.
    EXPECT_EQ(event.ClanStars(), 80);
    events.UpdateEvents();
    // A failed load brings an empty list, and the total must stay at 80 instead of falling to the
    // own 55.
    event.Leaderboard->LeaderboardRanksData = {TaskWrapperResult::Failed, {}};
    EXPECT_EQ(event.ClanStars(), 80);
}

// The first of a chest's goals decides, and a place counts at the end, however many stars the player has.
TEST_F(ClanGoalStars, AreAskedForOnceByEachChestAndPayNoPlace) {
    // Hides the fixture's event of the same name. That one has already been offered, so the
    // changed content gets a ContentId of its own.
    auto& event = Offer<CollaborativeTeamEvent>("clan-goal", [](EventModel& entry) {
        entry.ContentId = "other";
        for (auto& [group, parts] : entry.Content.components)
            for (Json& part : parts)
                if (part["rel"] == "Chest1")
                    part["data"]["rules"].push_back({{"comparator", "isGoalComplete"}, {"goal-rel", "C3"}});
    });
    // Chest1 now names two goals, but must not be listed twice.
    EXPECT_EQ(event.Chests().size(), 3u);
    event.CollectItemById(SharedEvent::CollectibleId, 1);
    events.UpdateEvents();
    EXPECT_FALSE(event.Progress.IsClaimable("R1"));
}

TEST_F(ClanGoalStars, NeedThreeChests) {
    // The fixture's offer with all chests has already succeeded, so the error comes from the
    // missing Chest2. It is thrown while the event is being offered, before any player could see
    // it.
    EXPECT_THROW(Offer<CollaborativeTeamEvent>("clan-goal",
                                               [](EventModel& entry) {
                                                   entry.ContentId = "other";
                                                   for (auto& [group, parts] : entry.Content.components)
                                                       std::erase_if(parts, [](const Json& part) {
                                                           return part["rel"] == "Chest2";
                                                       });
                                               }),
                 DataError);
}
