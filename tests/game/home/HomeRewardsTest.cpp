// What the home screen makes of the levels just won.
#include "game/RunningGame.h"
#include "game/economy/hampers/LevelRewardHamperPopup.h"
#include "game/economy/hampers/LevelRewardPopup.h"
#include "game/economy/hampers/PlayerLevelHamperPopup.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/economy/rewards/XPManager.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/time/TimeUtils.h"
#include "game/home/HomeScreen.h"
#include "game/home/pages/RecipeBookTab.h"
#include "game/home/steps/SalesFlow.h"
#include "game/save/models/player/PlayerBehaviour.h"

namespace {
// Puts a player at a chosen level, lets home open and counts the hampers it shows. What a test
// changes after StandAt() is what home finds as new.
struct HomeRewards : RunningGame {
    // Sets the level in the player and in the level service alike, then syncs gift progress and
    // experience to it. A test that raises the level afterwards without a sync leaves a difference
    // for home to show.
    void StandAt(int level) {
        player.SetLevelToPlay(level);
        LevelServices::Current().levels.SetLevelIndex(level);
        rewards.SyncLevelRewardProgress();
        xp.SyncPlayerLevel(level);
        // A gift with lives in it would bring the rating question.
        player.Model<PlayerBehaviour>()->RatingCooldown = TimeUtils::GetUtcNow() + 999;
    }
    // The win is reported while the level to play is still the one just won; only then do the
    // player and the level service move on by one.
    void Win() {
        Made<MetaGameHandler>().LevelWon(GameProgressionMode::Standard);
        player.SetLevelToPlay(player.LevelToPlay() + 1);
        LevelServices::Current().levels.SetLevelIndex(player.LevelToPlay());
    }
    // Taps through every hamper until the page is free, and counts them.
    int SitThroughSteps() {
        // The same hamper is met on many checks while it is open, so those already seen are
        // remembered and each counts once.
        std::vector<Ref<RewardHamperPopup>> hampers;
        EXPECT_TRUE(WaitFor(
            [&] {
                if (auto hamper = CurrentPopup().As<RewardHamperPopup>()) {
                    if (!Contains(hampers, hamper)) hampers.push_back(hamper);
                    hamper->Escape();
                }
                // Both are needed: the boot flow can be over while a popup is still open, and
                // between two hampers there may be no popup although steps remain. The screen is
                // dereferenced unchecked, so home must have come before this is called.
                return HomeScreen::Current()->BootFlowCompleted() && !CurrentPopup();
            },
            28));
        return int(hampers.size());
    }
    int FirstRewardLevelAfter(int level) { return rewards.GetLevelRewardProgress(level).nextRewardLevel; }

    Player& player = *Project().Player;
    RewardManager& rewards = Made<RewardManager>();
    XPManager& xp = Made<XPManager>();
};
}

TEST_F(HomeRewards, AHamperThatWaitsForABusyPlayerDoesNotLieOverTheScreen) {
    StandAt(20);
    rewards.CreateReward(RewardType::eCustomizationTaskGroup, 20, {});
    // Holding attention makes the player count as busy until the holder is reset below.
    auto conversation = HomeServices::Current().attention.Take("a conversation");
    OpenHome();
    Wait(4);
    // Searches the whole tree and not just the current popup, since a hamper that was loaded but
    // still waits would already cover the screen.
    EXPECT_TRUE(game.engine.Root().GetAll<RewardHamperPopup>(true).empty());
    conversation.reset();
    EXPECT_EQ(SitThroughSteps(), 1);
}

TEST_F(HomeRewards, EachNewPlayerLevelOpensOneHamperAndTheBarEndsOnIt) {
    StandAt(20);
    // Wins go on until the level is two higher, so two hampers are due, one for each new level.
    const int levelBefore = xp.GetUserLevel();
    while (xp.GetUserLevel() < levelBefore + 2) Win();
    OpenHome();
    // The experience is already earned, but the label starts from the old level and moves on only
    // as the hampers are opened.
    EXPECT_EQ(TextOf("userLevelLabel"), std::to_string(levelBefore));
    EXPECT_EQ(SitThroughSteps(), 2);
    Wait(2);
    EXPECT_EQ(xp.GetUnclaimedXP(), 0);
    EXPECT_EQ(TextOf("userLevelLabel"), std::to_string(levelBefore + 2));
}

TEST_F(HomeRewards, AFullRingEarnsOneGiftWhichWaitsForATap) {
    const int giftLevel = FirstRewardLevelAfter(12);
    StandAt(giftLevel - 1);
    // Raised without a sync, so exactly one level lies between the synced progress and the player,
    // and that one makes the gift due.
    player.SetLevelToPlay(giftLevel);
    OpenHome();
    // No hamper opens by itself, neither now nor on the second visit below; the gift waits behind
    // its button.
    EXPECT_EQ(SitThroughSteps(), 0);
    Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon"});
    ASSERT_TRUE(ComesTo("MainMenuScene"));
    EXPECT_EQ(SitThroughSteps(), 0);

    Press("LevelRewardButton");
    EXPECT_TRUE(CurrentPopup().As<LevelRewardHamperPopup>());
    EXPECT_EQ(SitThroughSteps(), 1);
    EXPECT_FALSE(rewards.HasUnredeemedLevelReward());
    // The label names the level to be won, which is one below the level at which the gift is due:
    // if that is 30, it reads "Level 29".
    EXPECT_EQ(TextOf("levelRewardHUD unlockLevelText"), fmt::format("Level {}", FirstRewardLevelAfter(giftLevel) - 1));
    // With the gift taken, the same button leads to the plain popup and no longer to a hamper.
    Press("LevelRewardButton");
    EXPECT_TRUE(CurrentPopup().As<LevelRewardPopup>());
}

TEST_F(HomeRewards, AllTogetherWaitForASlowLoginOnceAndAWinWithoutAGiftForNone) {
    // A login that runs for as long as the test says. It is not ended while home is being timed,
    // so any wait for it has to end by itself.
    struct Login : IDeferredConnector {
        bool IsConnectionInProgress() const override { return isRunning; }
        bool isRunning = false;
    } login;
    const int giftLevel = FirstRewardLevelAfter(20);
    // Measures how long home takes from the start of a transition until its steps are over. The
    // first transition gives a fresh scene in which the level can be set; only the second is
    // timed.
    auto secondsAtHome = [&](int level, bool isSlow) {
        Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon"});
        StepUntil([] { return !Project().TransitionService->IsTransitioning(); });
        StandAt(level - 1);
        player.SetLevelToPlay(level);
        // At the gift level a hamper is due as well as the gift, so there are several things that
        // could each wait for the login.
        if (level == giftLevel) rewards.CreateReward(RewardType::eCustomizationTaskGroup, 20, {});
        Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon"});
        Project().DeferredConnector = &login;
        login.isRunning = isSlow;
        // The login counts as begun now, so that each measurement starts with a full wait.
        login.begunAt = MainLoop::Current().time;
        const float begin = time;
        Step();
        EXPECT_TRUE(ComesTo("MainMenuScene"));
        SitThroughSteps();
        return time - begin;
    };
    OpenHome();
    SitThroughSteps();
    // The slow login may cost about 5 seconds once, that is 3.5 to 6.5 with the tolerance. Were
    // the hamper and the gift to wait one after the other, the difference would be near 10.
    EXPECT_NEAR(secondsAtHome(giftLevel, true), secondsAtHome(giftLevel, false) + 5, 1.5);
    // One level past the gift nothing is due that needs the login, so slow and quick visits take
    // the same time to within a second.
    EXPECT_NEAR(secondsAtHome(giftLevel + 1, true), secondsAtHome(giftLevel + 1, false), 1);
}

TEST_F(HomeRewards, TheGiftMedallionNamesNoLevelBeyondTheLast) {
    // One more than there are levels, so no further gift level can be named.
    StandAt(LevelServices::Current().levels.GetLevelCount() + 1);
    OpenHome();
    EXPECT_EQ(TextOf("levelRewardHUD unlockLevelText"), "More soon!");
}

TEST_F(HomeRewards, AWaitingRewardWhosePopupIsClosedUnopenedIsOfferedOnceAVisit) {
    StandAt(20);
    ASSERT_TRUE(rewards.CreateReward(RewardType::ePlayerXP, 20, {}));
    OpenHome();
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup().As<PlayerLevelHamperPopup>()); }));
    // Closed without a tap, so the reward stays unredeemed. It must not come again during this
    // visit, but it has to be kept for a later one.
    CurrentPopup()->Close(true);
    EXPECT_EQ(SitThroughSteps(), 0);
    EXPECT_TRUE(rewards.GetUnredeemedReward(RewardType::ePlayerXP));
}

TEST_F(HomeRewards, TheCoinsOfAHardLevelArePaidOnceAndShownEvenIfTheSceneIsLeft) {
    const int before = player.Inventory.GetQuantity("Coin");
    player.Model<PlayerBehaviour>()->UnclaimedLevelMultiplierCoinReward = 50;
    player.Model<PlayerBehaviour>()->LevelMultiplierReceipt = "multiplier:7";
    OpenHome();
    // The coins are in the inventory before the counter shows them; the shown quantity stays
    // behind until they have been presented.
    ASSERT_TRUE(WaitFor([&] { return player.Inventory.GetQuantity("Coin") == before + 50; }));
    EXPECT_EQ(player.Inventory.GetShownQuantity("Coin"), before);
    EXPECT_EQ(player.Model<PlayerBehaviour>()->UnclaimedLevelMultiplierCoinReward, 0);

    player.Model<PlayerBehaviour>()->UnclaimedLevelMultiplierCoinReward = 50;  // as after a kill before the save
    // The scene is left at once, before the coins were presented. The receipt was not set anew, so
    // the 50 coins put back above belong to a payment already made: the second visit has to clear
    // them and catch the counter up without paying again.
    Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon", .duration = 0});
    ASSERT_TRUE(ComesTo("MainMenuScene"));
    SitThroughSteps();
    EXPECT_EQ(player.Inventory.GetShownQuantity("Coin"), before + 50);
    EXPECT_EQ(player.Inventory.GetQuantity("Coin"), before + 50);
    EXPECT_EQ(player.Model<PlayerBehaviour>()->UnclaimedLevelMultiplierCoinReward, 0);
}

namespace {
// Everything whose id begins with "seen" has been shown.
struct SeenSales : IHomeSales {
    static bool IsSeen(const std::string& id) { return id.starts_with("seen"); }
    std::vector<SaleItem> ActiveSalesWithKnownPrice() const override { return sales; }
    bool WasOfferShownToday(const std::string& id) const override { return IsSeen(id); }
    bool IsFirstDayOfferActivated(int) const override { return false; }
    bool IsOfferAutomaticPopupInCoolDown(const std::string& id) const override { return IsSeen(id); }
    bool LastChanceSeen(const std::string& id) const override { return IsSeen(id); }
    void OnOfferPopupShown(const std::string&) override { shown += "+"; }
    Task<> ShowSalePopup(SaleItem sale, std::string) override {
        shown += sale.saleID + " ";
        // One sale vanishes while the first popup is open, so a list of sales read before that
        // popup is out of date after it.
        std::erase_if(sales, [](const SaleItem& each) { return each.saleID == "boughtMeanwhile"; });
        // Ends a frame later, so that the caller really has to wait for the popup.
        co_await NextFrame();
    }
    std::vector<SaleItem> sales;
    std::string shown;
};

// A recipe book that reports updates until they are marked as shown, and counts the reveals that
// got as far as ChangeMastery.
struct OneNewRecipe : Component, IRecipeBook {
    bool HasReachedUnlockLevel() const override { return true; }
    int UnlockLevel() const override { return 1; }
    void RebuildPanels() override {}
    void ShowRecipe(const std::string& dishId) override { shownRecipe = dishId; }
    bool IsShowingRecipe() const override { return !shownRecipe.empty(); }
    bool IsOpeningPopup() const override { return false; }
    std::vector<std::string> DishIdsWithUpdates() const override { return updates; }
    Routine ScrollToPanel(std::string) override { co_return; }
    void PlayUnlockAnimations(const std::string&) override {}
    void ChangeMastery(const std::string&) override { ++revealed; }
    bool ShouldPlayMedallionUpgrade(const std::string&) const override { return false; }
    void PlayMedallionUpgrade(const std::string&) override {}
    void MarkAllRecipesForUpdatedMasteryShown() override { updates.clear(); }
    std::vector<std::string> updates;
    std::string shownRecipe;
    int revealed = 0;
};
using HomeFeatures = RunningGame;
}

TEST_F(HomeFeatures, SalesThatAreDueOpenInTurn) {
    SeenSales sales;
    // The last number is the seconds left; with 0 the sale ends now, which makes it a matter of
    // the last chance.
    for (auto [id, type, secondsLeft] : {std::tuple{"sale", SaleType::eAllUsers, 999},
                                         {"seenSale", SaleType::eAllUsers, 999},
                                         {"boughtMeanwhile", SaleType::eStarterBundle, 999},
                                         {"bundle", SaleType::eStarterBundle, 999},
                                         {"seenBundle", SaleType::eStarterBundle, 999},
                                         {"last", SaleType::eAllUsers, 0},
                                         {"seenLast", SaleType::eAllUsers, 0}}) {
        SaleItem& sale = sales.sales.emplace_back();
        std::tie(sale.saleID, sale.saleType, sale.endTime) = std::tuple(id, type, TimeUtils::GetUtcNow() + secondsLeft);
    }
    HomeServices::Current().sales = &sales;
    OpenHome();
    ASSERT_TRUE(WaitFor([] { return HomeScreen::Current()->BootFlowCompleted(); }));
    // The three seen ones are skipped and boughtMeanwhile is gone by its turn, which leaves sale,
    // bundle and last. The plus is written just once, before sale.
    EXPECT_EQ(sales.shown, "+sale bundle last ");
}

TEST_F(HomeFeatures, TheRecipeBookIsFreeAgainHoweverItsRevealEnds) {
    OpenHome();
    Ref<RecipeBookTab> page = game.engine.Root().GetInChildren<RecipeBookTab>();
    auto& book = page->Object().Add<OneNewRecipe>();
    // The page is first disabled in the middle of the reveal and then left to finish.
    for (bool isLeftEarly : {true, false}) {
        book.updates = {"soup"};
        page->CheckForNewUnlocks();
        Wait(2);
        EXPECT_TRUE(Find("inputLocker")->IsActive());
        if (isLeftEarly) page->Disable();
        Wait(3);
        // The count is kept over both rounds: 0 after the one left early, 1 after the one that ran
        // to its end.
        EXPECT_EQ(book.revealed, !isLeftEarly);
        // Either way the input must be free again and the updates marked, or the menu would stay
        // locked or the reveal come back.
        EXPECT_TRUE(book.updates.empty() && !Find("inputLocker")->IsActive());
    }
}

TEST_F(HomeFeatures, OpeningARecipeLeadsToItsPageAndHoldsTheRevealBack) {
    OpenHome();
    ASSERT_TRUE(WaitFor([] { return HomeScreen::Current()->BootFlowCompleted(); }));
    Ref<RecipeBookTab> page = game.engine.Root().GetInChildren<RecipeBookTab>();
    auto& book = page->Object().Add<OneNewRecipe>();
    // With an update waiting, focusing the page would normally start the reveal and lock the
    // input. A recipe that is open has to hold that back.
    book.updates = {"soup"};
    HomeServices::Current().screen->OpenRecipe("soup", "");
    ASSERT_TRUE(WaitFor([&] { return page->IsFocused(); }));
    EXPECT_EQ(book.shownRecipe, "soup");
    EXPECT_FALSE(Find("inputLocker")->IsActive());
}

TEST_F(HomeRewards, AreThereBeforeTheFirstBoostIsUnlocked) {
    using enum RewardType;
    // Seven levels with three pools each make 21 rewards, and each has to be created; the message
    // tells which pair failed.
    for (int level : {3, 8, 9, 14, 15, 20, 25}) {
        player.SetLevelToPlay(level);
        for (RewardType type : {eLevelReward, eDailyReward, eCustomizationTaskGroup})
            EXPECT_TRUE(rewards.CreateReward(type, level, {})) << "level " << level << ", pool " << int(type);
    }
}
