/*
 * Plays the popups around lives by pressing their buttons in a running game, then compares lives,
 * gifts, coins and announcements. OpenWithoutLives uses up the five lives, subscribes to the popup
 * and opens it; the clock, a refill, an ad or a gift then brings a life, upon which the popup
 * closes and announces it. The inbox may lie above that popup or stand alone. The tests hold a
 * popup as a Ref, which tests false once the popup is gone, so waiting for that means waiting
 * until it has finished closing.
 */
#include "RewardFixture.h"
#include "game/debug/DebugBench.h"
#include "game/economy/lives/GiftController.h"
#include "game/economy/lives/LivesInboxPopup.h"
#include "game/economy/lives/LivesPopup.h"
#include "game/economy/lives/LivesServices.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/economy/lives/UnlimitedResourcesHelper.h"
#include "game/framework/collection/CollectionManager.h"
#include "game/menu/topmenu/TopMenuView.h"

namespace {
// Notes what it was opened with and puts the inbox above the current popup, so that the lives
// popup is covered until the test closes the inbox again.
struct ShopForLives : IShop {
    void OpenWithContext(const std::string& context, const std::string& prefix) override {
        opened += context + " " + prefix;
        CurrentScene().PopupManager->OpenAbove(Made<GiftController>().CreateLivesInboxPopup());
    }
    std::string opened;
};

// The id "stranger" has no profile, while any other id gets the present name. That includes
// "muted", so a row must let the mute win over the name.
struct ClanOfSenders : IGiftSenders {
    bool IsMuted(const std::string& playerId) const override { return playerId == "muted"; }
    std::optional<ServerPlayerProfile> GetClanMemberProfile(const std::string& playerId) const override {
        if (playerId == "stranger") return std::nullopt;
        ServerPlayerProfile member;
        member.displayName = "New name";
        return member;
    }
    std::string RandomAvatarId() override { return "fox"; }
};

struct LivesPopups : DebugBench {
    // Five lives are the full stock, so none is left and the timer begins here. The flag and the
    // listener are set before the popup opens, so that nothing during the opening is missed.
    Ref<LivesPopup> OpenWithoutLives() {
        OpenHome();
        lives.DeductLives(5);
        auto popup = LivesPopup::Create();
        popup->isInTheWay = true;
        popup->OnLivesBecomeNotEmptyAction.Add(this, [this] { ++announced; });
        CurrentScene().PopupManager->Open(popup);
        Wait(0.5f);
        return popup;
    }
    void OpenInbox() {
        OpenHome();
        CurrentScene().PopupManager->Open(gifts.CreateLivesInboxPopup());
        Wait(0.5f);
    }
    // Two hearts given this way become two gifts of one heart, whereas the list overload used
    // further down keeps 12 hearts in one gift.
    void GiveLives(int count) { gifts.GiveGiftsWithUniqueId("Info[Inbox_Shop]", {"Heart", count}, RewardType::eAny); }
    static std::vector<Ref<InboxItem>> Rows() { return CurrentPopup()->Object().GetAll<InboxItem>(); }
    void TapRow(int index) { Hold(Rows()[index]->Object().Bounds().Center(), 0); }

    PlayerLivesController& lives = Made<PlayerLivesController>();
    GiftController& gifts = Made<GiftController>();
    IPlayerInventory& inventory = Project().Player->Inventory;
    int announced = 0;
};
}

TEST_F(LivesPopups, CountDownAndCloseWhenALifeGrowsBack) {
    auto popup = OpenWithoutLives();
    EXPECT_EQ(TextOf("livesNumber"), "0");
    EXPECT_FALSE(Find("inboxLives")->IsActive() || Find("adLives")->IsActive());
    // A life takes 1800 seconds: 1230 of them leave 570, shown as a little under 9:30, and 600
    // more make 1830, just past the moment of growth.
    clock.skipped += 1230s;
    Step();
    EXPECT_TRUE(TextOf("timeUntilNextLife").starts_with("9:")) << TextOf("timeUntilNextLife");
    EXPECT_EQ(announced, 0);
    clock.skipped += 600s;
    EXPECT_TRUE(WaitFor([&] { return !popup; }, 1));
    EXPECT_EQ(announced, 1);
}

TEST_F(LivesPopups, SellARefillOnceOrLeadToTheShopAndComeBack) {
    ShopForLives shop;
    MenuServices::Current().shop = &shop;
    // The player begins with 2000 coins, so 899 remain, one less than the refill costs.
    inventory.TryTake("Coin", 1101);
    auto popup = OpenWithoutLives();
    EXPECT_EQ(TextOf("refillCost"), "900");
    const SceneObject& coins = TopMenuController::GetTopMenu().FindView("Coin").As<CurrencyView>()->Object();
    EXPECT_TRUE(coins.order) << "the counter lies above the popup";
    Press("RefillLivesButton");
    EXPECT_FALSE(coins.order) << "and not above the shop, which has one of its own";
    EXPECT_EQ(std::pair(shop.opened, lives.Lives()), std::pair(std::string("buy_lives_refill_out_of_coins Lives"), 0));
    inventory.Add("Coin", 1000);
    CurrentScene().PopupManager->ClosePopup();
    EXPECT_TRUE(WaitFor([&] { return coins.order.has_value(); }));
    Press("RefillLivesButton");
    // A second click right after the first. 899 + 1000 - 900 leaves 999 coins, enough for another
    // refill, so a repeated sale would show as 99.
    Find("refillButton")->Get<Button>()->click.Raise();
    EXPECT_TRUE(WaitFor([&] { return !popup; }));
    EXPECT_EQ(std::tuple(inventory.GetQuantity("Coin"), lives.Lives(), announced), std::tuple(999, 5, 1));
}

TEST_F(LivesPopups, WaitBelowTheInboxWhileLivesAreTakenFromIt) {
    GiveLives(2);
    auto popup = OpenWithoutLives();
    EXPECT_EQ(TextOf("inboxLivesLabel"), "Take a gift (2)");
    Press("InboxLifeButton");
    Wait(0.5f);
    TapRow(0);
    TapRow(1);  // while the first is flying
    // The heart is in the inventory at once, but Lives stays at 0 until the flight lands. The
    // second tap took nothing because the first gift was still flying.
    EXPECT_EQ(std::tuple(lives.Lives(), inventory.GetQuantity("Heart"), gifts.GiftCount()), std::tuple(0, 1, 1));
    ASSERT_TRUE(WaitFor([&] { return Rows().size() == 1; }));
    EXPECT_EQ(std::pair(TextOf("lives totalCurrencyLabel"), announced), std::pair(std::string("1"), 0));
    TapRow(0);
    EXPECT_TRUE(WaitFor([&] { return Find("LivesInboxPopup listEmpty")->IsActive(); }));
    auto inbox = CurrentScene().PopupManager->CurrentPopup();
    inbox->Close(false);
    ASSERT_TRUE(WaitFor([&] { return !inbox; }));
    EXPECT_FALSE(popup) << "it has nothing more to offer, and does not come up again";
    EXPECT_EQ(std::pair(lives.Lives(), announced), std::pair(2, 1));
}

TEST_F(LivesPopups, CallAGiftNewUntilTheInboxWasSeen) {
    GiveLives(1);
    // Opening the inbox counts as seeing the gift, so the second round finds no marker although
    // the gift is still there.
    for (bool isNew : {true, false}) {
        OpenInbox();
        EXPECT_EQ(Find("LivesInboxPopup newMarker")->IsActive(), isNew);
        CurrentScene().PopupManager->ClosePopup();
        ASSERT_TRUE(WaitFor([] { return !CurrentPopup(); }));
    }
}

TEST_F(LivesPopups, InALevelTakeALifeFromTheInboxAndLetThePlayerRetry) {
    // One life is left and giving up costs it, so the retry asks for lives. InboxLifeButton takes
    // the gift here without a row being tapped: 1 - 1 + 1 = 1 life, and no gift left.
    lives.DeductLives(4);
    GiveLives(1);
    OpenLevel("2");
    for (auto button : {"OptionsButton", "QuitLevelButton", "QuitLevelButton", "RetryButton", "InboxLifeButton"})
        Press(button);
    EXPECT_EQ(std::pair(lives.Lives(), gifts.GiftCount()), std::pair(1, 0));
    Press("RetryButton");
    EXPECT_TRUE(WaitFor([] { return Project().TransitionService->IsTransitioning(); }));
}

TEST_F(LivesPopups, OfferAnAdWhileNoGiftWaitsAndPayOnlyForOneThatWasWatched) {
    ScriptedAds ads;
    MenuServices::Current().ads = &ads;
    GiveLives(1);
    auto popup = OpenWithoutLives();
    EXPECT_FALSE(Find("adLives")->IsActive());
    // Empties the inbox without paying a life, as the count of 0 below shows; with no gift
    // waiting, the ad is offered.
    gifts.ClaimAllGifts();
    ads.isWatched = false;
    Press("ExtraLifeAdButton");
    // This press comes while the first ad is still up and does not ask for another, so shown stays
    // at 1.
    Press("ExtraLifeAdButton");
    Wait(1.5f);
    EXPECT_EQ(std::tuple(ads.shown, lives.Lives(), popup->IsClosing()), std::tuple(1, 0, false));
    ads.isWatched = true;
    Press("ExtraLifeAdButton");
    EXPECT_TRUE(WaitFor([&] { return !popup; }));
    EXPECT_EQ(std::pair(lives.Lives(), announced), std::pair(1, 1));

    CurrentScene().PopupManager->Open(lives.CreateLivesPopup());
    Press("ExtraLifeAdButton");
    // Closing the popup right after asking for the ad does not lose the life. No unredeemed reward
    // may stay behind either, as it could pay the life again.
    CurrentPopup()->Close(true);
    EXPECT_TRUE(WaitFor([&] { return lives.Lives() == 2; }));
    EXPECT_FALSE(Made<RewardManager>().GetUnredeemedReward(RewardType::eExtraLives));
}

TEST_F(LivesPopups, CloseAfterAnAdDuringWhichAnotherPopupHasHiddenThem) {
    ScriptedAds ads;
    MenuServices::Current().ads = &ads;
    auto popup = OpenWithoutLives();
    Press("ExtraLifeAdButton");
    // Hides the lives popup while the ad runs. It closes and announces the life once the inbox in
    // its place has been escaped.
    CurrentScene().PopupManager->OpenInPlaceOfCurrent(gifts.CreateLivesInboxPopup());
    Wait(2);
    CurrentPopup()->Escape();
    EXPECT_TRUE(WaitFor([&] { return !popup; }));
    EXPECT_EQ(std::pair(lives.Lives(), announced), std::pair(1, 1));
}

TEST_F(LivesPopups, PromoteAnotherGameOnlyToWhoeverWantedToPlayAndLeavesWithoutALife) {
    int promotions = 0;
    Project().LivesServices->createCrossPromoPopup = [&](const std::string&) { return ++promotions, nullptr; };
    auto popup = OpenWithoutLives();
    for (bool wantsToPlay : {false, true}) {
        popup->isInTheWay = wantsToPlay;
        popup->Escape();
        ASSERT_TRUE(WaitFor([&] { return !popup; }));
        // The bool compares as 0 or 1, so the first round expects no promotion and the second
        // exactly one.
        EXPECT_EQ(promotions, wantsToPlay);
        CurrentScene().PopupManager->Open(lives.CreateLivesPopup());
        Wait(0.5f);
        popup = CurrentPopup().As<LivesPopup>();
    }
    popup->isInTheWay = true;
    // The refill gives lives, so nobody leaves without one and the count stays at 1. The listener
    // behind announced sits on the first popup, which was escaped without a life.
    Press("RefillLivesButton");
    EXPECT_EQ(std::pair(promotions, announced), std::pair(1, 0));
}

TEST_F(LivesPopups, ARowSaysWhyItsLifeIsNotNeeded) {
    GiveLives(1);
    OpenInbox();
    TapRow(0);
    EXPECT_EQ(TextOf("alertText"), "Your lives are full!");
    // The lives are still full, so the new message shows that unlimited lives take precedence over
    // full ones.
    UnlimitedResourcesHelper::AddInfiniteResource(Project().Player->Inventory, "InfiniteLives", 60);
    TapRow(0);
    EXPECT_EQ(TextOf("alertText"), "You have unlimited lives right now!");
    EXPECT_EQ(gifts.GiftCount(), 1);
    gifts.ClaimAllGifts();
    EXPECT_TRUE(WaitFor([] { return Rows().empty(); }));
}

TEST_F(LivesPopups, AllOfAGiftIsShownHoweverItsFlightEnds) {
    // A flight ends by itself, with its popup closed, or with the collection manager destroyed.
    // The destruction comes last because the three cases share one scene.
    const std::function<void()> endings[] = {[] {}, [] { CurrentPopup()->Close(true); },
                                             [] { CurrentScene().CollectionManager->Object().Destroy(); }};
    OpenHome();
    for (const auto& end : endings) {
        lives.DeductLives(lives.Lives());
        // Twelve hearts in one gift exceed the full stock of five, so a cap or a part lost on the
        // way would show.
        gifts.GiveGiftsWithUniqueId({{.GiftID = "G", .giftedItemID = "Heart", .giftedItemValue = 12}});
        CurrentScene().PopupManager->OpenAbove(gifts.CreateLivesInboxPopup());
        Wait(1);
        TapRow(0);
        EXPECT_EQ(lives.Lives(), 0);
        end();
        EXPECT_TRUE(WaitFor([&] { return lives.Lives() == 12; }, 5)) << lives.Lives();
    }
}

TEST_F(LivesPopups, RowsNameTheirSendersAndTakeNoKeyFromAnotherPlayer) {
    ClanOfSenders senders;
    gifts.senders = &senders;
    // The id serves as both gift and sender, and an empty name makes the gift local. The same key
    // thus reads "From the shop" for the local gift, but stays as typed when it is the name of the
    // stranger.
    auto give = [&](const std::string& id, const std::string& name, RewardType type, int quantity) {
        gifts.GiveGiftsWithUniqueId({{.GiftID = id,
                                      .senderID = id,
                                      .senderName = name,
                                      .giftedItemID = "Heart",
                                      .giftedItemValue = quantity,
                                      .isLocal = name.empty(),
                                      .rewardType = type}});
    };
    give("Info[Inbox_Shop]", "", RewardType::eBoughtInShop_Gold, 1);
    give("muted", "Rude", RewardType::eExtraLives, 1);
    give("member", "Old name", RewardType::eExtraLives, 3);
    give("stranger", "Info[Inbox_Shop]", RewardType::eExtraLives, 1);
    OpenInbox();
    std::string listed;
    for (auto& row : Rows())
        for (auto label : {"senderText", "messageText"})
            listed += row->Object().Find(label)->Get<Label>()->Words() + "|";
    EXPECT_EQ(listed, "From the shop|Your life|Muted player|Sent you a life|New name\u2060|Sent you 3 Free life|"
                      "Info[Inbox_Shop]\u2060|Sent you a life|");  // U+2060 marks a literal text
}

TEST_F(LivesPopups, AskingForLivesLeavesBothForTheChat) {
    bool isInChat = false;
    Project().LivesServices->goToClanChat = [&] { isInChat = true; };
    GiveLives(1);
    OpenWithoutLives();
    Press("InboxLifeButton");
    EXPECT_EQ(TextOf("timeUntilAsking"), "Ask for lives");
    Project().LivesServices->secondsUntilAsking = [] { return 3 * 3600 + 59 * 60; };
    Step();
    EXPECT_EQ(TextOf("timeUntilAsking"), "Ask again in 3h 59m");
    Press("AskForLivesButton");
    // With nothing queued, both the inbox and the lives popup below it have gone; no life was
    // gained, so nothing is announced.
    EXPECT_TRUE(WaitFor([] { return !CurrentScene().PopupManager->HasPopupQueued(); }));
    EXPECT_EQ(std::pair(isInChat, announced), std::pair(true, 0));
}

TEST_F(LivesPopups, TestersGiveGiftsAndUnlimitedLives) {
    OpenHome();
    OpenPage("Gifts");
    Click("Add mock gift");
    Click("Add mock gift");
    EXPECT_EQ(gifts.GiftCount(), 2);
    OpenPage("Unlimited items");
    Click("+1 hour");
    EXPECT_EQ(lives.GetLivesState(), PlayerLivesMode::Infinite);
    // No life was taken in this test, so the end of the unlimited time leads back to a full stock.
    Click("Reset all");
    EXPECT_EQ(lives.GetLivesState(), PlayerLivesMode::AtSoftMax);
}
