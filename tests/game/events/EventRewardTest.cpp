/*
 * Tests how an earned reward is shown, paid and marked, and how rewards are split into rows. The
 * fixture offers a chain offer, Earn makes its reward R1 claimable, and Present runs the reward
 * flow as a coroutine that goes on while the tests wait for popups and press buttons. Earn has to
 * come before Present.
 */
#include "EventBench.h"
#include "game/events/chainoffer/ChainOfferEvent.h"
#include "game/events/rewards/BaseEventRewardContainer.h"
#include "game/events/rewards/EventRewardFlow.h"
#include "game/menu/steps/StepWaits.h"

namespace {
struct EventRewards : EventBench {
    ChainOfferEvent& event = Offer<ChainOfferEvent>("chain-offer", [](EventModel& entry) {
        Json& credits = entry.Content.components["rewards"][0]["data"]["credits"];
        for (const char* item : {"AdReward", "Avatar"}) credits.push_back({{"currency", item}, {"quantity", 1}});
    });
    Routine Present(bool isAsked = false) {
        EventRewardFlow flow(&event, "R1",
                             {.title = "Well done", .hamper = "../Secrets", .adPlacement = "AdPlace_ChainOffer"});
        co_await (isAsked ? flow.ShowNext() : flow.Run());
    }
    void Earn() {
        // Set before the home opens, so that the offer's automatic popup counts as shown and
        // leaves the screen to the reward.
        event.GetSavedDataOfType<ChainOfferEventSaveData>().AutomaticPopupTimestamp = event.Now();
        OpenIdleHome();
        event.Items.CollectItemById(SharedEvent::CollectibleId, 1);
        events.UpdateEvents();
        ASSERT_TRUE(event.Progress.IsClaimable("R1"));
    }
};
}

TEST_F(EventRewards, ArePaidAndMarkedWithTheFirstTap) {
    Earn();
    const int coins = Coins();
    Routine presenting = Present();
    ASSERT_TRUE(OpensByItself("BaseEventRewardHamperPopup"));
    EXPECT_TRUE(logged.Take().contains("fallback hamper"));
    EXPECT_EQ(Coins(), coins);
    // WaitFor polls this, so the comma expression sends Escape on every poll until R1 is marked.
    ASSERT_TRUE(WaitFor([&] { return CurrentPopup()->Escape(), event.Progress.IsClaimed("R1"); }));
    EXPECT_EQ(Coins(), coins + 50);
    EXPECT_TRUE(RewardServices::Current().avatars->WasPlayerLevelAvatarUnlocked(2));
    Press("WatchAdButton");  // pays something drawn by chance, coins perhaps
    // Read again after the ad, so that the last check shows that ClaimButton adds nothing to the
    // 50 coins paid with the first tap.
    const int afterAd = Coins();
    Press("ClaimButton");
    EXPECT_TRUE(WaitFor([&] { return presenting.IsEnded(); }));
    EXPECT_EQ(Coins(), afterAd);
}

TEST_F(EventRewards, OpenBeforeOtherNewsOnceThePlayerHasClaimedThem) {
    Earn();
    auto popup = [] { return LoadScreen<AbstractPopupController>("Prefabs/UI/Popups/QuitLevelPopup"); };
    CurrentScene().PopupManager->Open(popup());
    // The news is announced first, yet the claimed reward must be the next to open once the popup
    // in front closes.
    const Routine news = Announce(popup), claimed = Present(/*isAsked=*/true);
    ASSERT_TRUE(OpensByItself("QuitLevelPopup"));
    CurrentPopup()->Close(false);
    EXPECT_TRUE(OpensByItself("BaseEventRewardHamperPopup"));
    (void)logged.Take();  // there is no such hamper
}

TEST(EventRewardContainer, SpreadsRewardsEvenly) {
    const std::vector<std::vector<int>> rows = {{},           {1},          {2},         {3},       {2, 2},
                                                {3, 2},       {3, 3},       {3, 2, 2},   {3, 3, 2}, {3, 3, 3},
                                                {3, 3, 2, 2}, {3, 3, 3, 2}, {3, 3, 3, 3}};
    // The index is the number of rewards, with at most 3 in a row: 4 gives {2, 2}, and 7 gives {3,
    // 2, 2} instead of {3, 3, 1}.
    for (int count = 0; count < int(rows.size()); ++count)
        EXPECT_EQ(BaseEventRewardContainer::RowsFor(count, 3), rows[count]) << count;
}
