// What models do beyond holding values.
#include "TestSettings.h"
#include "game/RunningGame.h"
#include "game/economy/rewards/RewardPoolSettingsModel.h"
#include "game/framework/quality/QualityController.h"
#include "game/framework/time/TimeUtils.h"
#include "game/home/rateus/RateUsSettingsModel.h"
#include "game/level/LevelContent.h"
#include "game/platform/notifications/LocalNotificationsSettingsModel.h"
#include "game/progression/piggybank/PiggyBankSettingsModel.h"
#include "game/settings/models/QualitySettingsModel.h"
#include "game/shop/catalogue/ShopSettingsModel.h"
#include "game/shop/sales/SalesSettingsModel.h"
#include "game/shop/sales/StarterBundleSettingsModel.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/FileManagement/FileSystem.h"
#include "packages/RemoteSettingsService/ReadModel.h"
#include "server/TestServer.h"

template<class Model> static Model ParseModel(std::string_view json) { return ReadModel<Model>(ParseJson(json)); }

// Makes one string of a member or of a function's result for each element, so that a single
// comparison checks order, number and content.
template<class List, class Member> static std::string Listed(const List& list, Member member) {
    return fmt::format("{}", fmt::join(list | std::views::transform(member), " "));
}

TEST(SettingsModels, AreOrderedAndCompletedAfterReading) {
    // The bank that is always on comes first, then the one of type 0. A and C name no type and
    // keep the order in which they were written.
    auto banks = ParseModel<PiggyBankSettingsModel>(R"({"PiggyBanks": [{"PiggyBankEventId": "A"},
        {"PiggyBankEventId": "B", "PiggyBankType": 0}, {"PiggyBankEventId": "C"}, {"PiggyBankEventId": "D", "PiggyBankType": "eAlwaysOn"}]})");
    EXPECT_EQ(Listed(banks.PiggyBanks, &PiggyBankData::PiggyBankEventId), "D B A C");

    auto rateUs = ParseModel<RateUsSettingsModel>(R"({"FixedLevels": [30, 10, 20]})");
    EXPECT_EQ(rateUs.FixedLevels, (std::vector{10, 20, 30}));

    // The one without a channel is dropped, and the others are ordered by their time: 23 hours
    // come before a day and two hours.
    auto notifications = ParseModel<LocalNotificationsSettingsModel>(R"({"GenericRetentionNotifications": [
        {"Title": "late", "Body": "b", "Channel": "c", "TimeSpan": "1.02:00:00"}, {"Title": "no channel", "Body": "b"},
        {"Title": "early", "Body": "b", "Channel": "c", "TimeSpan": "23:00:00"}]})");
    EXPECT_EQ(Listed(notifications.GenericRetentionNotifications, &BaseNotificationDataModel::Title), "early late");

    // An item without a type gets that of the list it stands in, while a type that is given, as in
    // the second pack, stays.
    auto shop = ParseModel<ShopSettingsModel>(R"({"bundles": [{}], "packs": [{}, {"packType": "Bundle"}]})");
    EXPECT_EQ(shop.bundles[0].packType + " " + Listed(shop.packs, &ShopItem::packType), "Bundle CoinPack Bundle");

    // Lacks the opening brace, which the two callers put before it together with the name of their
    // list.
    std::string list = R"([{"saleID": "a", "shopItem": {}}, {"saleID": "b", "shopItem": {}, "saleType": 2}]})";
    auto sales = ParseModel<SalesSettingsModel>(R"({"sales": )" + list).sales;
    auto bundles = ParseModel<StarterBundleSettingsModel>(R"({"starterBundles": )" + list).starterBundles;
    auto kind = [](const SaleItem& sale) {
        return fmt::format("{}:{}", sale.shopItem.saleId, sale.shopItem.GetRewardType());
    };
    // The sale with type 2 doesn't stay among the ordinary sales, but both stay among the starter
    // bundles, where the list decides the reward type. The shop item has also taken on the ID of
    // its sale.
    EXPECT_EQ(Listed(sales, kind), "a:eBoughtInShop_Gold");
    EXPECT_EQ(Listed(bundles, kind), "a:eBoughtInShop_StarterBundle b:eBoughtInShop_StarterBundle");
    EXPECT_THROW(ParseModel<SalesSettingsModel>(R"({"sales": [{"saleID": "no item"}]})"), DataError);
}

TEST(SettingsModels, TimeSpansAreReadAndWritten) {
    // A day and two hours are 26 hours. The sign counts for the whole: a minute and 30.5 seconds
    // below zero are -90500 ms. Fractions are written with seven digits, so that the text comes
    // back exactly as it was.
    for (auto [text, duration] :
         {std::pair<const char*, Duration>("1.02:00:00", 26h), {"-00:01:30.5000000", -90500ms}}) {
        EXPECT_EQ(TimeSpan::FromText(text).duration, duration);
        EXPECT_EQ(TimeSpan{duration}.ToText(), text);
    }
    // Hours end at 23, the seconds can't be left out, and a number of days that is too large is
    // refused rather than allowed to overflow.
    for (const char* text : {"", "90", "24:00:00", "01:00", "99999999.00:00:00"})
        EXPECT_THROW(TimeSpan::FromText(text), DataError) << text;
}

TEST(SettingsModels, AShopItemIsEligibleByLevelAndPurchases) {
    auto timesPurchased = [](const std::string& id) { return id == "bought" ? 2 : 0; };
    // Asked for level 10, with "bought" purchased twice. Both limits of the level are inclusive. A
    // purchase limit of 2 is used up, while 3 leaves one. Of the required purchases all must have
    // been made, and of the forbidden ones none.
    for (auto [item, isEligible] : {std::pair(R"({"minLevel": 10})", true),
                                    {R"({"minLevel": 11})", false},
                                    {R"({"maxLevel": 9})", false},
                                    {R"({"productID": "bought", "purchaseLimit": 2})", false},
                                    {R"({"productID": "bought", "purchaseLimit": 3})", true},
                                    {R"({"hasPurchasedIaps": ["bought", "other"]})", false},
                                    {R"({"hasNotPurchasedIaps": ["other", "bought"]})", false}}) {
        ShopItem read;
        FromJson(ParseJson(item), read);
        EXPECT_EQ(read.IsEligible(10, timesPurchased), isEligible) << item;
    }
}

TEST(SettingsModels, RewardsAreDrawnFromThoseThatAreEligibleAndPassTheFilter) {
    auto pool = ParseModel<RewardPoolSettingsModel>(R"({"RewardsMap": {
        "eDailyReward": [{"set": 1, "maxLevel": 9, "adReward": {"set": 11, "minLevel": 5}}, {"set": 2, "minLevel": 20, "maxLevel": 3}],
        "eVIPLeagueAdvert": [{"set": 3}, {"set": 4}], "ePlayerXP": [{"set": 5, "playerLevel": 2}]}})");
    // Takes the last of those it may choose from, so that the expected draws are certain.
    struct : IRandomService {
        int Range(int, int maxExclusive) override { return maxExclusive - 1; }
    } last;
    auto draw = [&](RewardType type, int level, int without = 0) {
        // Removes the set that has the given number and returns the rest. No set here is numbered
        // 0, so the default removes nothing, and a 0 in the result means that nothing was drawn.
        auto filter = [&](auto rewards) {
            return std::erase_if(rewards, [&](auto* r) { return r->set == without; }), rewards;
        };
        auto [reward, adReward] = pool.GetReward(type, level, filter, last);
        return std::pair(reward ? reward->set : 0, adReward ? adReward->set : 0);
    };
    using enum RewardType;
    // At level 4 the first set fits, but its ad reward begins at level 5. Level 9 is still within
    // its maximum, and at 10 neither set fits. The second has a maximum of 3 below its minimum of
    // 20, and such a maximum doesn't count, so it is drawn at 25.
    EXPECT_EQ(draw(eDailyReward, 4), std::pair(1, 0));
    EXPECT_EQ(draw(eDailyReward, 9), std::pair(1, 11));
    EXPECT_EQ(draw(eDailyReward, 10), std::pair(0, 0));
    EXPECT_EQ(draw(eDailyReward, 25), std::pair(2, 0));
    EXPECT_EQ(draw(eDailyReward, 9, 1), std::pair(0, 0));
    EXPECT_EQ(draw(eVIPLeagueAdvert, 1, 4), std::pair(3, 4));  // its ad reward ignores the filter
    EXPECT_EQ(pool.GetReward(eDailyReward, 1).adReward->set, 11);
    // The player's level must match exactly: 2 has a reward and 3 has none.
    EXPECT_EQ(pool.GetPlayerLevelReward(2, last)->set, 5);
    EXPECT_FALSE(pool.GetPlayerLevelReward(3, last));
}

TEST(SettingsModels, TheFirstQualityEntryThatMatchesTheDeviceCounts) {
    const DeviceFacts device = {"Slate", StoreVendor::GooglePlay, 3000, 4096};
    // Memory of exactly the minimum is enough, and vendors are compared without regard to case. A
    // device that is named matches although its memory is above the maximum, whereas a list that
    // names others excludes nobody.
    for (auto [requirements, matches] : {std::pair(R"({"minMemory": 3000, "vendors": ["googleplay"]})", true),
                                         {R"({"maxMemory": 2999})", false},
                                         {R"({"vendors": ["Amazon"]})", false},
                                         {R"({"minSupportedTextureSize": 8192})", false},
                                         {R"({"maxMemory": 1, "specificDeviceModels": ["Slate"]})", true},
                                         {R"({"specificDeviceModels": ["Other"]})", true}}) {
        auto model = ParseModel<QualitySettingsModel>(
            fmt::format(R"({{"settingsEntries": [{{"isHD": false, "requirements": {}}}]}})", requirements));
        // The sole entry says SD, so HD means that it didn't match and the default was used.
        EXPECT_EQ(model.FindFor(device).isHD, !matches) << requirements;
    }
}

using Sales = RunningGame;

TEST_F(Sales, ShowThePercentageThatIsNearestToTheStoresPrices) {
    struct Case {
        const char* sale;
        std::int64_t original, price;
        int shown;
    };
    const char *discount = R"("salePercentageRecalculationMethod": "eDiscount")",
               *bonus = R"("salePercentageRecalculationMethod": "eBonus")";
    // The bonus method shows what is saved of the original price: 675 of 1000 saves 32.5, which
    // gives 33, and 685 saves 31.5, equally far from 30 and 33. Nothing saved still shows 5. The
    // discount method gives 99 where the original is twice the price. The 7 is the sale's own
    // percentage, shown when there is no method, no usable price or no list.
    for (auto [members, original, price, shown] :
         {Case{R"("duration": 0)", 1000, 500, 7},
          {discount, 1000, 500, 99},
          {bonus, 1000, 500, 50},
          {bonus, 1000, 675, 33},
          {bonus, 1000, 685, 30},  // half-way: the lower one
          {bonus, 1000, 1000, 5},
          {discount, 1000, 0, 7},
          {bonus, -1, 500, 7},
          {bonus, 1000, -1, 7},
          {R"("salePercentageRecalculationMethod": 2, "roundedPercentageFromOriginalPrice": [34])", 1000, 664, 34},
          {R"("salePercentageRecalculationMethod": 2, "roundedPercentageFromOriginalPrice": null)", 1000, 500, 7}}) {
        SaleItem sale;
        FromJson(
            ParseJson(fmt::format(
                R"({{"shopItem": {{}}, "originalPricePurchaseID_GP": "full", "salePercentage": 7, {}}})", members)),
            sale);
        // A negative number in the table means that the store knows no price.
        auto priceOf = [&](const std::string& id) {
            std::int64_t micros = id == "full" ? original : price;
            return micros < 0 ? std::nullopt : std::optional(micros);
        };
        EXPECT_EQ(sale.GetSalePercentageToDisplay(priceOf), shown) << members << " " << price;
    }
}

// The argument says whether the player is rejected. It stops the targeted sale, while the sale for
// all goes by its window. The window is a second long, so two skipped seconds close it, and the
// time left is then 0 and not negative.
TEST_F(Sales, ActivateInTheirWindowOrUnlessRejected) {
    int now = int(TimeUtils::GetUtcNow());
    SaleItem forAll = {.startTime = now, .endTime = now + 1}, targeted = {.saleType = SaleType::eTargeted};
    EXPECT_TRUE(forAll.CanActivate(true));
    clock.skipped += 2s;
    Step();
    EXPECT_FALSE(forAll.CanActivate(false));
    EXPECT_EQ(forAll.GetTimeToFinish(), 0);
    EXPECT_TRUE(targeted.CanActivate(false));
    EXPECT_FALSE(targeted.CanActivate(true));
    // A player who has just begun hasn't come to level 50, so the criteria stop the sale though
    // the argument doesn't.
    targeted.validationCriteria->MinLevelReached = 50;
    EXPECT_FALSE(targeted.CanActivate(false));
}

// A tester edits the server's files while the game runs.
TEST(ServedBlocks, ReachTheGameAtARefreshButNotTheLevelThatIsPlayed) {
    // The device's folder serves all three games of this test, so each finds what the one before
    // has stored.
    TemporaryFolder device, content;
    UnencryptedFileSystem served(content.path + "/settings");
    TestServer server("", content.path);
    std::optional<Bot> bot(std::in_place, GameSetup{.player = device.path + "/player", .network = server.settings});
    // Fetching and rebuilding are two steps: the game must run on until the fetch has ended, and
    // only then does the second call give the new blocks to the models.
    auto refresh = [&] {
        const Task<bool> fetch = ServiceManager::Get<ContentEngineService>()->FetchNow();
        bot->StepUntil([&] { return fetch.IsEnded(); });
        ServiceManager::Get<RemoteSettingsService>()->RefreshSettingsFromContentEngine();
    };
    // Reads the price from the content that levels use and not from the settings, as the two
    // differ while a level is open.
    auto priceOfBomb = [] {
        return LevelServices::Current().Content().match->preGameBoosts.GetData("PreGameBoostAreaBomb")->purchaseCost;
    };
    bot->game.StartLevel("1");
    ASSERT_TRUE(bot->ComesTo("MatchGameScene"));
    bot->StepUntil([] { return ServiceManager::Get<ContentEngineService>()->IsRemote(); });

    ASSERT_TRUE(served.SaveFile("qj.quality-settings-model.v1.json",
                                R"({"Priority": 1, "settingsEntries": [{"isHD": false}]})"));
    ASSERT_TRUE(served.SaveFile(
        "qj.pregame-boosts-settings-model.v1.json",
        R"({"Priority": 1, "boostData": [{"preGameBoostID": "PreGameBoostAreaBomb", "entitySpawnIDs": ["SpecialAreaBomb"], "purchaseCost": 5}]})"));
    refresh();
    // Quality follows the refresh at once. The price stays as it was when the level began, so that
    // nothing changes under the player's hands.
    EXPECT_EQ(Project().QualityController->GetCurrentQuality(), "SD");
    EXPECT_EQ(priceOfBomb(), 900);
    // Leaving the level is what lets the new price in.
    Project().TransitionService->StartTransition({.target = "Assets/Scenes/MainMenuScene.kavon"});
    ASSERT_TRUE(bot->ComesTo("MainMenuScene"));
    EXPECT_EQ(priceOfBomb(), 5);

    bot.reset();
    // Without a server the price is still 5, so the served block must have been kept in the
    // device's folder.
    bot.emplace(GameSetup{.player = device.path + "/player"});  // offline
    EXPECT_EQ(priceOfBomb(), 5);

    bot.reset();
    ASSERT_TRUE(served.DeleteFile("qj.pregame-boosts-settings-model.v1.json"));
    bot.emplace(GameSetup{.player = device.path + "/player", .network = server.settings});
    bot->game.Start();
    // Until this run has fetched, the stored blocks may still count. Afterwards the deleted one is
    // gone, and the price is again what it was without it.
    bot->StepUntil([] { return ServiceManager::Get<ContentEngineService>()->ContentData().IsFetchedInThisRun; });
    EXPECT_EQ(priceOfBomb(), 900);
}
