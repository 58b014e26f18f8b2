/*
 * Tests the counters at the top of the screen: what they show, where their buttons lead and when
 * they are hidden. Small implementations of the shop, gift and cash interfaces are put into
 * MenuServices as plain pointers to locals of each test, and OpenHome then builds the menu on
 * them. Changes reach the labels through events or through the passing of time, which the tests
 * move with a debug offset.
 */
#include "engine/Screen.h"
#include "game/RunningGame.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/timeattack/TimeAttackSkipConfirmationPopup.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IGiftInbox.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/IKitchenCash.h"
#include "game/menu/topmenu/KitchenCashView.h"
#include "game/menu/topmenu/TopMenuView.h"

namespace {
// The tests look only at whether a popup is queued, not at which one, so the same popup serves the
// shop, gifts and cash.
Ref<AbstractPopupController> AnyPopup() {
    return LoadScreen<TimeAttackSkipConfirmationPopup>(TimeAttackSkipConfirmationPopup::PopupPath);
}

struct Shop : IShop {
    std::string opened;
    void OpenWithContext(const std::string& context, const std::string& prefix) override {
        // Calls are appended, so comparing the whole text also shows how often the shop was
        // opened.
        opened += context + " " + prefix + ";";
        CurrentScene().PopupManager->OpenAbove(AnyPopup());
    }
};

struct Gifts : IGiftInbox {
    int count = 0;
    int GiftCount() const override { return count; }
    bool HasGiftedLife() const override { return count > 0; }
    Ref<AbstractPopupController> CreateLivesInboxPopup() override { return AnyPopup(); }
};

// The label leaves out what the last level brought until it has arrived: 1500 - 200 = 1300 at
// first, then 1500 once OnCashUpdated is raised.
struct Kitchen : Tracked, IKitchenCash {
    int GetCurrentCash() const override { return 1500; }
    int GetCollectedQuantityPreviousLevel() const override { return 200; }
    Ref<AbstractPopupController> CreateEarnCurrencyPopup() override { return AnyPopup(); }
};

using TopMenu = RunningGame;
}

TEST_F(TopMenu, CountsLivesCoinsCashAndGiftsAtHome) {
    Gifts gifts;
    Kitchen kitchen;
    MenuServices::Current().gifts = &gifts;
    OpenHome();
    Ref<KitchenCashView> cash = game.engine.Root().GetInChildren<KitchenCashView>();
    // The view was already set up by OpenHome, so it is shut down before the service is exchanged
    // and initialised again to take up the new one.
    cash->Shutdown();
    MenuServices::Current().kitchenCash = &kitchen;
    cash->Initialise();
    EXPECT_EQ(TextOf("coins totalCurrencyLabel"), "2,000");
    EXPECT_EQ(TextOf("kitchenCash totalCurrencyLabel"), "1,300");  // the rest has yet to fly there
    kitchen.OnCashUpdated.Raise(1500);
    EXPECT_EQ(TextOf("kitchenCash totalCurrencyLabel"), "1,500");
    EXPECT_FALSE(Find("inboxIndicator")->IsActive());
    gifts.count = 2;
    gifts.OnGiftsUpdatedEvent.Raise();
    EXPECT_TRUE(Find("inboxIndicator")->IsActive());

    MenuServices::Current().lives->TrySetLifeDeductionPromise();
    MenuServices::Current().lives->ApplyLifeDeductionPromises();
    // A life takes 1800 seconds to return. After 1230 seconds 570 are left, so the timer shows a
    // little under 9:30, and 1802 is just past the end.
    TimeUtils::SetDebugTimeOffset(1200 + 30);
    Step();
    EXPECT_EQ(TextOf("lives totalCurrencyLabel"), "4");
    EXPECT_TRUE(TextOf("lives livesTimerLabel").starts_with("9:"));
    EXPECT_TRUE(Find("lives-time")->IsActive() && !Find("lives-full")->IsActive());
    TimeUtils::SetDebugTimeOffset(1802);
    Wait(0.1f);
    EXPECT_TRUE(Find("lives-full")->IsActive() && !Find("lives-time")->IsActive());
}

TEST_F(TopMenu, LeadsFromTheCountersToMoreOnceHomeIsReady) {
    Shop shop;
    Gifts gifts;
    MenuServices::Current().gifts = &gifts;
    MenuServices::Current().shop = &shop;
    OpenHome();
    Ref<IHomeScreenContext> home = HomeServices::Current().screen;
    // The first round presses both buttons before home is ready and must open nothing. The second
    // does the same afterwards, which is why the shop's record holds one entry and not two.
    for (bool isReady : {false, true}) {
        if (isReady) ASSERT_TRUE(WaitFor([&] { return home->BootFlowCompleted(); }));
        for (auto button : {"CoinsButton", "LivesButton"}) {
            ObjectIdentifier::Find(button)->Get<Button>()->Press();  // Press(button) would wait for the steps of home
            Step();
            EXPECT_EQ(CurrentScene().PopupManager->HasPopupQueued(), isReady) << button;
            // Empties the queue, so that the check for the next button does not see this popup.
            CurrentScene().PopupManager->ClosePopup();
        }
    }
    EXPECT_EQ(shop.opened, "CoinsButton HomeScreen;");
}

TEST_F(TopMenu, IsHiddenWhereTheSceneHasNone) {
    // Home is not opened here, yet GetTopMenu still gives a menu, and the same one on each call.
    TopMenuView& menu = TopMenuController::GetTopMenu();
    EXPECT_EQ(&menu, &TopMenuController::GetTopMenu());
    // Names are matched by case: "coin" finds no view, "Coin" does.
    EXPECT_FALSE(menu.FindView("coin"));
    EXPECT_FALSE(menu.FindView("Coin")->ActiveInHierarchy() || Find("settingButton")->IsActive());
    menu.SetCurrencyItemsState(true);
    EXPECT_TRUE(menu.FindView("Coin")->ActiveInHierarchy());
    // Switching the currency items on does not bring up every view.
    EXPECT_FALSE(menu.FindView("SideMapTickets")->ActiveInHierarchy());
}
