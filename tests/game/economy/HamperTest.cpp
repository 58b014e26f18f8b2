/*
 * Plays reward hampers from the depot to the player's counters. A test deposits a payout, launches
 * a popup with the reward's id and taps, by button or back key, until it closes. The first tap
 * moves the payout into the inventory and takes the reward from the depot, while the counters keep
 * the old amounts until the items have flown there. The tests disturb this at many moments, with
 * ads, other popups, a lost scene, merged saves and kills, and expect each payout to arrive
 * exactly once.
 */
#include "RewardFixture.h"
#include "engine/Screen.h"
#include "game/OnlineSession.h"
#include "game/economy/hampers/KitchenCustomisationRewardHamperPopup.h"
#include "game/economy/hampers/LevelRewardHamperPopup.h"
#include "game/economy/hampers/LevelRewardPopup.h"
#include "game/economy/hampers/PlayerLevelHamperPopup.h"
#include "game/economy/hampers/VIPRewardHamperPopup.h"
#include "game/framework/collection/UICollectionVFX.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/GiftSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/save/PlayerInventory.h"
#include "game/save/PlayerStateController.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "game/save/models/kitchen/KitchenCustomizationModel.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "packages/FileManagement/CopyAsKilled.h"

namespace {
// The reward is set before the popup is handed to the manager, so the hamper knows its contents
// when it opens. The popup class has to bring its own PopupPath.
template<class Popup = LevelRewardHamperPopup> Ref<Popup> LaunchHamper(int rewardId) {
    auto popup = LoadScreen<Popup>(Popup::PopupPath);
    popup->SetupReward(rewardId);
    CurrentScene().PopupManager->Open(popup);
    return popup;
}

// An impatient player, who presses the back key in every frame.
bool TapUntilClosed(Bot& player, Ref<AbstractPopupController> popup) {
    // The reference turns false when the popup is gone, which is why it is tested before the key
    // and again after it. A false result means that the hamper was still there when the time ran
    // out.
    return player.WaitFor([&] {
        if (popup) popup->Escape();
        return !popup;
    });
}

// Sets up a scene for popups, a top menu with the counters and scripted ads, and writes down each
// claim signal as text. The tests compare that text as a whole, so a claim reported twice shows up
// as well as a missing one.
struct Hampers : RunningGame {
    Hampers() {
        LoadObject("Prefabs/UI/TopMenu");
        MenuServices::Current().ads = &ads;
        Project().SignalBus->Subscribe<GiftClaimedSignal>(this, [this](const GiftClaimedSignal& gift) {
            reports += fmt::format("{} {} offered {} redeemed {};", gift.Context, gift.CoinsAdded,
                                   gift.BonusGiftOffered, gift.BonusGiftRedeemed);
        });
    }
    // The shown amount comes first and the owned one second. They differ while a hamper holds its
    // payout back from the counters, as in 2000 of 3250.
    std::string Coins() const {
        return fmt::format("{} of {}", inventory.GetShownQuantity("Coin"), inventory.GetQuantity("Coin"));
    }

    std::string reports;
    ScriptedAds ads;
    IPlayerInventory& inventory = Project().Player->Inventory;
    RewardManager& rewards = Made<RewardManager>();
    // Kept so that a test can destroy the scene under an open hamper and load a new one.
    Ref<SceneObject> scene = LoadObject("Prefabs/Scenes/Popups");
};
}

TEST_F(Hampers, TheFirstTapPaysAndTheSecondLetsTheCountersRise) {
    Project().Player->SetLevelToPlay(11);
    // The hearts are marked to go into the inbox, so they arrive there as two gifts and not as
    // lives. The 1800 are seconds and show as 30m.
    const int id = Deposit({{"Coin", 1250}, {"InfiniteLives", 1800}, {"InGameBoostShuffle", 1}, {"Heart", 2, true}});
    auto popup = LaunchHamper(id);
    Wait(1);
    EXPECT_EQ(Coins(), "2000 of 2000");
    EXPECT_TRUE(Project().Player->Model<PlayerBehaviour>()->TriggeredFtueSteps.contains("Level11ZorbelGiftTapOpen"));

    game.engine.HitAt({540, 960})->GetInParents<Button>()->Press();
    // The coins are owned at once, 2000 and 1250, but the counter stays until the items are
    // claimed.
    EXPECT_EQ(Coins(), "2000 of 3250");
    EXPECT_FALSE(rewards.HasReward(id));
    EXPECT_EQ(Made<GiftController>().GetGifts().at(1).senderID, "Info[Inbox_ZorbelGift]");
    EXPECT_TRUE(Project().Player->Model<PlayerBehaviour>()->ShouldShowRating);
    Wait(2);
    EXPECT_EQ(TextOf("slot1 quantityText"), "x1,250");
    EXPECT_EQ(TextOf("slot2 infiniteTimerText"), "30m");
    // Slot 2 shows a time in place of a quantity, slot 3 holds a single item and needs no number,
    // four items leave slot 5 empty, and without a bonus there is no ad to offer.
    for (const char* hidden : {"slot2 quantityText", "slot3 quantityText", "slot5", "extraRewardsButton"})
        EXPECT_FALSE(Find(hidden)->IsActive()) << hidden;

    Press("ClaimButton");
    ASSERT_TRUE(WaitFor([&] { return !popup; }));
    EXPECT_EQ(TextOf("coins totalCurrencyLabel"), "3,250");
    // The player starts with three of these, so one more makes four.
    EXPECT_EQ(inventory.GetShownQuantity("InGameBoostShuffle"), 4);
    EXPECT_EQ(reports, "progression 1250 offered false redeemed false;");
}

TEST_F(Hampers, AnAdUnlocksTheBonusOnlyWhenWatchedAndTapsMeanwhileDoNothing) {
    auto popup = LaunchHamper(Deposit({{"Coin", 100}}, {{"Coin", 50}}));
    // The ad is asked for at launch, before the hamper has been opened.
    EXPECT_EQ(ads.requested, "AdPlace_LevelReward");
    popup->Escape();
    Wait(1);
    EXPECT_FALSE(Find("slot1 padlock")->IsActive());
    EXPECT_TRUE(Find("slot2 padlock")->IsActive());
    // First an ad that is broken off, then one that is watched. The second press and the claim
    // come while the ad is running and must change nothing. After the first round the bonus stays
    // locked and the offer stands; after the second the 50 coins are added.
    for (bool isWatched : {false, true}) {
        ads.isWatched = isWatched;
        Press("WatchAdButton");
        Press("WatchAdButton");
        Press("ClaimButton");
        Wait(1.5f);
        EXPECT_EQ(Coins(), isWatched ? "2000 of 2150" : "2000 of 2100");
        EXPECT_EQ(Find("extraRewardsButton")->IsActive(), !isWatched);
    }
    Wait(1);
    EXPECT_EQ(Find("slot2 lock")->alpha, 0);
    ASSERT_TRUE(TapUntilClosed(*this, popup));
    // Four presses, but two ads: one for each round.
    EXPECT_EQ(ads.shown, 2);
    EXPECT_EQ(Coins(), "2150 of 2150");
    // Payout and bonus are reported as one claim of 150.
    EXPECT_EQ(reports, "progression 150 offered true redeemed true;");
}

TEST_F(Hampers, LetTheFaceFlyThatTheyHaveShown) {
    auto popup = LaunchHamper(Deposit({{"Avatar", 1}}));
    popup->Escape();
    Wait(2);
    const std::string face = Find("slot1 icon")->Get<Image>()->picture;
    game.engine.pictures.Add({.name = face});  // tests run without the art
    Press("ClaimButton");
    std::set<std::string> flown;
    // A flying picture exists for a few frames only, so the names are gathered in each frame until
    // the hamper has closed.
    ASSERT_TRUE(WaitFor([&] {
        for (const auto& flying : game.engine.Root().GetAll<UICollectionVFX>())
            for (const auto& image : flying->Object().GetAll<Image>()) flown.insert(image->picture);
        return !popup;
    }));
    EXPECT_TRUE(flown.contains(face)) << face << " among " << fmt::format("{}", fmt::join(flown, " "));
}

TEST_F(Hampers, KeepTheOfferOfAnAdFromAPlayerWhoIsStillTapping) {
    for (bool hasAd : {true, false}) {
        auto popup = LaunchHamper(
            Deposit({{"Coin", 100}}, hasAd ? std::vector<RewardPayout>{{"Coin", 50}} : std::vector<RewardPayout>{}));
        Wait(1);
        for (int tap = 0; tap < 10; ++tap, Wait(0.4f)) TouchAt({540, 960});
        // Ten taps close a hamper without a bonus. One that offers an ad stays open, or a fast
        // player would tap the offer away unseen.
        EXPECT_EQ(bool(popup), hasAd);
        if (popup) Press("WatchAdButton");
        Wait(3);
        ASSERT_TRUE(TapUntilClosed(*this, popup));
    }
    // One ad in all, from the round that had a bonus.
    EXPECT_EQ(ads.shown, 1);
}

TEST_F(Hampers, CloseWhateverTheyHold) {
    const std::vector<RewardPayout> contents[] = {
        {}, {{"Coin", 0}}, {{"Avatar", 1}}, std::vector<RewardPayout>(8, {"Coin", 1})};
    for (const auto& payouts : contents)
        EXPECT_TRUE(TapUntilClosed(*this, LaunchHamper(Deposit(payouts, {{"Coin", 500}}))));
    // The eight single coins are paid and the 500 of each bonus are not, since no ad was watched.
    EXPECT_EQ(Coins(), "2008 of 2008");

    const int other = Deposit({{"Coin", 1}});
    // No reward has the id 0, so the hamper says so and closes. It must not open another reward
    // that happens to lie in the depot.
    EXPECT_TRUE(TapUntilClosed(*this, LaunchHamper(0)));
    EXPECT_EQ(logged.Take(), "[Hamper] reward not provided\n");
    EXPECT_TRUE(rewards.HasReward(other));
}

TEST_F(Hampers, ARefusedRewardStaysInTheDepotWithoutAnAdOrAReportedClaim) {
    // The switch used below belongs to the concrete class, not to the interface.
    auto& inventory = dynamic_cast<PlayerInventory&>(Project().Player->Inventory);
    inventory.isSaveOfSamePlayer = [] { return false; };  // the account is being changed
    const int id = Deposit({{"Coin", 5}}, {{"Coin", 50}});
    auto popup = LaunchHamper(id);
    popup->Escape();
    Wait(2);
    // The bonus is there, but an ad may not be offered for a reward that couldn't be paid.
    EXPECT_FALSE(Find("extraRewardsButton")->IsActive());
    EXPECT_TRUE(TapUntilClosed(*this, popup));
    EXPECT_EQ(Coins(), "2000 of 2000");
    EXPECT_EQ(reports, "");
    EXPECT_TRUE(rewards.HasReward(id));
}

TEST_F(Hampers, WhatIsHeldBackComesBackWheneverTheSceneEnds) {
    int coins = 2000;
    for (float seconds : {0.1f, 1.85f, 2.1f, 2.9f}) {  // opening, claimed, flying, landing
        auto popup = LaunchHamper(Deposit({{"Coin", 1000}, {"InGameBoostShuffle", 2}}));
        // The condition always gives false, so this taps in each frame for exactly the given time.
        WaitFor([&] { return popup->Escape(), false; }, seconds);
        // Makes sure that coins are still held back at this moment; otherwise the destruction
        // below would prove nothing.
        EXPECT_GT(inventory.GetBlockedQuantity("Coin"), 0) << seconds;
        scene->Destroy();
        // The expected total grows by 1000 a round, to 6000 at the end, so a payout that is lost
        // or doubled in one round also fails the later ones.
        EXPECT_EQ(inventory.GetShownQuantity("Coin"), coins += 1000) << seconds;
        EXPECT_EQ(inventory.GetBlockedQuantity("InGameBoostShuffle"), 0) << seconds;
        scene = LoadObject("Prefabs/Scenes/Popups");
    }

    auto popup = LaunchHamper(Deposit({{"Coin", 1}}, {{"Coin", 10}}));
    popup->Escape();
    Press("WatchAdButton");
    // The hamper is closed while its ad is still running. The 1 coin and the bonus of 10 must both
    // arrive: 6000 becomes 6011.
    popup->Close(true);
    Wait(2);
    EXPECT_EQ(Coins(), "6011 of 6011") << "an ad that outlasts its hamper still pays";
}

TEST_F(Hampers, GoOnAfterAnotherPopupHasHiddenThem) {
    auto popup = LaunchHamper(Deposit({{"Coin", 100}}));
    popup->Escape();
    Wait(0.5f);
    // The other popup takes the hamper's place in the middle of its opening. Once it is closed
    // with its own button, the hamper has to come back in a state where it can be claimed.
    CurrentScene().PopupManager->OpenInPlaceOfCurrent<LevelRewardPopup>();
    Wait(1);
    EXPECT_EQ(TextOf("unlockText"), "Win level 7 to get Zorbel's next gift!");
    Press("OkButton");
    Press("ClaimButton");
    EXPECT_TRUE(WaitFor([&] { return !popup; }));
    EXPECT_EQ(Coins(), "2100 of 2100");
}

TEST_F(Hampers, CloseAndPayOnceWheneverAnotherPopupHidesThem) {
    int coins = 2000;
    // From before the first tap, through the opening and the claim, to the flight and landing of
    // the items.
    for (float seconds : {0.0f, 0.3f, 1.6f, 1.85f, 2.1f, 2.9f}) {
        auto popup = LaunchHamper(Deposit({{"Coin", 100}}));
        WaitFor([&] { return popup->Escape(), false; }, seconds);
        CurrentScene().PopupManager->OpenInPlaceOfCurrent<LevelRewardPopup>();
        // Long enough for whatever the hamper had begun to run out while it is hidden.
        Wait(3);
        Press("OkButton");
        Wait(0.5f);
        EXPECT_TRUE(TapUntilClosed(*this, popup)) << seconds;
        EXPECT_EQ(inventory.GetShownQuantity("Coin"), coins += 100) << seconds;
        // Nothing may wait in the queue, as a leftover would open in the next round and upset its
        // count.
        EXPECT_FALSE(CurrentScene().PopupManager->HasPopupQueued()) << seconds;
    }
}

TEST_F(Hampers, PayANewRewardUnderAnIdThatALostSaveHadUsed) {
    for (int run = 0; run < 2; ++run) {
        // A fresh depot counts its ids from the start again, so both rounds get the id 1. Having
        // paid that id before must not make the second reward look like a repeat: 2000 and twice
        // 100.
        Project().Player->Models.SetDataModel(RewardDepotModel());
        ASSERT_EQ(Deposit({{"Coin", 100}}), 1);
        EXPECT_TRUE(TapUntilClosed(*this, LaunchHamper(1)));
    }
    EXPECT_EQ(Coins(), "2200 of 2200");
}

TEST_F(Hampers, PayTheirOwnRewardOnceWhenAMergeArrivesBeforeTheTap) {
    auto depot = [] { return Project().Player->Model<RewardDepotModel>(); };
    auto popup = LaunchHamper(Deposit({{"Coin", 100}}));
    RewardDepotModel server;
    // The new depot gives out the same number that the local one has used, so the two rewards
    // differ just in their uniqueId. The merge must keep both.
    server.Rewards = {{.set = server.GenerateNextId(), .items = {{"Coin", 7}}, .uniqueId = "of the tablet"}};
    depot()->Merge(server);
    EXPECT_TRUE(TapUntilClosed(*this, popup));
    ASSERT_EQ(depot()->Rewards.size(), 1u);
    // The id is read from the depot after the merge, since two rewards can't both keep the number
    // they came with.
    EXPECT_TRUE(TapUntilClosed(*this, LaunchHamper(depot()->Rewards[0].set)));
    EXPECT_EQ(Coins(), "2107 of 2107") << "both devices had given out the same id";

    const int id = Deposit({{"Coin", 1000}});
    popup = LaunchHamper(id);
    server = *depot();
    // The server's copy has the same reward already redeemed. After the merge the waiting hamper
    // finds it gone, so it must close without adding the 1000.
    server.Redeem(id);
    depot()->Merge(server);
    EXPECT_TRUE(TapUntilClosed(*this, popup));
    EXPECT_EQ(Coins(), "2107 of 2107") << "the other device has opened it";
}

TEST_F(Hampers, ThePlayerLevelCountsUpBeforeItsHamperTakesATap) {
    Project().Player->Model<MetaProgressModel>()->XP = 110;
    auto popup = LaunchHamper<PlayerLevelHamperPopup>(Deposit({{"Coin", 100}}));
    EXPECT_EQ(TextOf("levelNumber"), "2");
    // The key is pressed from the first frame on, yet by the time the coins arrive the number has
    // to have risen from 2 to 3.
    ASSERT_TRUE(WaitFor([&] { return popup->Escape(), inventory.GetQuantity("Coin") > 2000; }));
    EXPECT_EQ(TextOf("levelNumber"), "3");
    EXPECT_TRUE(TapUntilClosed(*this, popup));
    EXPECT_EQ(reports, "level_up 100 offered false redeemed false;");
}

TEST_F(Hampers, TheLeagueReportsItsRankAndTheKitchenUsesUpItsLook) {
    // The league sends this signal and the other hampers the gift signal of the fixture. Both go
    // into one text, so a hamper that sent the wrong one, or both, would show.
    Project().SignalBus->Subscribe<EventRewardClaimedSignal>(this, [this](const EventRewardClaimedSignal& prize) {
        reports += fmt::format("{} {} rank {} with {};", prize.EventIdentifier, prize.CoinsAdded,
                               prize.FinalTournamentPosition, prize.FinalTournamentTokensCollected);
    });
    auto league = LoadScreen<VIPRewardHamperPopup>(VIPRewardHamperPopup::PopupPath);
    league->SetupReward(Deposit({{"Coin", 300}}), 2, 41);
    CurrentScene().PopupManager->Open(league);
    EXPECT_TRUE(TapUntilClosed(*this, league));

    // The reference points into the model, so the reset to -1 can be seen below without asking for
    // the model again.
    int& look = Project().Player->Model<KitchenCustomizationModel>()->RewardHamperVisualId = 7;
    auto kitchen = LaunchHamper<KitchenCustomisationRewardHamperPopup>(Deposit({{"Coin", 5}}));
    EXPECT_EQ(Find("hamper top")->Get<Image>()->picture, "hamper-crate-top-bow");
    // The look is used up when the hamper appears, before any tap.
    EXPECT_EQ(look, -1);
    EXPECT_TRUE(TapUntilClosed(*this, kitchen));
    EXPECT_EQ(reports, "eoc_league 300 rank 2 with 41;kitchen_group_complete 5 offered false redeemed false;");
}

// A hamper writes the save with its reward, then the inventory, then the save without the reward, each in one go.
TEST(HampersAcrossRuns, AKillAtAnyWriteLeavesEveryPayoutThereOnce) {
    TemporaryFolder device, afterWrites[3];
    // Copies the device's files as a kill at this moment would leave them.
    auto copyTo = [&](const TemporaryFolder& killed) { CopyAsKilled(device.path, killed.path); };
    auto finishSaving = [](Bot& run) {
        for (int writes = 0; writes < 2; ++writes) {  // the one under way, and one that waits behind it
            do run.Step();
            while (!Made<PlayerStateController>().IsAvailable());
        }
    };
    {
        Bot run({.player = device.path + "/player"});
        LoadObject("Prefabs/Scenes/Popups");
        auto popup = LaunchHamper(Deposit({{"Coin", 100}, {"InGameBoostShuffle", 2}, {"Heart", 2, true}}));
        finishSaving(run);
        // The reward is saved but not opened, so this copy has the old inventory.
        copyTo(afterWrites[0]);
        bool isCopied = false;
        Project().Player->Inventory.OnItemChanged.Add(&run, [&] {
            // The signal comes for more than one item, and just the first may copy, while the save
            // still holds the reward.
            if (!std::exchange(isCopied, true)) copyTo(afterWrites[1]);
        });
        popup->Escape();
        finishSaving(run);
        copyTo(afterWrites[2]);
        popup->Close(true);
    }
    // Not yet paid, paid but still in the depot, and paid with the reward gone.
    const std::pair<int, bool> coinsAndWaiting[] = {{2000, true}, {2100, true}, {2100, false}};
    for (int writes = 0; writes < 3; ++writes) {
        SCOPED_TRACE(writes);
        Bot next({.player = afterWrites[writes].path + "/player"});
        LoadObject("Prefabs/Scenes/Popups");
        IPlayerInventory& inventory = Project().Player->Inventory;
        const auto waiting = Made<RewardManager>().GetUnredeemedReward(std::vector<int>());
        EXPECT_EQ(std::pair(inventory.GetQuantity("Coin"), waiting.has_value()), coinsAndWaiting[writes]);
        // In the middle state this opens a hamper that has already paid. It must close as usual
        // and add nothing.
        if (waiting) EXPECT_TRUE(TapUntilClosed(next, LaunchHamper(waiting->rewardId)));
        EXPECT_EQ(inventory.GetShownQuantity("Coin"), 2100);
        EXPECT_EQ(inventory.GetShownQuantity("InGameBoostShuffle"), 5);
        // The two hearts went to the inbox, and there too a second opening must not double them.
        EXPECT_EQ(Made<GiftController>().GiftCount(), 2);
        // The depot's counter survives each kill, so the next reward gets the id 2 even when the
        // first one is gone.
        EXPECT_EQ(Deposit({}), 2);
    }
}

TEST(HampersAcrossRuns, TheServerLearnsAtOnceThatARewardIsDrawnAndThatItIsOpened) {
    TestServer server;
    TemporaryFolder device;
    // Searches the saved states in the server's database as text. A reward is recognised by its
    // uniqueId field, which is there as long as the depot holds one.
    auto serversCopyHas = [&](const std::string& text) {
        return server.With([&](World& world) { return PrintJson(world.db.Rows("SELECT data FROM player_states")); })
            .contains(text);
    };
    OnlineSession run(device.path, server.settings);
    run.Connect();
    RewardManager& rewards = Made<RewardManager>();
    rewards.CreateLevelReward(8);
    // The test asks for no save, so drawing the reward has to send one by itself, and so does
    // redeeming it below.
    run.StepUntil([&] { return serversCopyHas("uniqueId"); });
    rewards.RedeemReward(rewards.GetUnredeemedReward(RewardType::eLevelReward).value());
    run.StepUntil([&] { return !serversCopyHas("uniqueId"); });
}
