/*
 * Opens the shop as a popup, as a page of the menu and from within a level, and checks which items
 * it lists, what it reports about a visit and how it behaves around a purchase. The fixture
 * answers purchases with a yes and replaces the sales by a list that the tests fill themselves.
 * Lists are compared as product ids in one string, and visits are collected from signals in the
 * same way. The piggy bank popup is covered at the end.
 */
#include "ShopBench.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/progression/piggybank/PiggyBankPurchasePopup.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/shop/screen/ShopTab.h"

namespace {
// A source of sales without any rules: it returns what a test put into the list. A change reaches
// the shop when the test raises the matching callback afterwards.
struct RunningSales : ISales {
    std::vector<SaleItem> CurrentActiveSales() const override { return active; }
    std::vector<SaleItem> active;
};

struct ShopScreen : RunningGame, ShopOf {
    ShopScreen() : ShopOf(game) {
        shop.sales = &sales;
        store.askPlayer = [](const IapProduct&, const TestStore::Answered& answer) { answer(TestStore::Answer::Buy); };
        Project().SignalBus->Subscribe<StoreInteractionSignal>(this, &ShopScreen::OnVisit);
    }
    // One entry for each signal, as in "CoinsButton purchase 3 s; ".
    void OnVisit(const StoreInteractionSignal& signal) {
        visits += fmt::format("{} {} {} s; ", signal.Context, signal.Outcome, signal.TimeSpent);
    }
    // Goes home only if another scene is active, so it can be called again and again in one test.
    // It returns once the store is ready and items are listed, which Buy relies on.
    void OpenShop() {
        if (game.engine.scenes.ActiveName() != "MainMenuScene") OpenHome();
        MenuServices::Current().OpenShop("CoinsButton", "HomeScreen");
        ASSERT_TRUE(WaitFor([&] { return purchases.IsReady() && CurrentPopup()->IsAtRest() && !Listed().empty(); }));
    }
    std::string Listed() {  // from top to bottom
        std::string ids;
        for (const auto& view : game.engine.Root().GetAll<ShopItemView>()) ids += view->Item().productID + " ";
        return ids;
    }
    // The press ends the function. The failure is reached only if no listed item matches, and its
    // text names those that were there.
    void Buy(const std::string& productId) {
        for (const auto& view : game.engine.Root().GetAll<ShopItemView>())
            if (view->Item().productID == productId) return view->Object().Find("buy")->Get<Button>()->Press();
        FAIL() << productId << " is not in " << Listed();
    }
    // Waits until no popup is left, the shop included, so that the shop can be opened afresh
    // afterwards.
    void TakeGoods() {
        Press("PurchaseInfoButton");
        Press("CollectPurchaseButton");
        ASSERT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    }
    void StartSale() {
        sales.active = {{.shopItem = {.productID = "Sale",
                                      .purchaseID_GP = "bundle_sunday_roast",
                                      .payouts = {{"Coin", 5}},
                                      .bundleName = "Heading[Shop]",
                                      .saleId = "S"},
                         .saleID = "S",
                         .endTime = int(TimeUtils::GetUtcNow() + 3600)}};
        // Raised after the list is filled, because listeners ask for the active sales when they
        // hear of the start.
        sales.OnSaleStartCallback.Raise();
    }
    RunningSales sales;
    std::string visits;
};
}

TEST_F(ShopScreen, WaitsForTheStoreAndShowsTheChosenItemsThenAll) {
    OpenHome();
    store.isReachable = [] { return false; };
    MenuServices::Current().OpenShop("CoinsButton", "HomeScreen");
    Wait(2);
    EXPECT_EQ(TextOf("shopInactiveViewText"), "The store can't be reached. Please check your connection.");
    EXPECT_EQ(Listed(), "");
    store.isReachable = [] { return true; };
    // The shop has to notice by itself that the store is back. Nothing is pressed, and this is the
    // time it gets.
    Wait(0.6f);
    // At first a selection of five items is shown, and the button then brings all ten.
    EXPECT_EQ(Listed(), "SnackBox ChefsBanquet Coins1 Coins2 Coins3 ");
    Press("MoreOffersButton");
    EXPECT_EQ(Listed(), "SnackBox SundayRoast ChefsBanquet HouseWarming Coins1 Coins2 Coins3 Coins4 Coins5 Coins6 ");
}

TEST_F(ShopScreen, WhatMayBeBoughtOnceMakesRoomForTheNextOfItsGroup) {
    OpenShop();
    Press("MoreOffersButton");
    Buy("HouseWarming");
    TakeGoods();
    OpenShop();
    Press("MoreOffersButton");
    EXPECT_FALSE(Listed().contains("HouseWarming"));
    // This item is not in the full list of the previous test. It takes the place of the one that
    // was bought.
    EXPECT_TRUE(Listed().contains("RoyalFeast"));
}

TEST_F(ShopScreen, ReportsEachVisitAndMarksWhatWasSeenOnce) {
    OpenShop();
    EXPECT_TRUE(Find("newView")->IsActive());
    Wait(10);
    Press("CloseButton");
    ASSERT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    // Two visits with a purchase follow the one without, and the marker of new items must not
    // return for any bundle already seen.
    for (int i = 0; i < 2; ++i) {
        OpenShop();
        Buy("Coins1");
        TakeGoods();
    }
    OpenShop();
    EXPECT_FALSE(Find("newView")->IsActive());
    const auto& seen = Project().Player->Model<PlayerBehaviour>()->SeenShopBundles;
    EXPECT_EQ(std::ranges::count(seen, "Heading[Bundle_SnackBox]"), 1);
    // The time of a visit that lasted a little over 10 seconds starts with a 1, so the exact
    // number of seconds is left open.
    EXPECT_TRUE(visits.starts_with("CoinsButton no_purchase 1")) << visits;
    // The separator begins with an underscore and so occurs in "no_purchase " but not in "
    // purchase ". Two pieces mean one separator, hence exactly one visit without a purchase.
    EXPECT_EQ(std::ranges::distance(Split(visits, "_purchase ")), 2) << visits;
}

TEST_F(ShopScreen, APageOfTheMenuReportsEachVisit) {
    OpenHome();
    auto page = LoadScreen<ShopTab>("Prefabs/UI/Pages/ShopPage");
    ASSERT_TRUE(WaitFor([&] { return purchases.IsReady() && !Listed().empty(); }));
    for (bool buys : {true, false}) {
        page->Focused(FocusState::eFocus);
        if (buys) {
            Buy("Coins1");
            // The menu must not scroll away from the page while a purchase is under way. The lock
            // is released some time after the goods are taken.
            EXPECT_TRUE(page->LockTabMenuScrolling());
            TakeGoods();
        }
        EXPECT_TRUE(WaitFor([&] { return !page->LockTabMenuScrolling(); }));
        page->Focused(FocusState::eNoFocus);
    }
    EXPECT_TRUE(visits.starts_with("manual purchase ")) << visits;
    EXPECT_TRUE(visits.contains("; manual no_purchase ")) << visits;
}

TEST_F(ShopScreen, APurchaseDuringALevelLeadsBackToTheLevel) {
    OpenLevel("2");
    MenuServices::Current().OpenShop("play_on", "PlayOn_");
    ASSERT_TRUE(WaitFor([&] { return purchases.IsReady() && CurrentPopup()->IsAtRest() && !Listed().empty(); }));
    EXPECT_EQ(Project().Player->Model<PlayerBehaviour>()->ShopContext,
              "PlayOn_" + LevelServices::Current().levels.LevelFileName());
    const int before = Owned("Coin");
    Buy("SnackBox");
    TakeGoods();
    // Waits for the level to settle as well as for the coins, which shows that play can go on
    // after the purchase.
    EXPECT_TRUE(WaitFor([&] { return Shown("Coin") == before + 2500 && IsSettled(); }));
}

TEST_F(ShopScreen, ASaleThatStartsDuringAPurchaseShowsAfterIt) {
    OpenShop();
    StartSale();
    EXPECT_TRUE(Listed().starts_with("Sale SnackBox SundayRoast"));
    EXPECT_EQ(TextOf("timeLeft"), "Ends in 1h 00m");
    // The sale ends while the store's question is open. The item has to stay listed until the
    // purchase is answered, and it leaves the list after the failure message is dismissed.
    store.askPlayer = [this](const IapProduct&, const TestStore::Answered& answer) {
        sales.active.clear();
        sales.OnSaleEndCallback.Raise();
        EXPECT_TRUE(Listed().starts_with("Sale"));
        answer(TestStore::Answer::Fail);
    };
    Buy("Sale");
    Press("PurchaseInfoButton");
    EXPECT_TRUE(WaitFor([&] { return Listed().starts_with("SnackBox"); }));
}

TEST_F(ShopScreen, ThePiggyBankIsSmashedWithTwoTapsAndItsCoinsArrive) {
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
    ShopSamples samples;
    samples.FillEmptySlots(shop);
    const int before = Owned("Coin");
    CurrentScene().PopupManager->Open(
        PiggyBankPurchasePopup::Create(samples.PiggyBank(), PiggyBankPopupMode::eRegular, "Test"));
    Press("BuyPiggyBankButton");
    EXPECT_EQ(Owned("Coin"), before + 1800);
    Press("PurchaseInfoButton");
    Press("SmashPiggyBankButton");
    // A second tap right after the first is ignored. The payout is still hidden after a second of
    // waiting, and the tap after that is the one that counts.
    Press("SmashPiggyBankButton");  // too soon
    Wait(1);
    EXPECT_FALSE(Find("coinPayoutObject")->IsActive());
    Press("SmashPiggyBankButton");
    ASSERT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    EXPECT_TRUE(WaitFor([&] { return Shown("Coin") == before + 1800; }));
}

// The last chance ends with its popup, and the shop has no piggy bank any more.
TEST_F(ShopScreen, ThePiggyBankLeadsToTheShopOnlyWhileItIsThere) {
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
    ShopSamples samples;
    for (auto mode : {PiggyBankPopupMode::eRegular, PiggyBankPopupMode::eLastChance}) {
        auto popup = PiggyBankPurchasePopup::Create(samples.PiggyBank(), mode, "Test");
        // The popup is created but not opened, so the button's own flag is read and not whether it
        // is visible in the scene.
        EXPECT_EQ(popup->Object().Find("toShop")->IsActiveSelf(), mode == PiggyBankPopupMode::eRegular);
        popup->Object().Destroy();
    }
}
