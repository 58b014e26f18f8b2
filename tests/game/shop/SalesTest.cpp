/*
 * Checks when sales begin, end and follow one another, what their popups do, and how prices and
 * pictures are derived. Most tests serve sales as JSON, step the game through Running and compare
 * the ids it returns, each followed by a space. Time passes by skipping the clock, and a sale
 * whose time is up stays listed until its last chance popup has been answered. The final two tests
 * stand apart: one checks the price arithmetic without a game, the other loads pictures from a
 * test server.
 */
#include "SalesBench.h"
#include "base/Base64.h"
#include "engine/Pictures.h"
#include "game/OnlineSession.h"
#include "game/framework/assets/DiskAssets.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/framework/time/TimeUtils.h"
#include "game/home/HomeScreen.h"
#include "game/hub/MetaGameHandler.h"
#include "game/platform/links/SalesDeeplinkHandler.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/shop/sales/SalePopupView.h"
#include "game/shop/sales/SalePrices.h"
#include "packages/FileManagement/TemporaryFolder.h"

namespace {
struct TimedSales : SalesBench {
    TimedSales() { Project().SignalBus->Subscribe<GenericEventSignal>(this, &TimedSales::OnSignal); }
    // The signal bus carries other events too, so only the popup's own is recorded. The outcomes
    // line up in the order in which the popups were answered.
    void OnSignal(const GenericEventSignal& signal) {
        if (signal.EventName == "offer_popup_shown")
            outcomes += signal.Properties.at("outcome").get<std::string>() + " ";
    }
    // Hides the version of the base and waits for the end of the boot flow as well, so that a test
    // starts from a home screen that has come to rest.
    void OpenHome() {
        RunningGame::OpenHome();
        ASSERT_TRUE(WaitFor([&] { return purchases.IsReady() && HomeScreen::Current()->BootFlowCompleted(); }));
    }
    // The sale must be active, since the result of the lookup is dereferenced. The task is kept in
    // showing, so that IsClosed can tell whether the whole flow has ended.
    void Show(const std::string& saleId) {
        showing = sales.ShowSalePopup(*sales.GetSaleItem(saleId), "Test");
        ASSERT_TRUE(WaitFor([] { return CurrentPopup() && CurrentPopup()->IsAtRest(); }));
    }
    // A missing popup alone is not enough: between two popups of one flow there may be none, while
    // the task is still running.
    bool IsClosed() {
        return WaitFor([&] { return !CurrentPopup() && showing.IsEnded(); });
    }
    void Buy() {
        Press("BuySaleButton");
        Press("PurchaseInfoButton");
        Press("CollectPurchaseButton");
    }
    Task<> showing;
    std::string outcomes;
};
// Three kinds to combine: one with a fixed window, one that runs for 100 from its start and then
// has a cooldown of 500, and a starter bundle that may be bought once. Skip(200s) is enough to
// pass the end of the latter two.
const std::string
    regular = R"({"saleID": "Regular", "startTime": 0, "endTime": 2147483647})",
    targeted = R"({"saleID": "Targeted", "saleType": "eTargeted", "duration": 100, "targetedSaleCooldown": 500})",
    starter = R"({"saleID": "Starter", "duration": 100, "salePurchaseLimit": 1})";
}

TEST_F(TimedSales, OneOfEachKindRunsAndAStarterBundleKeepsTargetedOnesAway) {
    OpenHome();
    isOnline = false;
    Serve(regular + "," + targeted, starter);
    // Nothing begins while the device is offline, although all three have been served.
    EXPECT_EQ(Running(), "");
    isOnline = true;
    EXPECT_EQ(Running(), "Starter Regular ");
    Serve(regular + "," + targeted);  // the starter bundle is withdrawn
    Step();
    EXPECT_EQ(Running(), "Regular Targeted ");
}

TEST_F(TimedSales, ALinkOpensOneThatRunsAlsoWhenItCouldNoLongerBegin) {
    OpenHome();
    // The criterion holds when the sale begins and is broken by the level set below. A running
    // sale is not tested against it again, so the link still finds it.
    Serve(R"({"saleID": "Regular", "startTime": 0, "endTime": 2147483647,
              "validationCriteria": {"MaxLevelReached": 1}})");
    ASSERT_EQ(Running(), "Regular ");
    Project().Player->SetLevelToPlay(2);
    SalesDeeplinkHandler(sales).Handle(DeepLinkData::ParseUri("brevlin://?sale_id=Regular"), /*insideLevel=*/false);
    EXPECT_TRUE(WaitFor([] { return CurrentPopup() && CurrentPopup()->Object().name == "SalePopupView"; }));
}

TEST_F(TimedSales, AClockThatWasOnceAheadHoldsNoTargetedOneBack) {
    OpenHome();
    // A saved end a year ahead is what a clock that was wrong for a while leaves behind. Taken at
    // its word, it would keep targeted sales away for that year and the cooldown.
    Project().Player->Model<PlayerBehaviour>()->LastTargetedSaleEndDate =
        TimeUtils::GetUtcNow() + 365 * TimeUtils::kDayInSeconds;
    Serve(targeted);
    EXPECT_EQ(Running(), "Targeted ");
}

TEST_F(TimedSales, OneThatIsToBeAloneWaitsForTheEndOfAnother) {
    OpenHome();
    const std::string alone = R"({"saleID": "Alone", "startTime": 0, "endTime": 2147483647,
                                  "validationCriteria": {"MustNotHaveSaleOn": true}})";
    Serve(alone, starter);
    EXPECT_EQ(Running(), "Starter ");  // also when both could begin in the same frame
    // With the starter bundle no longer served, its place is free and the other sale may begin.
    Serve(alone);
    Step();
    EXPECT_EQ(Running(), "Alone ");
}

TEST_F(TimedSales, AnEndedSaleStaysForItsLastChanceAlsoAfterARestart) {
    OpenHome();
    Serve(targeted);
    EXPECT_EQ(Running(), "Targeted ");
    Skip(200s);
    EXPECT_EQ(Running(), "Targeted ");
    // The sale is over, yet still listed with no time left. That state is what the last chance
    // popup is made from.
    EXPECT_EQ(sales.GetSaleItem("Targeted")->GetTimeToFinish(), 0);

    SalesController afterRestart({.player = *Project().Player,
                                  .settings = settings.provider,
                                  .store = purchases.GetGameIapService(),
                                  .connectivity = connectivity,
                                  .downloads = downloads});
    (void)afterRestart.Init();
    // This second controller is not registered with the update loop, so it is updated by hand. It
    // shares the player and therefore the saved sales.
    afterRestart.UpdateSalesController();
    ASSERT_TRUE(afterRestart.GetSaleItem("Targeted"));
    // Equal ends show that the sale was restored and not started anew: a new start after the
    // skipped 200 seconds would end later.
    EXPECT_EQ(afterRestart.GetSaleItem("Targeted")->endTime, sales.GetSaleItem("Targeted")->endTime);

    Show("Targeted");
    EXPECT_EQ(TextOf("SalePopupView title"), "Last chance!");
    Press("CloseButton");
    EXPECT_TRUE(IsClosed());
    EXPECT_EQ(outcomes, "PopupClosed ");
    EXPECT_EQ(Running(), "");
    // This is longer than the cooldown of 500, so what keeps the sale away now is the refusal and
    // not the waiting time.
    Skip(1000s);
    EXPECT_EQ(Running(), "");  // it was turned down
}

TEST_F(TimedSales, ClosingAPopupInTimeTurnsNothingDown) {
    OpenHome();
    Serve(regular);
    // Called for its two frames, in which the sale begins. Show needs it to be active.
    Running();
    Show("Regular");
    Press("CloseButton");
    EXPECT_TRUE(IsClosed());
    EXPECT_EQ(Running(), "Regular ");
    EXPECT_FALSE(sales.HasRejectedOffer("Regular"));
}

TEST_F(TimedSales, APopupWhoseTimeRunsOutBecomesTheLastChance) {
    OpenHome();
    Serve(targeted);
    Running();
    Show("Targeted");
    // The time runs out while the popup is open, so the open popup itself has to change its title
    // and hide the countdown.
    Skip(200s);
    Step();
    EXPECT_EQ(TextOf("SalePopupView title"), "Last chance!");
    EXPECT_FALSE(Find("timeCountdown")->IsActive());
    Press("CloseButton");
    EXPECT_TRUE(IsClosed());
    EXPECT_EQ(Running(), "");
}

TEST_F(TimedSales, AStarterBundleAsksOnceMoreAndCountsWhenItIsBought) {
    OpenHome();
    Serve("", starter);
    Running();
    Skip(200s);
    Show("Starter");
    // Closing a starter bundle in its last chance does not end the flow but leads to a question
    // with two answers. This test takes the way back to the offer, the next one the refusal.
    Press("CloseButton");
    Press("SeeBundleAgainButton");
    Buy();
    EXPECT_TRUE(IsClosed());
    // One call of Show yields two outcomes, as the offer was closed first and bought on its second
    // appearance.
    EXPECT_EQ(outcomes, "PopupClosed MadePurchase ");
    EXPECT_EQ(Running(), "");
    EXPECT_EQ(Saved()->SalePurchaseHistory.at("Starter"), 1);
}

TEST_F(TimedSales, AStarterBundleThatIsTurnedDownIsGone) {
    OpenHome();
    Serve("", starter);
    Running();
    Skip(200s);
    Show("Starter");
    Press("CloseButton");
    Press("RejectBundleButton");
    EXPECT_TRUE(IsClosed());
    EXPECT_EQ(Running(), "");
}

TEST_F(TimedSales, ABoughtSaleIsFollowedOnceAlsoWhereTheFollowUpAlreadyRuns) {
    OpenHome();
    const std::string first =
        R"({"saleID": "First", "saleType": "eTargeted", "duration": 100, "salePurchaseLimit": 1, "followUpOfferID": "Next"})";
    const std::string next = R"({"saleID": "Next", "startTime": 0, "endTime": 2147483647, "salePurchaseLimit": 2})";
    Serve(first + "," + next);
    EXPECT_EQ(Running(), "First Next ");
    int starts = 0;
    // Added after both sales are already running, so the counter would notice only a start caused
    // by the purchase.
    sales.OnSaleStartCallback.Add(this, [&] { ++starts; });
    // Reports the purchase straight to the controller, without the store or its popups.
    sales.OnItemRedeemed(sales.GetSaleItem("First")->shopItem);
    EXPECT_EQ(Running(), "Next ");
    // The remembered purchase has to be cleared although the follow-up did not need to start, or
    // it would still ask for a follow-up later.
    EXPECT_EQ(Saved()->LastSalePurchased, "");
    EXPECT_EQ(starts, 0);
}

TEST_F(TimedSales, AFollowUpBeginsWhenItsSaleWasBought) {
    OpenHome();
    // The level demanded by the second sale is out of reach, so it cannot begin by itself. That it
    // runs after the purchase shows that a follow-up begins without this criterion.
    Serve(
        R"({"saleID": "First", "saleType": "eTargeted", "duration": 100, "salePurchaseLimit": 1, "followUpOfferID": "Next"},
             {"saleID": "Next", "saleType": "eTargeted", "duration": 50, "validationCriteria": {"MinLevelReached": 999999}})");
    EXPECT_EQ(Running(), "First ");
    sales.OnItemRedeemed(sales.GetSaleItem("First")->shopItem);
    EXPECT_EQ(Running(), "Next ");
    sales.OnItemRedeemed(sales.GetSaleItem("Next")->shopItem);
    // No purchase limit is set for this one, so buying it does not end it.
    EXPECT_EQ(Running(), "Next ");
}

// A purchase can arrive before the sales of the last run are back.
TEST_F(TimedSales, APurchaseCountsForASaleThatIsNotRunningYet) {
    OpenHome();
    isOnline = false;
    Serve("", starter);
    // No sale is active while offline, so the item comes from the list of available ones.
    ShopItem item = sales.AvailableSalesItems().front().shopItem;
    sales.OnItemRedeemed(item);
    isOnline = true;
    // The limit of one was used up before the sale could begin, so it does not appear once the
    // device is online.
    EXPECT_EQ(Running(), "");
    EXPECT_EQ(Saved()->SalePurchaseHistory.at("Starter"), 1);
}

TEST_F(TimedSales, AnotherPlayersSalesAreHisOwn) {
    OpenHome();
    Serve(targeted);
    EXPECT_EQ(Running(), "Targeted ");
    GameDataModelProvider& models = Project().Player->Models;
    SalesDataModel his;
    // An end 60 seconds earlier than the current one makes the two players' sales distinguishable
    // by their end alone.
    his.CachedActiveSales["Targeted"] = sales.GetSaleItem("Targeted")->endTime - 60;
    models.SetDataModel(his);
    models.FinishSettingNewDataModels();
    EXPECT_EQ(Running(), "Targeted ");
    EXPECT_EQ(sales.GetSaleItem("Targeted")->endTime, his.CachedActiveSales["Targeted"]);

    models.SetDataModel(SalesDataModel());
    models.FinishSettingNewDataModels();
    EXPECT_EQ(Running(), "Targeted ");  // it begins for him, too: nothing makes him wait for the next
    // This player has no saved sale, so a new one starts with its full duration of 100 and ends
    // after the shortened one of the player before.
    EXPECT_GT(sales.GetSaleItem("Targeted")->endTime, his.CachedActiveSales["Targeted"]);
}

// Its store id is also that of a coin pack.
TEST_F(TimedSales, WhatAParentAllowsAfterTheSaleIsWhatWasTapped) {
    OpenHome();
    Serve(regular);
    EXPECT_EQ(Running(), "Regular ");
    store.askPlayer = [](const IapProduct&, const TestStore::Answered& answer) {
        answer(TestStore::Answer::AskParent);
    };
    purchases.PurchaseItem(sales.GetSaleItem("Regular")->shopItem, "");
    // The sale is withdrawn while the order still waits, so the payouts can no longer be looked up
    // among the active sales.
    Serve("");
    EXPECT_EQ(Running(), "");
    const int before = Owned("Coin");
    store.Decide(store.Ledger().front().transactionID, true);
    // 10 coins are what the sale pays. The coin pack with the same store id would have paid 500.
    EXPECT_EQ(Owned("Coin"), before + 10);
}

TEST_F(TimedSales, APopupWearsThePicturesOfItsSale) {
    TemporaryFolder art;
    for (const char* name : {"Panel_Tutorial_Text", "SaleContentsBackground", "SalePopupBanner", "topRibbonImage"})
        SavePicture({.width = 1, .height = 1, .pixels = {~0u}}, art.path + "/" + name + ".png");
    // Loads a popup, applies the pictures of the folder by name and returns the name and left
    // border of each sprite found. The popup is destroyed before the next one is loaded.
    auto dressed = [&](const char* path) {
        auto popup = LoadScreen<SalePopupView>(path);
        DiskAssetContainer(art.path).FindAndApplyToGameObjectHierarchy(&popup->Object());
        std::string pictures;
        for (const Ref<Image>& image : popup->Object().GetAll<Image>(true))
            if (image->sprite) pictures += fmt::format("{} {}; ", image->sprite->name, image->sprite->left);
        popup->Object().Destroy();
        return pictures;
    };
    const std::string panels = "Panel_Tutorial_Text.png 60; SaleContentsBackground.png 56; SalePopupBanner.png 0; ";
    EXPECT_EQ(dressed(SalePopupView::PopupPath), panels);
    // The targeted popup has the same panels and a ribbon in addition, so it uses one more of the
    // four files.
    EXPECT_EQ(dressed(SalePopupView::TargetedSalePopupPath), panels + "topRibbonImage.png 0; ");
}

TEST(SalePrice, BeforeADiscountIsWholeCentsInTheStoresWriting) {
    struct Case {
        const char *price, *currency;
        std::int64_t micros;
        int percentage;
        const char* before;
    };
    // The price is divided by the part that is left: 3.99 / 0.75 = 5.32, and 600 / 0.67 = 895.5,
    // which becomes 896 because yen have no decimals. The euro price of 9 gets its two decimals
    // even though the store wrote none. A discount of 100 would divide by zero and a price of 0
    // has nothing to reduce, so both give no value.
    for (const Case& each :
         {Case{"$3.99", "USD", 3'990'000, 25, "$5.32"}, Case{"3,99 €", "EUR", 3'990'000, 50, "7,98 €"},
          Case{"€1,200.00", "EUR", 1'200'000'000, 20, "€1,500.00"}, Case{"¥600", "JPY", 600'000'000, 33, "¥896"},
          Case{"€9", "EUR", 9'000'000, 50, "€18.00"}, Case{"€9.99", "EUR", 9'990'000, 100, "none"},
          Case{"free", "EUR", 0, 20, "none"}})
        EXPECT_EQ(PriceBeforeDiscount({.id = "",
                                       .localizedTitle = "",
                                       .localizedPriceString = each.price,
                                       .isoCurrencyCode = each.currency,
                                       .priceInMicros = each.micros},
                                      each.percentage)
                      .value_or("none"),
                  each.before);
    // 1200 includes 20 percent extra, so the quantity before is 1200 / 1.2 = 1000.
    EXPECT_EQ(QuantityBeforeExtra(1200, 20), 1000);
}

TEST(OnlineSale, WaitsForItsPicturesAndShowsThemAtHome) {
    TemporaryFolder device, content;
    const std::string onePixel =
        *FromBase64("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==");
    for (const char* picture : {"MedallionImage", "Sales_Medallion_Tag_Ribbon_Seasonal"})
        ASSERT_TRUE(UnencryptedFileSystem(content.path + "/archives")
                        .SaveFile(fmt::format("sale-starter-zip/SalesAssets/{}.png", picture), onePixel));
    TestServer server("", content.path);
    OnlineSession session(device.path, server.settings);
    session.Connect();
    const auto busy = HomeServices::Current().attention.Take("a test");  // home opens nothing by itself
    Project().Player->SetLevelToPlay(12);
    Ref<SalesController> sales = &Made<SalesController>();
    session.StepUntil([&] { return sales->GetSaleItem("StarterBasket") != nullptr; });
    Ref<SceneObject> medallion = session.Find("starterBundleButton");
    // The button is already there before the pictures have arrived. The waits below are for the
    // download and then for the sprite.
    EXPECT_TRUE(medallion->IsActive());
    // The content path stays empty until the pictures of the sale are on the device, so it marks
    // the end of the download.
    session.StepUntil([&] { return !sales->GetContentPathForSale("StarterBasket").empty(); });
    session.StepUntil([&] { return bool(medallion->Find("medallionImage")->Get<Image>()->sprite); });
    EXPECT_TRUE(medallion->Find("medallionRibbon")->IsActive());
    session.Press("StarterBundleButton");
    EXPECT_TRUE(session.WaitFor([&] { return session.Find("SalePopupView"); }));
}
