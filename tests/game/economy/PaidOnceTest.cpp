// All that pays, on two devices of one player that both pay it.
#include "game/account/Phone.h"
#include "game/economy/lives/GiftController.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/events/bingo/BingoEvent.h"
#include "game/events/chainoffer/ChainOfferEvent.h"
#include "game/events/collectshop/CollectShopEvent.h"
#include "game/events/rewards/EventPrize.h"
#include "game/events/sidemap/SideMapEvent.h"
#include "game/home/steps/MiniGameRewardFlow.h"
#include "game/home/steps/RewardMultiplierRedeemFlow.h"
#include "game/hub/MetaGameHandler.h"
#include "game/menu/HomeServices.h"
#include "game/progression/dailyevent/DailyEventController.h"
#include "game/retention/welcomeback/WelcomeBackGiftController.h"
#include "game/save/models/events/MiniGamesProgressModel.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "packages/InventoryRuntime/ItemManager.h"

namespace {
RewardManager& Rewards() { return Made<RewardManager>(); }
Player& Owner() { return *Project().Player; }

// An empty id or a reward that is gone ends quietly, since the other device may already have
// claimed it.
void Open(std::optional<int> depotId) {
    if (!depotId || !Rewards().HasReward(*depotId)) return;
    const Reward reward = *Rewards().GetHamperReward(*depotId, "").baseReward;
    EXPECT_TRUE(Rewards().Claim(reward, reward.type));
}

// The result is dereferenced unchecked, so an event of this type must be running.
// PayAllAndSpendSome takes up the samples and updates the events before it pays.
template<class T> T& RunningEvent() { return *Project().EventService->GetEarliestEventByType<T>(); }

// One reward of each type of event, whose end or goal each device notices by itself.
void ClaimRewardsOfEvents() {
    std::set<GMCEventType> types;
    for (const Ref<LiveEvent>& each : Project().EventService->GetAllEvents()) {
        auto event = each.As<SharedEvent>();
        // The order of the conditions matters: an event without rewards is passed over before its
        // type is inserted, so a later event of that type still gets its turn.
        if (event->Progress.Rewards.empty() || !types.insert(event->EventType()).second) continue;
        const std::string id = event->Progress.Rewards.back().Id;
        auto& rewards = event->GetSavedDataOfType<SavedDataRewards>();
        // A reward already listed as claimed is not made claimable again, but the claim below is
        // tried all the same, so that a double payment would show in the totals.
        if (std::ranges::count(rewards.Claimed, id) == 0) rewards.Claimable = {id};
        EventPrize::RewardOf(event, id).Claim(event, RewardType::eAny);
    }
    // Keeps the test from passing when hardly any events were loaded.
    EXPECT_GE(types.size(), 10u);
}

// Both devices run these in the same order. Ids, levels and reasons are fixed, such as
// "clan-help:1" or "purchase:1", so the second device asks for the same payment and not for a new
// one. Several entries rely on what the constructor of PaidOnce has prepared.
struct Payment {
    const char* what;
    std::function<void()> pay;  // as the feature does, on whichever device
} payments[] = {
    {"a hamper", [] { Open(Rewards().GetUnredeemedReward(RewardType::eRecipeEvent)); }},
    {"a player level that both reach", [] { Open(Rewards().CreatePlayerLevelReward(8)); }},
    {"the ring that both fill",
     [] {
         // Each device creates this reward itself, for the level 40 set in the constructor, and
         // then finds it by its type.
         Rewards().CreateLevelReward(40);
         Open(Rewards().GetUnredeemedReward(RewardType::eLevelReward));
     }},
    {"the prize of the Chef League",
     [] {
         Open(Rewards().CreateReward(RewardType::eVIPLeagueAdvert, Reward{.items = {{"Coin", 800}}}, 40,
                                     {.reason = "chef-league:1"}));
     }},
    {"a gift of the inbox", [] { Made<GiftController>().OpenGift("G_1", false); }},
    {"what a reward has put into the inbox",
     [] {
         RewardServices::Current().payouts->GrantPayouts({{"Coin", 3, /*isGift=*/true}}, RewardType::eAny, "", "gifts");
     }},
    {"the welcome-back gift",
     [] {
         // Each device builds the model for itself; the equal Id "week" is what makes it one gift.
         WelcomeBackGiftModel gift;
         gift.Id = "week";
         gift.Payouts = {{"Coin", 130}};
         Made<WelcomeBackGiftController>().ClaimGift(gift, "");
     }},
    {"the dish of the day",
     [] {
         auto& daily = *LevelServices::Current().metaGame->TryGetFeature<DailyEventController>();
         daily.AddProgress(9999);
         daily.CompleteEvent();
     }},
    {"a mini-game",
     [] {
         (void)MiniGameRewardFlow(HomeServices::Current(), Owner(), *RewardServices::Current().payouts, {}, {}).Run();
     }},
    {"the coins of a hard level", [] { (void)RewardMultiplierRedeemFlow(Owner(), {}, {}).Run(); }},
    {"a help in the clan", [] { Owner().Inventory.Grant({{"Coin", 1}}, "clan-help:1", false); }},
    {"a purchase",
     [] {
         RewardServices::Current().payouts->GrantPayouts({{"Coin", 5000}}, RewardType::eBoughtInShop, "", "purchase:1");
     }},
    {"unlimited lives",
     [] {
         // The single coin makes this payout visible to the check in PayAllAndSpendSome, which
         // compares coins alone.
         RewardServices::Current().payouts->GrantPayouts({{"InfiniteLives", 1800}, {"Coin", 1}}, RewardType::eAny, "",
                                                         "lives");
     }},
    {"the rewards of events", &ClaimRewardsOfEvents},
    {"an offer of a chain", [] { RunningEvent<ChainOfferEvent>().BuyOffer(); }},
    {"an item for stickers",
     [] {
         auto& shop = RunningEvent<CollectShopEvent>();
         // The currency is added first so that the purchase can be paid, and front() makes both
         // devices choose from the same place in the pack.
         shop.ChangeCurrency(1000);
         shop.HandlePurchaseOfShopItem(shop.GetShopItemPack().PackItems.front());
     }},
    {"a pattern of bingo",
     [] {
         auto& bingo = RunningEvent<BingoEvent>();
         auto& saved = bingo.GetSavedDataOfType<BingoEventSaveData>();
         // Pattern 1 becomes claimable where no pattern has been claimed yet, but ClaimPrize is
         // called either way.
         if (saved.ClaimedPatterns.empty()) saved.CompletedButUnclaimedPatterns = {1};
         bingo.ClaimPrize(1);
     }},
};

// With isOffline both devices pay before either has met the server again; otherwise each settles
// with it first. isTabletFirst swaps the roles of the two folders.
struct Meeting {
    const char* name;
    bool isOffline, isTabletFirst;
};

// Holds the server and both device folders, which outlive the Phone objects. A Phone is made on a
// folder, does its part and ends before the next one begins.
struct PaidOnce : testing::TestWithParam<Meeting> {
    using Amounts = std::map<std::string, int>;
    TestServer server;
    TemporaryFolder phone, tablet;

    // What waits for the player, on both of his devices.
    PaidOnce() {
        {
            // Lives in a scope of its own, so that the game has ended before its folder is copied.
            Phone device(phone, server);
            RunningGame::HaveGifts();
            Owner().SetLevelToPlay(40);
            Rewards().SyncLevelRewardProgress();
            Rewards().CreateReward(RewardType::eRecipeEvent, Reward{.items = {{"Coin", 11}}}, 40, {});
            Made<GiftController>().GiveGiftsWithUniqueId(
                {{.GiftID = "G", .giftedItemID = "Coin", .giftedItemValue = 70, .isLocal = true}});
            // Prepared before the devices part, so that the mini-game flow finds the same finished
            // game on both.
            Owner().Model<MiniGamesProgressModel>()->GetOrCreate("mini-1").CompletionStatus =
                MiniGameCompletionStatus::CompletedGold;
            Owner().Model<PlayerBehaviour>()->UnclaimedLevelMultiplierCoinReward = 40;
            // Stored along with the 40 coins, so that both devices redeem them under the same
            // receipt.
            Owner().Model<PlayerBehaviour>()->LevelMultiplierReceipt = "multiplier:1";
            Owner().RequestWriteProgressSaveDataToExternal("a test", {.immediate = true});
            Settle(device);
        }
        // From here on both folders hold the same player with the same unclaimed rewards.
        std::filesystem::copy(phone.path, tablet.path, std::filesystem::copy_options::recursive);
    }

    static void Settle(Phone& device) {
        // Gives changes just made a moment to get under way, as the condition below could
        // otherwise hold before anything was sent. It asks for a patch received, no open
        // transaction and an available save.
        device.Wait(1);
        device.Until("the server", [] {
            const InventoryState& items = ServiceManager::Get<ItemManager>()->GetInventoryState();
            return items.LastPatch && items.Transactions.empty() && Made<PlayerStateController>().IsAvailable();
        });
    }
    // Amounts by item id. An item that is not held has no entry, so Held()["Coin"] then gives 0.
    static Amounts Held() {
        Amounts amounts;
        for (const ItemInstance& item : ServiceManager::Get<ItemManager>()->GetInventoryState().ItemList)
            if (item.DefinitionID != "Heart") amounts[item.DefinitionID] = item.RawQuantity;  // hearts grow
        return amounts;
    }
    static Amounts PayAllAndSpendSome() {
        Project().EventService->takeUpSamples();
        Project().EventService->UpdateEvents();
        for (const Payment& payment : payments) {
            const int before = Held()["Coin"];
            payment.pay();
            // Prints instead of failing, since a payment may bring something other than coins or
            // may have been made already.
            if (Held()["Coin"] == before) fmt::print("{} has paid no coins\n", payment.what);
        }
        // Unlike the payments, this must count on both devices, so simply taking over one side's
        // amounts would give a wrong total.
        EXPECT_TRUE(Owner().Inventory.TryTake("Coin", 100));
        return Held();
    }

    // Exchanges the server's save and items for those that were put aside.
    void Keep() {
        // CREATE TABLE AS copies rows but no keys. This must run before Exchange, which needs the
        // kept tables.
        static constexpr Sql statements[] = {"CREATE TABLE kept_states AS SELECT * FROM player_states",
                                             "CREATE TABLE kept_inventories AS SELECT * FROM inventories",
                                             "CREATE TABLE kept_items AS SELECT * FROM inventory_items"};
        server.With([](World& world) {
            for (Sql statement : statements) world.db.Run(statement);
        });
    }
    void Exchange() {
        // Current rows move to new tables, kept rows into the live ones, and the new tables become
        // the kept ones. A second call thus brings the first state back, except that a version of
        // 8 returns as 17. The live tables are refilled rather than replaced, so they keep their
        // keys; items are deleted before their inventories and inserted after them.
        static constexpr Sql statements[] = {"CREATE TABLE new_states AS SELECT * FROM player_states",
                                             "CREATE TABLE new_inventories AS SELECT * FROM inventories",
                                             "CREATE TABLE new_items AS SELECT * FROM inventory_items",
                                             "DELETE FROM player_states",
                                             "DELETE FROM inventory_items",
                                             "DELETE FROM inventories",
                                             "INSERT INTO player_states SELECT * FROM kept_states",
                                             "INSERT INTO inventories SELECT * FROM kept_inventories",
                                             "INSERT INTO inventory_items SELECT * FROM kept_items",
                                             "DROP TABLE kept_states",
                                             "DROP TABLE kept_inventories",
                                             "DROP TABLE kept_items",
                                             "ALTER TABLE new_states RENAME TO kept_states",
                                             "ALTER TABLE new_inventories RENAME TO kept_inventories",
                                             "ALTER TABLE new_items RENAME TO kept_items",
                                             "UPDATE kept_inventories SET version = version + 9"};  // none is like ours
        server.With([](World& world) {
            for (Sql statement : statements) world.db.Run(statement);
        });
    }
};
}

TEST_P(PaidOnce, WhateverTheTwoDevicesDo) {
    const TemporaryFolder &first = GetParam().isTabletFirst ? tablet : phone,
                          &second = GetParam().isTabletFirst ? phone : tablet;
    Amounts expected;
    if (GetParam().isOffline) {
        // The first device pays last, so that expected ends up with its amounts, as it does
        // online.
        for (const TemporaryFolder* folder : {&second, &first}) {
            Phone device(folder->path, {.offline = true});
            expected = PayAllAndSpendSome();
        }
    } else {
        // Both are online at once, but a process has one game: so the second one meets the server as it was before.
        Keep();
        {
            Phone device(first, server);
            Settle(device);
            expected = PayAllAndSpendSome();
            Settle(device);
        }
        // Takes the first device's payments away from the server, so that the second settles with
        // the earlier state.
        Exchange();
        Phone device(second, server);
        Settle(device);
        // Brings those payments back after the second device has settled, so it pays from what it
        // knew before, as if both had paid at once.
        Exchange();
        PayAllAndSpendSome();
        Settle(device);
    }
    // Payments count once but spending twice: if the first device ended with 6000 coins, its own
    // 100 already gone, both must show 5900.
    expected["Coin"] -= 100;  // which the other one has spent
    bool isInStep = false;
    for (const TemporaryFolder* folder : {&first, &second, &first}) {
        Phone device(*folder, server);
        Settle(device);
        // The first device is not compared on its first turn, because the second may not have
        // delivered its part yet. It is compared on its next turn, after the second has been.
        if (folder == &second || isInStep) EXPECT_EQ(Held(), expected);
        isInStep = true;
    }
}
// The last argument turns the name of a Meeting into part of the test's name, for which GoogleTest
// wants unique names without spaces.
INSTANTIATE_TEST_SUITE_P(That, PaidOnce,
                         testing::Values(Meeting{"PhoneFirst", false, false}, Meeting{"TabletFirst", false, true},
                                         Meeting{"PhoneFirstAfterATimeOffline", true, false},
                                         Meeting{"TabletFirstAfterATimeOffline", true, true}),
                         [](const auto& test) { return test.param.name; });
