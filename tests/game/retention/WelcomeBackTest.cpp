/*
 * Checks how a gift for a returning player is chosen, shown and paid. The fixture starts a home at
 * level 11 whose player already qualifies. Most tests then move the clock on from the moment the
 * main menu was last noted as seen, and that stretch decides the gift. Some ask the controller
 * directly, others open the home and wait for the popup. The claims in the save and the receipts
 * in the inventory are also changed separately, because one can be lost while the other remains.
 */
#include "game/retention/welcomeback/WelcomeBackGiftController.h"

#include "game/home/HomeBench.h"
#include "game/retention/welcomeback/WelcomeBackGiftPopup.h"
#include "game/save/models/kitchen/KitchenCustomizationModel.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/targeting/IPlayerFacts.h"

namespace {
struct WelcomeBack : HomeBench {
    WelcomeBack() {
        player.SetLevelToPlay(11);
        gifts.TryGetGift();  // the player qualifies from now on
        gifts.NoteMainMenuSeen();
    }
    // Each call starts the time away anew, so calls do not add up: days(3) after another days(3)
    // is three days, not six.
    std::string GiftAfter(std::chrono::days days, std::chrono::seconds less = {}) {
        gifts.NoteMainMenuSeen();
        clock.skipped += days - less;
        auto gift = gifts.TryGetGift();
        return gift ? gift->Id : "none";
    }

    Player& player = *Project().Player;
    WelcomeBackGiftController& gifts = Made<WelcomeBackGiftController>();
};
}

TEST_F(WelcomeBack, TheGiftGrowsWithTheTimeAway) {
    using std::chrono::days;
    // A minute short of three days gives nothing, while the full three days on the next line are
    // enough.
    EXPECT_EQ(GiftAfter(days(3), 60s), "none");
    EXPECT_EQ(GiftAfter(days(3)), "away-3-days");
    EXPECT_EQ(GiftAfter(days(14)), "away-14-days");
    player.SetLevelToPlay(9);
    EXPECT_EQ(GiftAfter(days(14)), "none");

    player.SetLevelToPlay(11);
    auto& lastClaim = player.Model<WelcomeBackGiftsSaveData>()->ClaimedGifts["away-3-days"];
    // The claim lies a year ahead, so the time since it is negative. That must not hold back gifts
    // until its date has come.
    lastClaim.ClaimedAt = Made<IPlayerFacts>().dateTimeNow() + days(365);  // by a clock that was wrong
    EXPECT_EQ(GiftAfter(days(14)), "away-14-days");
}

TEST_F(WelcomeBack, IsPaidOnceShownAndFlownToItsCounters) {
    const int coins = player.Inventory.GetQuantity("Coin");
    clock.skipped += std::chrono::days(4);
    OpenHome();
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup().As<WelcomeBackGiftPopup>()); }));
    // The coins are the player's as soon as the popup is there, but the counter stays 300 behind
    // until the button has been pressed.
    EXPECT_EQ(player.Inventory.GetQuantity("Coin"), coins + 300);
    EXPECT_EQ(player.Inventory.GetShownQuantity("Coin"), coins);
    Press("CollectGiftButton");
    ASSERT_TRUE(BootFlowEnds());
    EXPECT_EQ(player.Inventory.GetShownQuantity("Coin"), coins + 300);
    EXPECT_FALSE(gifts.TryGetGift());

    // As after a kill between the inventory's write and the save.
    player.Model<WelcomeBackGiftsSaveData>()->ClaimedGifts.clear();
    player.Model<WelcomeBackGiftsSaveData>()->LastSceneMainMenuDate = clock.start;
    gifts.DebugAllowAnotherGift();
    const auto again = gifts.TryGetGift();
    ASSERT_TRUE(again);
    // The inventory still knows the receipt, so the claim pays nothing and returns false. The save
    // records it all the same, with a count of 1.
    EXPECT_FALSE(gifts.ClaimGift(*again, "Test"));
    EXPECT_EQ(player.Inventory.GetQuantity("Coin"), coins + 300);
    EXPECT_EQ(player.Model<WelcomeBackGiftsSaveData>()->ClaimedGifts.at(again->Id).Count, 1);
}

TEST_F(WelcomeBack, IsSaidBeforeHomeRemindsOfTasks) {
    player.Model<KitchenCustomizationModel>()->Cash = 2;
    clock.skipped += std::chrono::days(4);
    OpenHome();
    // Waits for whichever popup comes first. Waiting for the gift itself would also pass if a
    // reminder had come before it.
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup()); }));
    EXPECT_TRUE(CurrentPopup().As<WelcomeBackGiftPopup>());
}

TEST_F(WelcomeBack, AGiftThatNobodyHasSeenIsNotPaidAndWaitsForTheNextVisit) {
    const int coins = player.Inventory.GetQuantity("Coin");
    clock.skipped += std::chrono::days(4);
    auto conversation = HomeServices::Current().attention.Take("a conversation");
    OpenHome();
    Wait(3);
    EXPECT_EQ(player.Inventory.GetQuantity("Coin"), coins);
    // This restarts the time away, so by the clock alone no gift would be due any more. The one
    // that was held back must still come.
    gifts.NoteMainMenuSeen();  // the game is left
    conversation.reset();
    OpenHome();
    ASSERT_TRUE(WaitFor([] { return bool(CurrentPopup().As<WelcomeBackGiftPopup>()); }));
    EXPECT_EQ(player.Inventory.GetQuantity("Coin"), coins + 300);
}

TEST_F(WelcomeBack, AGiftBeforeHeQualifiesIsPaidAgainAfterTheSaveWasLost) {
    WelcomeBackGiftModel gift;
    gift.Id = "early";
    gift.Payouts = {{"Coin", 10}};
    for (int save = 1; save <= 2; ++save) {
        player.Models.SetDataModel(WelcomeBackGiftsSaveData());
        // With the receipt still in the inventory the second claim would be refused, as it is
        // after a kill. Both records must be gone for a second payment.
        if (save == 2) player.Inventory.ForgetReceipts();
        EXPECT_TRUE(gifts.ClaimGift(gift, "Test"));
        EXPECT_FALSE(player.Model<WelcomeBackGiftsSaveData>()->ClaimedGifts.empty());
    }
}

TEST_F(WelcomeBack, AnEmptyGiftOrALeftHomeHoldsNothingBack) {
    OpenHome();
    ASSERT_TRUE(BootFlowEnds());
    auto show = [](const std::vector<RewardPayout>& payouts) {
        auto popup = LoadScreen<WelcomeBackGiftPopup>(WelcomeBackGiftPopup::PopupPath);
        popup->Setup({.Id = "test",
                      .Payouts = payouts,
                      .TitleLocalisationKey = "",
                      .DescriptionLocalisationKey = "",
                      .ValidationCriteria = {}});
        CurrentScene().PopupManager->Open(popup);
        return popup;
    };
    auto empty = show({});
    Press("CollectGiftButton");
    // The handle turns false once the popup is destroyed. Without payouts there are no coins to
    // fly, and the press must still close it.
    EXPECT_TRUE(WaitFor([&] { return !empty; }));

    player.Inventory.Add("Coin", 50, /*addToCurrencyBlock=*/true);
    // Nobody presses the button here, so the end of the popup itself has to release the 50 blocked
    // coins.
    show({{"Coin", 50}})->Object().Destroy();
    Step();
    EXPECT_EQ(player.Inventory.GetBlockedQuantity("Coin"), 0);
}
