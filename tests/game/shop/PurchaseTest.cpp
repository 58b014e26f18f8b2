/*
 * Drives purchases in a running game against a scripted test store and compares three things: what
 * the player owns, what the counters show and which callbacks were heard. The fixture writes
 * completions, deferrals, failures and the end of each presentation into one string in order of
 * arrival, so a single comparison checks both content and order. Tests usually open home, wait
 * until purchases are ready, replace the store's askPlayer with an answer of their own and then
 * work through the popups by button name. The last three tests build their games by hand, because
 * they need a device folder that outlives one game, or a server.
 */
#include "ShopBench.h"
#include "game/OnlineSession.h"
#include "game/economy/lives/GiftController.h"
#include "game/framework/time/TimeUtils.h"
#include "game/shop/sales/SalesDataModel.h"
#include "packages/FileManagement/CopyAsKilled.h"

namespace {
// RunningGame has to come before ShopOf among the bases, because ShopOf takes its references out
// of the game while it is constructed.
struct Purchases : RunningGame, ShopOf {
    Purchases() : ShopOf(game) {
        purchases.OnPurchaseCompleteCallback.Add(this, [this](const std::string& id) { heard += id + " complete; "; });
        purchases.OnPurchaseDeferredCallback.Add(this, [this](const std::string& id) { heard += id + " deferred; "; });
        purchases.OnPurchaseFailureCallback.Add(this, &Purchases::OnFailure);
        purchases.PurchasePresentationComplete().Add(this, [this] { heard += "shown; "; });
    }
    // The reason is written as JSON and so arrives in quotation marks, as in coins_500
    // "UserCancelled"; which is why the expected strings contain escaped quotes.
    void OnFailure(const std::string& id, PurchaseFailureReason reason) {
        heard += fmt::format("{} {}; ", id, PrintJson(ToJson(reason)));
    }
    // Reading also empties the string, so an expectation covers just what was heard since the
    // previous call. A test that skips a call finds the older entries in front of the newer ones.
    std::string Heard() { return std::exchange(heard, ""); }
    void OpenShop() {
        OpenHome();
        ASSERT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
        MenuServices::Current().OpenShop("CoinsButton", "HomeScreen");
    }
    // Looks for the product id of the shop, such as Coins1, while the callbacks report the store
    // id, such as coins_500. The search is repeated until the item is listed, a popup is open and
    // the button accepts presses, since a press before that would not be what a player can do.
    void TapPriceOf(const std::string& productId) {
        Ref<ShopItemView> view;
        ASSERT_TRUE(WaitFor([&] {
            for (auto& each : game.engine.Root().GetAll<ShopItemView>())
                if (each->Item().productID == productId) view = each;
            return view && CurrentPopup() && view->Object().Find("buy")->IsInteractable();
        }));
        view->Object().Find("buy")->Get<Button>()->Press();
    }
    // Popups need some frames to close, so this waits for the last one and returns false if one is
    // still there when the time is up.
    bool NoPopupIsLeft() {
        return WaitFor([] { return !CurrentPopup(); });
    }
    std::string heard;
};

// Stands in for a feature that sells something of its own. Each call of Grant is recorded before
// the answer is given, so refused attempts are counted in the text as well.
struct ScriptedGranter : IPurchaseGranter {
    bool Sells(const std::string& id) const override { return id == "coins_1600"; }
    bool Grant(const std::string& id, const std::string& receipt) override {
        granted += id + (receipt.starts_with("purchase:") ? " with receipt; " : "; ");
        return !refuses;
    }
    std::string granted;
    bool refuses = false;
};
}

// Follows one purchase from the tap to the counter. The coins belong to the player as soon as the
// store has answered, but the counter keeps the old number until the goods are collected.
TEST_F(Purchases, CoinsAreBoughtInTheShop) {
    OpenShop();
    const int before = Owned("Coin");
    TapPriceOf("Coins1");
    Press("TestStoreBuy");
    EXPECT_EQ(Owned("Coin"), before + 500);
    // Owned and shown differ on purpose here: 500 coins are already in the inventory, and the
    // presentation has yet to bring them to the counter.
    EXPECT_EQ(Shown("Coin"), before);
    Press("PurchaseInfoButton");
    Press("CollectPurchaseButton");
    EXPECT_TRUE(NoPopupIsLeft());
    EXPECT_EQ(Heard(), "coins_500 complete; shown; ");
    // The counter may take some frames to catch up, so it is waited for and not read at once.
    EXPECT_TRUE(WaitFor([&] { return Shown("Coin") == before + 500; }));
    EXPECT_TRUE(IsAllConfirmed(*this));
    // The history counts by the product id of the shop, not by the store id that the callbacks
    // carry.
    EXPECT_EQ(history.GetPurchasedProductCount("Coins1"), 1);
}

TEST_F(Purchases, TheOtherAnswersEndInTheirOwnMessageAndTheShopStaysOpen) {
    OpenShop();
    // Each row holds the button pressed in the store's dialog, the callback text it must cause and
    // the message the player reads.
    const std::array<std::array<const char*, 3>, 3> answers = {
        {{"TestStoreCancel", "coins_500 \"UserCancelled\"; ", "Nothing was bought, and nothing was paid."},
         {"TestStoreFail", "coins_500 \"PaymentDeclined\"; ", "The purchase did not work. Please try again later."},
         {"TestStoreAskParent", "coins_500 deferred; ", "Your order will arrive once it is confirmed."}}};
    for (const auto& [button, expected, message] : answers) {
        TapPriceOf("Coins1");
        Press(button);
        EXPECT_EQ(Heard(), expected);
        EXPECT_EQ(TextOf("ShopPurchaseInfoPopup message"), message);
        Press("PurchaseInfoButton");
        // The shop has to be the current popup again before the next round can tap a price in it.
        EXPECT_TRUE(WaitFor([] { return CurrentPopup().As<ShopPopup>(); }));
    }
    Press("CloseButton");
    EXPECT_TRUE(NoPopupIsLeft());

    const int before = Owned("Coin");  // and later the parent agrees
    // The order that waits for the parent is taken from the front of the ledger, so the cancelled
    // and the failed attempt must not have left entries before it. The decision is granted within
    // the call: the coins are checked without a frame in between.
    store.Decide(store.Ledger().front().transactionID, true);
    EXPECT_EQ(Owned("Coin"), before + 500);
}

// Covers an unreachable store, a second attempt during an open one and a wait that the player
// gives up. Each ends in a callback with the store id and in a popup that has to be dismissed
// before the next step.
TEST_F(Purchases, AnAttemptThatCannotBeginFailsByName) {
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
    const ShopItem coins = Item("Coins1");
    store.isReachable = [] { return false; };
    purchases.PurchaseItem(coins, "");
    EXPECT_EQ(Heard(), "coins_500 \"PurchasingUnavailable\"; ");
    Press("PurchaseInfoButton");
    store.isReachable = [] { return true; };
    store.askPlayer = [](const IapProduct&, const TestStore::Answered&) {};  // it never answers
    purchases.PurchaseItem(coins, "");
    // The first attempt is still open because the store gives no answer, so this second one is
    // turned away. The first stays silent until it is given up below.
    purchases.PurchaseItem(coins, "");
    EXPECT_EQ(Heard(), "coins_500 \"ExistingPurchasePending\"; ");
    Press("PurchaseInfoButton");
    // The button is not offered at once. The limit of 25 has to stay above the time the game lets
    // pass before it appears.
    ASSERT_TRUE(WaitFor([] { return bool(ObjectIdentifier::Find("GiveUpWaitingButton")); }, 25));
    Press("GiveUpWaitingButton");
    // Giving up is reported as deferred and not as a failure.
    EXPECT_EQ(Heard(), "coins_500 deferred; ");
    Press("PurchaseInfoButton");
    EXPECT_TRUE(NoPopupIsLeft());
}

// The purchase begins at home and the wait is ended from within a level, so neither the pending
// state nor its button may depend on the scene in which the purchase started.
TEST_F(Purchases, AWaitOutlastsItsSceneAndCanBeGivenUpInTheNext) {
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
    store.askPlayer = [](const IapProduct&, const TestStore::Answered&) {};  // it never answers
    purchases.PurchaseItem(Item("Coins1"), "");
    game.StartLevel("2");
    ASSERT_TRUE(ComesTo("MatchGameScene"));
    ASSERT_TRUE(WaitFor([] { return bool(ObjectIdentifier::Find("GiveUpWaitingButton")); }, 40));
    Press("GiveUpWaitingButton");
    EXPECT_EQ(Heard(), "coins_500 deferred; ");
    // Once the wait is given up, the manager has to be free again without a further answer from
    // the store.
    EXPECT_FALSE(purchases.IsBusy());
}

TEST_F(Purchases, TestersCanHaveEachOneGrantedTwice) {
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
    // The store answers inside the call, so the purchase is already granted when PurchaseItem
    // returns and can be checked without stepping the game.
    store.askPlayer = [](const IapProduct&, const TestStore::Answered& answer) { answer(TestStore::Answer::Buy); };
    purchases.EnableDoublePurchase = true;
    const int before = Owned("Coin");
    purchases.PurchaseItem(Item("Coins1"), "");
    // One purchase of 500 coins is granted twice with the switch on, which makes 1000, and the
    // history counts both.
    EXPECT_EQ(Owned("Coin"), before + 1000);
    EXPECT_EQ(history.GetPurchasedProductCount("Coins1"), 2);
    EXPECT_TRUE(IsAllConfirmed(*this));
}

TEST_F(Purchases, APurchaseThatIsDeliveredTwiceIsPaidOnce) {
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
    const int before = Owned("Coin");
    // The store hands over its paid purchases again right after the answer, while the first
    // delivery may still be waiting for its confirmation. That is the moment in which the same
    // transaction could be granted a second time.
    store.askPlayer = [this](const IapProduct&, const TestStore::Answered& answer) {
        answer(TestStore::Answer::Buy);
        store.DeliverPaidPurchases();
    };
    purchases.PurchaseItem(Item("SnackBox"), "");
    // The box holds 2500 coins. A second grant would show as 5000 here and as two entries in the
    // history.
    EXPECT_EQ(Owned("Coin"), before + 2500);
    EXPECT_EQ(history.GetAllPurchases().size(), 1u);
}

TEST_F(Purchases, LivesArriveAsGiftsAndDurationsAreCreditedOnce) {
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
    ShopItem item = Item("Coins1");
    // The payouts are replaced in a copy of the item, so the grant has to follow the item that was
    // passed and not the catalogue entry of the same name.
    item.payouts = {{"Heart", 3}, {"InfiniteLives", 3600}};
    store.askPlayer = [](const IapProduct&, const TestStore::Answered& answer) { answer(TestStore::Answer::Buy); };
    purchases.PurchaseItem(item, "");
    EXPECT_EQ(Made<GiftController>().GiftCount(), 3);
    const int end = Owned("InfiniteLives");
    // For this item the quantity is a point in time in UTC seconds, not an amount. Buying 3600
    // gives now plus 3600, and the tolerance of 2 allows for the time that passes between grant
    // and check.
    EXPECT_NEAR(end, int(TimeUtils::GetUtcNow()) + 3600, 2);
    Press("PurchaseInfoButton");
    Press("CollectPurchaseButton");
    EXPECT_TRUE(NoPopupIsLeft());
    // Gives the presentation time to finish. If collecting credited the duration again, the end
    // would have moved and would no longer equal the value read before.
    Wait(3);
    EXPECT_EQ(Owned("InfiniteLives"), end);
}

TEST_F(Purchases, AFeatureGrantsWhatTheShopDoesNotList) {
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
    store.askPlayer = [](const IapProduct&, const TestStore::Answered& answer) { answer(TestStore::Answer::Buy); };
    ScriptedGranter granter;
    purchases.granters.push_back(&granter);
    ShopItem offer = Item("Coins1");
    // The granter is asked by store id, so changing this one field turns the copied item into
    // something the feature sells.
    offer.purchaseID_GP = "coins_1600";

    granter.refuses = true;
    purchases.PurchaseItem(offer, "");
    // A grant that is refused counts as deferred: the player reads the same message as for an
    // order that awaits a parent.
    EXPECT_EQ(Heard(), "coins_1600 deferred; ");
    EXPECT_EQ(TextOf("ShopPurchaseInfoPopup message"), "Your order will arrive once it is confirmed.");
    Press("PurchaseInfoButton");
    // Leaves time in which a confirmation would empty the ledger, so that the next check means
    // something.
    Wait(1);
    ASSERT_EQ(store.Ledger().size(), 1u);  // it is paid, so the store keeps it
    granter.refuses = false;
    store.DeliverPaidPurchases();
    // Two entries for one payment: the refused attempt and the successful one, both with the
    // receipt.
    EXPECT_EQ(granter.granted, "coins_1600 with receipt; coins_1600 with receipt; ");
    Press("PurchaseInfoButton");
    EXPECT_TRUE(IsAllConfirmed(*this));
    EXPECT_TRUE(NoPopupIsLeft());  // it has none of its own, and blocks nobody
    // Complete and shown are both heard although no CollectPurchaseButton was pressed, because the
    // presentation has nothing of its own to collect.
    EXPECT_EQ(Heard(), "coins_1600 complete; shown; ");
}

// Both purchases are made without a frame in between, so the second arrives while the popup of the
// first is still open.
TEST_F(Purchases, OverlappingOnesAreShownOneAfterTheOther) {
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
    store.askPlayer = [](const IapProduct&, const TestStore::Answered& answer) { answer(TestStore::Answer::Buy); };
    const int before = Owned("Coin");
    purchases.PurchaseItem(Item("Coins1"), "");
    purchases.PurchaseItem(Item("Coins2"), "");
    Press("PurchaseInfoButton");
    Press("CollectPurchaseButton");
    Press("CollectPurchaseButton");
    EXPECT_TRUE(NoPopupIsLeft());
    // The second purchase is heard as complete only after the first has been shown. The order in
    // this string is the actual check.
    EXPECT_EQ(Heard(), "coins_500 complete; shown; coins_1600 complete; shown; ");
    // 500 and 1600 coins make 2100.
    EXPECT_TRUE(WaitFor([&] { return Shown("Coin") == before + 2100; }));
}

TEST_F(Purchases, ASceneThatEndsTakesThePopupsAlongAndHoldsNothingBack) {
    OpenHome();
    ASSERT_TRUE(WaitFor([&] { return purchases.IsReady(); }));
    store.askPlayer = [](const IapProduct&, const TestStore::Answered& answer) { answer(TestStore::Answer::Buy); };
    purchases.PurchaseItem(Item("Coins1"), "");
    Press("PurchaseInfoButton");
    // Waits until the goods are on screen but not collected, so that the change of scene
    // interrupts the presentation halfway.
    ASSERT_TRUE(WaitFor([] { return bool(Engine::Current().Root().Find("hamperRoot")); }));
    OpenLevel("2");
    // The purchase still counts as shown though nobody collected it, which lets whatever waits for
    // that callback go on. The counter must then agree with the inventory.
    EXPECT_EQ(Heard(), "coins_500 complete; shown; ");
    EXPECT_EQ(Shown("Coin"), Owned("Coin"));
}

// A copy of the player's folder is what a kill at that moment would leave.
TEST(KilledPurchase, IsThereOnceAfterTheNextStartWheneverItHappens) {
    // One folder holds what the first game writes, and each moment to be tested gets a copy of it
    // in kills. The block below ends the first game before a copy is started.
    TemporaryFolder device;
    std::vector<std::unique_ptr<TemporaryFolder>> kills;
    int coins = 0, hammers = 0;
    {
        Bot first({.player = device.path + "/player"});
        first.game.Start();
        ASSERT_TRUE(first.ComesTo("MainMenuScene"));
        ShopOf shop(first.game);
        ASSERT_TRUE(first.WaitFor([&] { return shop.purchases.IsReady(); }));
        coins = shop.Owned("Coin");
        hammers = shop.Owned("InGameBoostDamageCell");

        // Copies the folder as it is at this moment and lets the first game run on, so one run
        // yields many different kills.
        auto killHere = [&] {
            kills.push_back(std::make_unique<TemporaryFolder>());
            CopyAsKilled(device.path, kills.back()->path);
        };
        // The copy is made before the step, so the first one shows the disk right after the button
        // was pressed and before another frame has run.
        auto killAfterEachOf = [&](int frames) {
            for (; frames > 0; --frames) killHere(), first.Step();
        };
        shop.purchases.OnItemRedeemed.Add(&kills, [&](const ShopItem&) { killHere(); });  // paid, and not yet saved
        // The item is looked up by its store id. The history below knows the same item as
        // StarterBasket.
        shop.purchases.PurchaseItem(*shop.shop.GetItemByPlatformPurchaseId("sale_starter"), "");
        first.Press("TestStoreBuy");
        killAfterEachOf(4);
        first.Press("PurchaseInfoButton");
        killHere();
        first.Press("CollectPurchaseButton");
        killHere();
        ASSERT_TRUE(first.WaitFor([&] { return shop.Shown("Coin") == coins + 2500; }));
        // If the item is redeemed once, this is the eighth copy: one during redemption, four
        // between frames, and one each after the two buttons and at the end.
        killHere();
    }
    for (const auto& killed : kills) {
        GameSurroundings surroundings;
        Bot next({.player = killed->path + "/player"});
        ShopOf shop(next.game);
        // This has to come before the counts. A purchase whose grant was not saved before the kill
        // is still with the store, and the wait gives it time to be delivered and confirmed.
        ASSERT_TRUE(shop.IsAllConfirmed(next));
        // The same numbers must hold for each copy. Less would mean that a paid purchase was lost,
        // more that it was granted both from the save and from the store.
        EXPECT_EQ(shop.Owned("Coin"), coins + 2500);
        EXPECT_EQ(shop.Owned("InGameBoostDamageCell"), hammers + 2);
        EXPECT_EQ(shop.Shown("Coin"), coins + 2500);
        EXPECT_EQ(shop.history.GetPurchasedProductCount("StarterBasket"), 1);
        // The sales keep a count of their own beside the purchase history. A missing entry reads
        // as 0 here and fails the comparison.
        EXPECT_EQ(Project().Player->Model<SalesDataModel>()->SalePurchaseHistory["StarterBasket"], 1);
        EXPECT_EQ(surroundings.logged.Take(), "");
    }
}

TEST(DeferredPurchase, BringsWhatWasTappedAlsoIfNothingSellsItAfterARestart) {
    TemporaryFolder device;
    int coins = 0;
    // Two runs on one device folder: the first taps and ends, the second starts from what was
    // saved and lets the parent agree.
    for (bool isTapped : {false, true}) {
        Bot bot({.player = device.path + "/player"});
        ShopOf shop(bot.game);
        ASSERT_TRUE(bot.WaitFor([&] { return shop.purchases.IsReady(); }));
        if (!isTapped) {
            coins = shop.Owned("Coin");
            shop.store.askPlayer = [](const IapProduct&, const TestStore::Answered& answer) {
                answer(TestStore::Answer::AskParent);
            };
            ShopItem onSale = shop.Item("Coins1");
            // 7000 coins are in no listed version of this item, which pays 500. The second run can
            // only arrive at this number if the tapped payouts were kept along with the order.
            onSale.payouts = {{"Coin", 7000}};
            shop.purchases.PurchaseItem(onSale, "");
            // Leaving the iteration destroys the bot and with it the first game, so the next round
            // is a real restart.
            continue;
        }
        shop.store.Decide(shop.store.Ledger().front().transactionID, true);
        EXPECT_EQ(shop.Owned("Coin"), coins + 7000);
        EXPECT_TRUE(shop.IsAllConfirmed(bot));
    }
}

TEST(OnlinePurchase, IsRecordedInDollars) {
    TemporaryFolder device;
    TestServer server;
    OnlineSession session(device.path, server.settings);
    session.Connect();
    ShopOf shop(session.game);
    // Both conditions are needed before the purchase: without the exchange rates there would be
    // nothing to convert the price with.
    session.StepUntil([&] { return shop.purchases.IsReady() && shop.history.ExchangeRates->CurrencyExchangeRates(); });
    shop.store.askPlayer = [](const IapProduct&, const TestStore::Answered& answer) { answer(TestStore::Answer::Buy); };
    shop.purchases.PurchaseItem(shop.Item("Coins1"), "");
    // A price of 0.99 at 0.92 units to the dollar is 0.99 / 0.92, or about 1.076 dollars.
    EXPECT_NEAR(shop.history.GetAllPurchases().at(0).value, 0.99 / 0.92, 0.001);
}
