/*
 * Checks how a piggy bank is chosen, filled, offered, sold and dressed, mostly with a controller
 * that gets its settings as JSON from the test. Served settings let it pick a bank, and won levels
 * put coins into that. A purchase goes through the test store, which asks for the player's answer;
 * the redeemed item then comes back to the controller, which moves on to the next tier or ends the
 * bank. The saved model keeps the tier and the completed banks. The tests at the end use the
 * game's own bank in the home scene instead.
 */
#include "game/framework/time/TimeUtils.h"
#include "game/home/HomeBench.h"
#include "game/progression/piggybank/PiggyBankBreakPopup.h"
#include "game/progression/piggybank/PiggyBankHUD.h"
#include "game/settings/TestSettings.h"
#include "game/shop/ShopBench.h"
#include "packages/FileManagement/TemporaryFolder.h"

namespace {
using enum GameProgressionMode;
using enum PiggyBankPopupMode;

// A piggy bank with settings of its own, which takes the place of the shipped one in the shop.
struct PiggyBank : RunningGame, ShopOf {
    PiggyBank() : ShopOf(game) {
        store.askPlayer = [this](const IapProduct&, const TestStore::Answered& answer) { answer(answerOfPlayer); };
        shop.piggyBank = &bank;
        // Connects the bank to the purchases by hand. Without this the store would still sell it,
        // but the bank would not hear of it and would stay at its tier.
        purchases.OnItemRedeemed.Add(&bank, &PiggyBankEventController::OnItemRedeemed);
        EXPECT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
        (void)bank.Init();
    }
    // A tier that starts with 10 coins and gains 50 per won level. What is passed as more goes
    // behind the last field, so it has to begin with a comma; the doubled braces are fmt's way to
    // write single ones.
    static std::string Tier(const std::string& product, int capacity, const std::string& more = "") {
        return fmt::format(R"({{"productID": "{0}", "purchaseID_GP": "{0}", "StartingCoins": 10, "MaxCoins": {1},
                               "CoinsOnLevelWon": 50 {2}}})",
                           product, capacity, more);
    }
    void Serve(const std::string& banks) {
        settings.Serve<PiggyBankSettingsModel>(R"({"PiggyBanks": [)" + banks + "]}");
    }
    // The empty list is served first, so that no bank is running while the saved progress is
    // reset. The completed banks are then handed over as if they had just been loaded.
    void BeginAnew(std::vector<std::string> completed = {}) {
        Serve("");
        PiggyBankDataModel& saved = *Project().Player->Model<PiggyBankDataModel>();
        saved.Reset();
        saved.CompletedPiggyBanks = std::move(completed);
        Project().Player->Models.FinishSettingNewDataModels();
    }
    void Skip(std::chrono::seconds time) {
        clock.skipped += time;
        Step();
    }
    void ServeBank(const std::string& tiers, const std::string& more = "") {
        Serve(R"({"PiggyBankEventId": "Own", "PiggyBankType": "eAlwaysOn", "PiggyBankTiers": [)" + tiers + "]" + more
              + "}");
    }
    std::string Running() const { return bank.IsActive() ? bank.GetCurrentPiggyBankEvent()->PiggyBankEventId : "none"; }
    void Buy() { purchases.PurchaseItem(bank.GetPiggyBankAsShopItem().value(), "Test"); }
    std::string Present() const {
        return bank.IsActive() ? fmt::format("{}/{}", bank.GetCurrentCoins(), bank.GetMaxCapacity()) : "ended";
    }

    TestStore::Answer answerOfPlayer = TestStore::Answer::Buy;
    TestSettings settings;
    bool hasNetwork = true, isPlayingMiniGame = false;
    OTAContentManager downloads;
    // Declared last, since it takes references to members above. Its two questions read the flags
    // when they are asked, so a test can change them midway.
    PiggyBankEventController bank{
        {.hub = Made<MetaGameHandler>(),
         .player = *Project().Player,
         .remoteSettings = settings.provider,
         .isPlayingMiniGame = [this] { return isPlayingMiniGame; }},
        {.purchases = purchases, .hasNetwork = [this] { return hasNetwork; }, .downloads = downloads}};
};
}

TEST_F(PiggyBank, BeginsForThePlayersWhomItFits) {
    auto bankOf = [](const std::string& id, const std::string& more) {
        return R"({"PiggyBankEventId": ")" + id + R"(", "PiggyBankTiers": [)" + Tier("coins_500", 100) + "]" + more
               + "}";
    };
    const std::string always = R"(, "PiggyBankType": "eAlwaysOn")", now = R"(, "EndTime": 2147483647)";
    struct Case {
        const char* chosen;
        std::string banks;
    };
    // Over has neither an end time nor the always-on type, so Event is taken. In the second case
    // an always-on bank comes before an event, and of two the one listed last. The others leave no
    // bank: level 500 is not reached, Ended is among the completed ones, and Empty has no tiers.
    for (const Case& each : {
             Case{"Event", bankOf("Over", "") + "," + bankOf("Event", now)},
             Case{"B", bankOf("Event", now) + "," + bankOf("A", always) + "," + bankOf("B", always)},
             Case{"none", bankOf("Later", always + R"(, "AlwaysOnValidationCriteria": {"MinLevelReached": 500})")},
             Case{"none", bankOf("Ended", now)},
             Case{"none", R"({"PiggyBankEventId": "Empty", "PiggyBankType": "eAlwaysOn"})"},
         }) {
        BeginAnew({"Ended"});
        hasNetwork = false;
        Serve(each.banks);
        EXPECT_EQ(Running(), "none") << "it is offline";
        hasNetwork = true;
        // The same settings are served once more, so that the bank is chosen anew now that there
        // is a network.
        Serve(each.banks);
        EXPECT_EQ(Running(), each.chosen) << each.banks;
    }
    EXPECT_TRUE(logged.Take().contains("The piggy bank \"Empty\" has no tiers"));
}

TEST_F(PiggyBank, WonLevelsFillItToTheBrim) {
    ServeBank(Tier("coins_500", 100));
    EXPECT_EQ(Present(), "10/100");
    bank.LevelWon(SideMap);
    isPlayingMiniGame = true;
    bank.LevelWon(Standard);
    EXPECT_EQ(Present(), "10/100");
    isPlayingMiniGame = false;
    bank.LevelWon(Standard);
    EXPECT_EQ(Present(), "60/100");
    // 60 + 50 would be 110, so the bank stops at 100. The amount last added is still the level's
    // 50, but the coins not seen yet are the 40 that fitted in. A further win finds no room, hence
    // 0.
    bank.LevelWon(Standard);
    EXPECT_EQ(Present(), "100/100");
    EXPECT_EQ(bank.GetLastAddedCoinAmount(), 50);
    EXPECT_EQ(bank.CoinsNotSeenYet(), 40);
    EXPECT_FALSE(bank.HasItemsToLose());
    bank.LevelWon(Standard);
    EXPECT_EQ(bank.CoinsNotSeenYet(), 0);
    auto isShownWithAWin = [this] {
        WinLoseItems items;
        bank.GetItemsToWin(items, {WinLossRewardIconFlag::PiggyBank});
        return !items.empty();
    };
    EXPECT_TRUE(isShownWithAWin());
    Buy();
    ASSERT_EQ(Present(), "ended");
    EXPECT_FALSE(isShownWithAWin());
}

TEST_F(PiggyBank, IsPaidAndMovesOnWithEachPurchaseUntilItsLastTierIsGone) {
    struct Case {
        std::string more, story;
    };
    for (const auto& [more, story] :
         {Case{"", "10/100 10/200 ended "},
          Case{R"(, "LoopTopTier": true, "CapacityIncreaseAtTopTier": 30)", "10/100 10/200 10/230 10/260 "}}) {
        BeginAnew();
        ServeBank(Tier("coins_500", 100) + "," + Tier("coins_1600", 200, R"(, "MaxPurchases": 1)"), more);
        Project().Player->Model<PiggyBankDataModel>()->CurrentTier = 0;  // the last tier fits, too
        std::string seen = Present() + " ";
        // Buys until as many entries are seen as the story has. A purchase pays the 10 coins that
        // the tier starts with, so n entries before it mean 10 * n coins after it. With the loop,
        // the top tier grows by 30 each time, from 200 to 230 and 260.
        for (const int before = Owned("Coin"); std::ranges::count(seen, ' ') < std::ranges::count(story, ' ');) {
            const int paid = int(std::ranges::count(seen, ' '));
            Buy();
            EXPECT_EQ(Owned("Coin"), before + 10 * paid);
            seen += Present() + " ";
            // Carries the product's name but was not sold as a bank. If it moved the bank on, the
            // next entry would differ from the story.
            purchases.OnItemRedeemed.Raise({.productID = "coins_500"});  // not the bank, though of that name
        }
        EXPECT_EQ(seen, story);
    }
}

TEST_F(PiggyBank, AParentWhoAgreesLateBuysAtLeastWhatWasTapped) {
    ServeBank(Tier("coins_500", 100));
    const int before = Owned("Coin");
    answerOfPlayer = TestStore::Answer::AskParent;
    for (int purchase = 0; purchase < 2; ++purchase) Buy();
    bank.LevelWon(Standard);
    const std::string first = store.Ledger()[0].transactionID, second = store.Ledger()[1].transactionID;
    // The bank held 10 coins when both purchases were tapped and holds 60 now, so this one pays 60
    // and ends it. The second finds no bank any more and still pays the 10 that were tapped, 70 in
    // all.
    store.Decide(first, true);
    EXPECT_EQ(Owned("Coin"), before + 60);
    EXPECT_EQ(Present(), "ended");
    store.Decide(second, true);
    EXPECT_EQ(Owned("Coin"), before + 70);
}

TEST_F(PiggyBank, OffersOnePopupAfterAnotherAndALastChanceInTheEnd) {
    Serve(fmt::format(R"({{"PiggyBankEventId": "Event", "EndTime": {}, "FullReminderCooldowns": [60, 60],
                          "PiggyBankTiers": [{}, {}]}})",
                      TimeUtils::GetUtcNow() + 1000, Tier("coins_500", 100), Tier("coins_500", 100)));
    // Asks first and marks the popup as shown afterwards, because showing it changes what is due
    // next.
    auto isDue = [&](std::optional<PiggyBankPopupMode> mode) {
        const bool isIt = bank.DuePopup() == mode;
        if (mode) bank.OnPopupShown(*mode);
        return isIt;
    };
    EXPECT_TRUE(isDue(eIntro));
    EXPECT_TRUE(isDue({}));
    bank.AddDebugCoins(100);
    EXPECT_TRUE(isDue(eFull));
    EXPECT_TRUE(isDue({}));
    // One second more than the cooldown of 60, so the reminder comes a second time. After that
    // one, another 61 seconds bring no third.
    Skip(61s);
    EXPECT_TRUE(isDue(eFull));
    Skip(61s);
    EXPECT_TRUE(isDue({}));

    // With the two skips before, 1122 seconds have passed and the event's 1000 are over, yet the
    // bank can still be bought from its last chance.
    Skip(1000s);
    EXPECT_TRUE(isDue(eLastChance));
    Buy();
    EXPECT_EQ(Running(), "none");
    ServeBank(Tier("coins_500", 100));
    bank.OnLastChancePopupClosed();
    EXPECT_EQ(Running(), "Own") << "the popup was about the bank before";
}

TEST_F(PiggyBank, TheNextOneIsShownAtTheNextQuietMoment) {
    // The second tier can be bought from 100 coins on but starts with 10. That must not hold back
    // the popup that tells of the upgrade.
    ServeBank(Tier("coins_500", 100) + "," + Tier("coins_1600", 200, R"(, "MinCoinsToPurchase": 100)"));
    Project().Player->Model<PiggyBankDataModel>()->CurrentTier = 0;  // the last tier fits, too
    bank.OnPopupShown(eIntro);
    Buy();
    ASSERT_EQ(Present(), "10/200");
    EXPECT_TRUE(bank.DuePopup() == eUpgrade) << "also while it holds fewer coins than it should";
}

TEST_F(PiggyBank, WearsOnlyPicturesOfItsOwnFolder) {
    TemporaryFolder folder;
    const UnencryptedFileSystem files(folder.path);
    for (const char* file : {"art/Gold/piggy-bank.x.png", "art/Gold/coin.png", "secret.png"})
        ASSERT_TRUE(files.SaveFile(file, ""));
    SavePicture({.width = 1, .height = 1, .pixels = {~0u}}, folder.path + "/art/Frame.png");
    // The files in the Gold folder are empty, so trying to load one leaves a complaint with the
    // picture's name in the log. That complaint shows that the skin has put its own file in place
    // of the built-in picture.
    auto isNew = [&](const char* picture) {  // a file that can't be read is told of, and the built-in picture shows
        game.engine.pictures.TryFind(picture);
        return logged.Take().contains(picture);
    };
    PiggyBankData bankWithArt{.PiggyBankEventId = "Gold", .PiggyBankTiers = {{}}};
    bankWithArt.DefaultPiggyAnimationsFolder = "Gold";
    // This path leads out of the art folder, so the herald has to keep its built-in picture. The
    // coin keeps its own too, although the Gold folder has a file of that name.
    bankWithArt.IntroHeraldImage = "../secret.png";
    bankWithArt.PiggyBankTiers[0].PiggyBankTierImageAssets.SaleItemFrame = "Frame.png";
    PiggyBankSkin skin;
    skin.Wear(bankWithArt, 0, folder.path + "/art");
    EXPECT_TRUE(isNew("piggy-bank"));
    EXPECT_FALSE(isNew("piggy-herald"));
    EXPECT_FALSE(isNew("coin"));
    EXPECT_EQ(game.engine.pictures.TryFind("piggy-shop-frame")->left, 358) << "where the bank stands";
    skin.TakeOff();
    EXPECT_FALSE(game.engine.pictures.TryFind("piggy-shop-frame"));
}

// Uses the game's own controller rather than a separate one. The intro is marked as shown, so that
// it does not come up in the home scene before what a test waits for.
struct PiggyBankAtHome : HomeBench, ShopOf {
    PiggyBankAtHome() : ShopOf(game) {
        Project().Player->SetLevelToPlay(20);
        EXPECT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
        bank.DebugForcePiggyBankActive("PiggyBank");
        bank.OnPopupShown(eIntro);
    }
    PiggyBankEventController& bank = Made<PiggyBankEventController>();
};

TEST_F(PiggyBankAtHome, TheCoinsOfALevelFlyToItsMedallionAndItAsksToBeBoughtWhenFull) {
    bank.DebugUpdatePiggyBankTier(-2);
    // Leaves room for a single coin, so the next won level fills the bank and the popup for a full
    // one comes up at home.
    bank.AddDebugCoins(bank.GetMaxCapacity() - bank.GetCurrentCoins() - 1);
    OpenLevel("27");
    Scene().ForceLevelWin(0, true);
    Press("ContinueButton");
    ASSERT_TRUE(BootFlowEnds());
    EXPECT_EQ(bank.CoinsNotSeenYet(), 0);
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup()); }));
    EXPECT_EQ(TextOf("progressText"), "1,400/1,400");
    Press("CloseButton");
    ASSERT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    Press("PlayButton");
    EXPECT_TRUE(WaitFor([] { return bool(ObjectIdentifier::Find("LevelSelectPlayButton")); }));
}

TEST_F(PiggyBankAtHome, LeadsToTheHomePageWhenItsCoinsHaveLanded) {
    OpenIdleHome();
    Press("RecipeTabButton");
    ASSERT_EQ(PageAtRest(), 4);
    auto popup = LoadScreen<PiggyBankBreakPopup>(PiggyBankBreakPopup::PopupPath);
    popup->Setup({.items = {{.name = "Coin", .quantity = 500}}}, /*wasFull=*/true);
    CurrentScene().PopupManager->Open(popup);
    ASSERT_TRUE(WaitFor([&] { return popup->IsAtRest(); }));
    // Two taps with half a second after each: the popup may need more than one before it lets its
    // coins fly and closes.
    for (int tap = 0; tap < 2; ++tap, Wait(0.5f)) popup->Escape();
    EXPECT_TRUE(WaitFor([] { return Pager().CurrentTabType() == TabIconType::Home; }));
}
