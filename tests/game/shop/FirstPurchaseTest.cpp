/*
 * Tests the bonus for a first purchase: an offer with a time limit, a purchase that earns it, and
 * a claim that unlocks a piece of the kitchen. The fixture serves the settings, ties the
 * controller to a scripted kitchen and moves the clock by hand, so an hour passes in one step. A
 * test opens the home page, starts the offer, reports the purchase with OnItemRedeemed and then
 * claims; the result shows in kitchen.isLocked.
 */
#include "ShopBench.h"
#include "game/menu/HomeServices.h"
#include "game/menu/steps/StepWaits.h"
#include "game/settings/TestSettings.h"
#include "game/shop/firstpurchase/FirstPurchaseBonusPopups.h"
#include "game/shop/firstpurchase/FirstTimePurchaseController.h"
#include "game/shop/payouts/InAppPurchasePopup.h"

namespace {
// Only "Mixer" can be locked, and UnlockOption frees it whatever option is named, so isLocked
// tells that an unlock came but not for which id.
struct OneLockedOption : IBonusKitchen {
    std::string NameOf(const std::string&) const override { return "Info[FirstPurchase_Item]"; }
    bool IsLocked(const std::string& option) const override { return option == "Mixer" && isLocked; }
    void UnlockOption(const std::string&) override { isLocked = false; }
    void OpenAt(const std::string& option) override { opened = option; }
    bool isLocked = true;
    std::string opened;
};

struct FirstPurchase : RunningGame {
    // The settings are served before Init, and Purchased is cleared last so that each test begins
    // with the bonus unearned.
    void OpenHome() {
        RunningGame::OpenHome();
        settings.Serve<FirstPurchaseBonusSettingsModel>(
            R"({"itemId": "Mixer", "offerExpiresAfterSeconds": 3600, "popupCoolDownMinutes": 60})");
        (void)bonus.Init();
        bonus.kitchen = &kitchen;
        Project().Player->Model<FirstPurchaseBonusDataModel>()->Purchased = false;
    }
    void Skip(std::chrono::seconds time) {
        // Moving the clock changes nothing by itself; the step lets the game notice the new time.
        clock.skipped += time;
        Step();
    }
    TestSettings settings;
    OneLockedOption kitchen;
    FirstTimePurchaseController bonus{*Project().Player, settings.provider};
};
}

TEST_F(FirstPurchase, InTimeBringsThePieceOfKitchenHoweverLateItIsClaimed) {
    OpenHome();
    EXPECT_EQ(bonus.SecondsLeft(), 3600);
    EXPECT_TRUE(bonus.IsAnnouncementDue());
    bonus.MarkAnnounced();
    // 3590 seconds lie just inside both the offer of 3600 seconds and the cool-down of 60 minutes,
    // so the offer still runs but is not announced again.
    Skip(3590s);
    EXPECT_FALSE(bonus.IsAnnouncementDue());
    bonus.OnItemRedeemed();
    EXPECT_FALSE(bonus.CanDisplayOffer());
    // The offer is long over now, but the purchase came in time and the claim must still count.
    Skip(10000s);
    FlyMeanwhile({.type = "Coin", .endPos = {300, 300}, .vfxQuantity = 4});
    bonus.ClaimBonusItem();
    // A second claim must not bring a second popup, which would keep the last wait below from
    // succeeding.
    bonus.ClaimBonusItem();
    Wait(0.5f);
    EXPECT_FALSE(CurrentPopup()) << "rewards are still flying";
    Press("SeeKitchenGiftButton");
    EXPECT_FALSE(kitchen.isLocked);
    EXPECT_TRUE(WaitFor([&] { return !CurrentPopup() && kitchen.opened == "Mixer"; }));
}

TEST_F(FirstPurchase, ItsGiftComesBeforeTheNewsOfFeatures) {
    struct News : Tracked, IHomeListener {
        void OnHomeIdle() override { isTold = true; }
        bool isTold = false;
    } news;
    OpenHome();
    HomeServices::Current().listeners.push_back(&news);
    ASSERT_TRUE(WaitFor([&] { return news.isTold; }));
    auto bought = LoadScreen<InAppPurchasePopup>(InAppPurchasePopup::PopupPath);
    bought->InitWithSpoofData();
    CurrentScene().PopupManager->Open(bought);
    ASSERT_TRUE(WaitFor([&] { return bought->IsAtRest(); }));
    bonus.OnItemRedeemed();
    bought->Close(false);
    bonus.OnPurchaseShown();
    // The first idle moment has already set this, so it is cleared to catch only news told after
    // the purchase.
    news.isTold = false;
    ASSERT_TRUE(WaitFor([&] { return !kitchen.isLocked; }));
    EXPECT_FALSE(news.isTold);
    Press("CloseButton");
    EXPECT_TRUE(WaitFor([&] { return news.isTold; }));
}

TEST_F(FirstPurchase, ItsPromiseLeavesWhenTheTimeIsUp) {
    OpenHome();
    bonus.Activate();
    auto popup = CurrentScene().PopupManager->Open<FirstPurchaseBonusStartPopup>(bonus, "Test");
    ASSERT_TRUE(WaitFor([&] { return popup->IsAtRest(); }));
    // Two seconds past the 3600 of the offer, the popup must go without a press, which empties the
    // reference to it.
    Skip(3602s);
    EXPECT_TRUE(WaitFor([&] { return !popup; }));
}

TEST_F(FirstPurchase, TooLateBringsNothingUnlessThePriceWasTappedInTime) {
    OpenHome();
    bonus.Activate();
    // The late round runs first, since the kitchen is never locked again once the other round has
    // opened it.
    for (bool isTappedInTime : {false, true}) {
        if (isTappedInTime) bonus.DebugReset(/*setTo20sRemaining=*/true);
        bonus.OnTryingPurchase();
        Skip(3602s);
        // This tap comes after the end of the offer and must not revive it.
        if (!isTappedInTime) bonus.OnTryingPurchase();
        bonus.OnItemRedeemed();
        bonus.ClaimBonusItem();
        EXPECT_EQ(WaitFor([&] { return !kitchen.isLocked; }), isTappedInTime);
    }
}

TEST_F(FirstPurchase, CountsForARuleThatAllowsNoPurchaseBefore) {
    OpenHome();
    settings.Serve<FirstPurchaseBonusSettingsModel>(
        R"({"itemId": "Mixer", "validationCriteria": {"MustBeNonSpender": true}})");
    ShopOf shop(game);
    ASSERT_TRUE(WaitFor([&] { return shop.purchases.IsReady(); }));
    shop.purchases.OnItemRedeemed.Add(&bonus, &FirstTimePurchaseController::OnItemRedeemed);
    shop.store.askPlayer = [](const IapProduct&, const TestStore::Answered& answer) { answer(TestStore::Answer::Buy); };
    EXPECT_TRUE(bonus.CanDisplayOffer());
    shop.purchases.PurchaseItem(shop.Item("Coins1"), "");
    Ref<FirstPurchaseBonusDataModel> saved = Project().Player->Model<FirstPurchaseBonusDataModel>();
    // Reading the flag also clears it, so the refusal below can only come from MustBeNonSpender
    // and not from the bonus being used up.
    EXPECT_TRUE(std::exchange(saved->Purchased, false));
    EXPECT_FALSE(bonus.CanDisplayOffer());  // the next would be his second
}
