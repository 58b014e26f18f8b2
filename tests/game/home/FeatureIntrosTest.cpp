/*
 * Checks what the home screen tells the player by itself when a visit begins: mini-game winnings,
 * a clan notice, a promoted game. Small fakes are plugged into the services that home and the
 * level code read, before the visit they are meant for, and they record what was asked of them.
 * Each test then goes through several visits in a row, since what was told or paid on one visit
 * must not come again on the next.
 */
#include "HomeBench.h"
#include "ScriptedPromotions.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/level/services/PromotionAfterLevel.h"
#include "game/save/Player.h"

namespace {
struct WonMiniGames : IMiniGameRewards {
    std::vector<Won> UnclaimedRewards() const override { return unclaimed; }
    void SetRewardClaimed(const std::string& levelId) override {
        if (isMarkLost) return;
        std::erase_if(unclaimed, [&](const Won& each) { return each.levelId == levelId; });
    }
    std::vector<Won> unclaimed;
    bool isMarkLost = false;  // as if the game were killed before it saved
};

struct OneClan : IClanNotices {
    ClanStateChange LatestClanStateChangeToShowPlayer() const override { return change; }
    void MarkLatestClanStateChangeAsShown() override { change = ClanStateChange::None; }
    void ClearPendingRequest() override { hasRequest = false; }
    // Notes which change a popup was asked for and returns an empty one, so a test sees the
    // request without a popup to close.
    Ref<AbstractPopupController> CreatePopup(ClanStateChange shown) override {
        told = shown;
        return {};
    }
    ClanStateChange change{}, told{};
    bool hasRequest = true;
};

struct FeatureIntros : HomeBench {
    void LeaveAndComeHome() {
        Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon"});
        ASSERT_TRUE(ComesTo("MainMenuScene"));
        ASSERT_TRUE(BootFlowEnds());
    }
    IPlayerInventory& inventory = Project().Player->Inventory;
};
}

TEST_F(FeatureIntros, AWonMiniGameIsPaidOnceAndFliesToTheCounters) {
    std::vector<EventRewardClaimedSignal> claimed;
    Project().SignalBus->Subscribe<EventRewardClaimedSignal>(this,
                                                             [&](const auto& signal) { claimed.push_back(signal); });
    WonMiniGames games;
    games.unclaimed = {{"A", {"Coin", 100}}, {"B", {"Coin", 50}}, {"C", {"InGameBoostShuffle", 3}}};
    // The claim is dropped, so the same three rewards are offered again on the second visit, and
    // they must not be paid twice.
    games.isMarkLost = true;
    home.miniGames = &games;
    const int coins = inventory.GetQuantity("Coin"), whisks = inventory.GetQuantity("InGameBoostShuffle");
    for (int visit = 0; visit < 2; ++visit) {
        visit ? LeaveAndComeHome() : OpenIdleHome();
        EXPECT_EQ(inventory.GetShownQuantity("Coin"), coins + 150);
        EXPECT_EQ(inventory.GetShownQuantity("InGameBoostShuffle"), whisks + 3);
    }
    // One signal covers both visits and all three wins, with the coins summed: 100 + 50 = 150.
    ASSERT_EQ(claimed.size(), 1u);
    EXPECT_EQ(claimed[0].CoinsAdded, 150);
    EXPECT_EQ(claimed[0].EventRewardCollected, (std::map<std::string, int>{{"Coin", 150}, {"InGameBoostShuffle", 3}}));
}

TEST_F(FeatureIntros, TheClanTellsOfEachChangeOnceButNotOfBeingThrownOut) {
    OneClan clan;
    home.clanNotices = &clan;
    clan.change = ClanStateChange::JoinRequestAccepted;
    OpenIdleHome();
    EXPECT_EQ(clan.told, ClanStateChange::JoinRequestAccepted);
    EXPECT_FALSE(clan.hasRequest);
    clan.told = ClanStateChange::None;
    LeaveAndComeHome();
    EXPECT_EQ(clan.told, ClanStateChange::None);
    // A double change is told by its first half: the popup asked for is that of Demoted.
    clan.change = ClanStateChange::DemotedAndKicked;
    LeaveAndComeHome();
    EXPECT_EQ(clan.told, ClanStateChange::Demoted);
    clan.change = ClanStateChange::Kicked;
    LeaveAndComeHome();
    // Demoted is left over from the visit before, so Kicked asked for no popup, and it was not
    // marked as shown either.
    EXPECT_EQ(clan.told, ClanStateChange::Demoted);
    EXPECT_EQ(clan.change, ClanStateChange::Kicked);
}

TEST_F(FeatureIntros, AnotherGameIsShownOnceForEachLevelThatWasGivenUp) {
    ScriptedGames games;
    games.games = {{"Garden"}};
    home.promotedGames = &games;
    PromotionAfterLevel promo;
    LevelServices::Current().crossPromo = &promo;
    OpenIdleHome();
    EXPECT_EQ(games.opened, "");
    promo.ShouldTryAutoOpenCrossPromo = true;
    LeaveAndComeHome();
    // Emptying the record here lets the last check notice a new opening.
    EXPECT_EQ(std::exchange(games.opened, ""), "Garden");
    LeaveAndComeHome();
    EXPECT_EQ(games.opened, "");
}
