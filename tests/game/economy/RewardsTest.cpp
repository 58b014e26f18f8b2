/*
 * Tests rewards in a running game, from the draw to the payment. The Depot tests build a
 * RewardManager of their own on a small pool and a predictable random service; what it creates
 * lands in the player's RewardDepotModel, where they look it up and redeem it. The Payouts tests
 * use the services of the game itself: a grant raises the inventory at once but holds the amount
 * back from the shown counter, and the flying pieces release it afterwards.
 */
#include "../settings/TestSettings.h"
#include "RewardFixture.h"
#include "engine/Screen.h"
#include "game/economy/lives/ExtraLifeAd.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/economy/lives/UnlimitedResourcesHelper.h"
#include "game/economy/rewards/RewardCheck.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/economy/rewards/XPManager.h"
#include "game/economy/rewards/XPProgressBar.h"
#include "game/save/models/economy/MetaProgressModel.h"

namespace {
// Answers with the lowest number of the range, so a draw takes the first entry that fits and the
// tests can name the result.
struct FirstChoice : IRandomService {
    int Range(int minInclusive, int) override { return minInclusive; }
};

// Looks at the first item alone, so a reward without items must not get here.
struct CoinsAreLocked : IRewardTutorials {
    std::vector<const Reward*> FilterBlockedRewards(std::vector<const Reward*> rewards) const override {
        std::erase_if(rewards, [](const Reward* reward) { return reward->items[0].name == "Coin"; });
        return rewards;
    }
};

// A depot of its own with a small pool, on the player of the running game.
struct Depot : RunningGame {
    Depot() {
        // Level rewards start from level 10 with a cadence of 5, so 15 and 20 are due. The ad part
        // has its own minLevel: levels 10 to 19 draw the coin without it.
        settings.Serve({{LevelRewardSettingsModel::key, ParseJson(R"({"unlockLevel": 10, "rewardCadence": 5})")},
                        {RewardPoolSettingsModel::key, ParseJson(R"({"RewardsMap": {
            "eLevelReward": [
                {"minLevel": 10, "items": [{"name": "Coin", "quantity": 1}],
                 "adReward": {"minLevel": 20, "items": [{"name": "Coin", "quantity": 2}]}},
                {"minLevel": 10, "items": [{"name": "Heart", "quantity": 3}]}],
            "ePlayerXP": [
                {"playerLevel": 2, "items": [{"name": "Coin", "quantity": 22}]},
                {"items": [{"name": "Coin", "quantity": 99}]}]}})")}});
        rewards.OnAppLaunched();
        services.menu.ads = &ads;
    }
    // The first quantity of the reward, and of its ad reward.
    std::string Holds(std::optional<int> id) {
        auto [base, ad] = rewards.GetHamperReward(id.value_or(0), "");
        if (!base) return "nothing";
        return std::to_string(base->items[0].quantity) + (ad ? "+" + std::to_string(ad->items[0].quantity) : "");
    }

    TestSettings settings;
    FirstChoice random;
    ScriptedAds ads;
    Player& player = *Project().Player;
    RewardServices& services = RewardServices::Current();
    // Has to stay below services, settings and random: members are built in the order of their
    // declaration, and this one takes all three.
    RewardManager rewards{services, settings.provider, random};
};

struct Payouts : RunningGame {
    RewardPayoutCollectionHelper& payouts = *RewardServices::Current().payouts;
    IPlayerInventory& inventory = Project().Player->Inventory;
};
}

// Level 9 is below each minLevel and draws nothing. Level 19 gets the base coin alone, level 20
// also its ad part of 2. The failed draw uses up no id, so the second success has id 2.
TEST_F(Depot, DrawsWhatFitsTheLevelAndOffersTheAdPartOnlyWithAnAd) {
    auto draw = [&](int level) { return rewards.CreateReward(RewardType::eLevelReward, level, {}); };
    EXPECT_EQ(draw(9), std::nullopt);
    EXPECT_EQ(Holds(draw(19)), "1");
    const auto withAd = draw(20);
    EXPECT_EQ(withAd, 2);
    EXPECT_EQ(Holds(withAd), "1+2");
    // The ad part stays in the depot; whether it is offered is decided at each lookup, so the same
    // id now shows its base alone.
    ads.isAvailable = false;
    EXPECT_EQ(Holds(withAd), "1");
    CoinsAreLocked tutorials;
    services.tutorials = &tutorials;
    // With the coin filtered out, the first entry left is the heart with its quantity of 3, which
    // has no ad part.
    EXPECT_EQ(Holds(draw(20)), "3");
}

TEST_F(Depot, FindsTheNewestRewardThatNobodyWillShowAndRedeemsOnlyTheOneAskedFor) {
    for (bool isOwned : {false, false, true})
        rewards.CreateReward(RewardType::eLevelReward, 20, {.takeOwnership = isOwned});
    // The lookup by type also finds the owned reward 3. The lookup with a list passes over owned
    // rewards and the ids in the list: it finds 2, then 1 when 2 is excluded, then nothing.
    EXPECT_EQ(rewards.GetUnredeemedReward(RewardType::eLevelReward), 3);
    EXPECT_EQ(rewards.GetUnredeemedReward(std::vector<int>())->rewardId, 2);
    EXPECT_EQ(rewards.GetUnredeemedReward(std::vector{2})->rewardId, 1);
    EXPECT_FALSE(rewards.GetUnredeemedReward(std::vector{1, 2}));

    // Ids 0 and 77 belong to no reward. 0 is the tricky one: an ad entry has set 0 and a base
    // entry has setReference 0, so a plain comparison would remove entries of other rewards.
    for (int id : {2, 0, 77}) rewards.RedeemReward(id);
    std::string left;
    for (const Reward& each : player.Model<RewardDepotModel>()->Rewards)
        left += fmt::format("{}/{} ", each.set, each.setReference);
    // Each pair is set/setReference. Reward 2 is gone with both its entries, 2/0 and 0/2, while 1
    // and 3 keep base and ad part.
    EXPECT_EQ(left, "1/0 0/1 3/0 0/3 ");

    player.Models.ClearDataModels();  // another player is coming, whose rewards have the same ids
    for (int i = 0; i < 3; ++i) rewards.CreateReward(RewardType::eLevelReward, 20, {});
    // Id 3 was owned by somebody for the former player. That must be forgotten with him, or the
    // newest reward would be passed over here.
    EXPECT_EQ(rewards.GetUnredeemedReward(std::vector<int>())->rewardId, 3);
}

TEST_F(Depot, KeepsTheCadenceAndMakesUpForALevelRewardThatARunStillOwed) {
    // Level 12 is 2 of 5 levels past 10, hence 0.4. Level 15 is due itself, and the count starts
    // again at 0 towards 20. Level 10 unlocks the rewards but is not due.
    for (auto [level, progress, next, isDue] :
         {std::tuple(10, 0.0f, 15, false), {12, 0.4f, 15, false}, {15, 0.0f, 20, true}}) {
        auto found = rewards.GetLevelRewardProgress(level);
        EXPECT_EQ(std::tuple(found.progress, found.nextRewardLevel, found.isRewardLevel),
                  std::tuple(progress, next, isDue));
    }
    // Redeems what it finds, so that the next call can't mistake an old reward for a new one.
    // Without a find it redeems 0, which removes nothing.
    auto hasRewardAfterLaunchAt = [&](int level) {
        player.SetLevelToPlay(level);
        rewards.OnAppLaunched();
        auto id = rewards.GetUnredeemedReward(RewardType::eLevelReward);
        rewards.RedeemReward(id.value_or(0));
        return id.has_value();
    };
    EXPECT_FALSE(hasRewardAfterLaunchAt(14));
    EXPECT_TRUE(hasRewardAfterLaunchAt(15));
    EXPECT_FALSE(hasRewardAfterLaunchAt(15)) << "it was given already";
}

TEST_F(Depot, ExperienceFollowsItsCurveAndQueuesAGiftForEachLevelGained) {
    XPManager experience(services, rewards, {.bespokeXPPerLevelList = {20, 20, 100}});
    // The pairs stand on both sides of a threshold: 49 and 50, 179 and 180. The largest int checks
    // that the sum of the curve doesn't overflow on the way up.
    for (auto [total, level] : {std::pair(0, 1), {49, 1}, {50, 2}, {179, 3}, {180, 4}, {2147483647, 20720}})
        EXPECT_EQ(experience.GetLevelFromExperience(total), level) << total;

    experience.LevelWon(GameProgressionMode::SideMap);
    experience.LevelWon(GameProgressionMode::Standard);
    // Both wins together bring 20, the first entry of the list, because the side map pays nothing.
    EXPECT_EQ(std::pair(experience.GetXP(), experience.GetUnclaimedXP()), std::pair(20, 0));
    player.SetLevelToPlay(3);
    experience.LevelWon(GameProgressionMode::Standard);
    // Winning level 3 adds the third entry, 100, which stays unclaimed. Without it the 20 points
    // mean level 1, with it 120 points mean level 3.
    EXPECT_EQ(std::pair(experience.GetUserLevel(false), experience.GetUserLevel(true)), std::pair(1, 3));
    EXPECT_FALSE(rewards.GetUnredeemedReward(std::vector<int>())) << "their maker shows them";
    // Two levels were gained, so two gifts wait in order. Level 2 has an entry of its own with 22
    // coins; level 3 has none and gets the entry without playerLevel, 99. Each call hands out the
    // next one.
    EXPECT_EQ(Holds(experience.GetLevelUpRewardId()), "22");
    EXPECT_EQ(Holds(experience.GetLevelUpRewardId()), "99");
    EXPECT_EQ(experience.GetLevelUpRewardId(), std::nullopt);

    experience.SyncPlayerLevel(6);
    // At level 6 five levels are won: 20 + 20 + 100 from the list, then 10 for each of the two
    // levels beyond its end.
    EXPECT_EQ(experience.GetXP(), 160);

    EXPECT_EQ(experience.GetUnclaimedXP(), 100);
    player.Models.ClearDataModels();  // another player is coming
    EXPECT_EQ(experience.GetUnclaimedXP(), 0);
}

// The files are missing, cut off, zero where a win must pay, and negative in the offset. The last
// one shows that a file is dropped as a whole: its valid 7 is not kept either.
TEST_F(Depot, ABrokenExperienceFileIsReportedAndGivesTheDefaults) {
    for (auto file : std::vector<std::optional<std::string>>{std::nullopt, "{", R"({"xpPerLevelPlayed": 0})",
                                                             R"({"xpPerLevelPlayed": 7, "xpToNextLevelOffset": -3})"}) {
        EXPECT_EQ(XPConfig::Read(file).xpPerLevelPlayed, 10);
        EXPECT_TRUE(logged.Take().starts_with("MetaGameConfigs/PlayerExperienceConfig: "));
    }
}

TEST_F(Payouts, TheExperienceBarPlaysOneLevelUpAndReportsEvenWhenHidden) {
    Ref<XPManager> experience = &Made<XPManager>();
    game.engine.Mount("tests/game/economy/data");
    Ref<XPProgressBar> bar = LoadObject("ExperienceBar")->GetInChildren<XPProgressBar>();
    std::string reports;
    // The label is read at the moment of the report, so the text shows which level the bar had
    // reached by then.
    auto award = [&] {
        bar->OnStartAwardingExperience(
            [&](bool didLevelUp) { reports += fmt::format("{} {}, ", didLevelUp, TextOf("userLevelLabel")); }, true);
    };
    award();
    Wait(2);
    // Two level-ups are pending, but the next award plays one of them and reports level 2. The
    // other is left for the award after it.
    experience->DebugLevelUp();
    experience->DebugLevelUp();
    award();
    Wait(2);
    experience->SubstractUnclaimedXP(50);
    award();
    Wait(0.2f);
    // Hidden 0.2 seconds into the third award and with no wait afterwards: the report must not
    // depend on the animation reaching its end, or whoever waits for it would hang.
    bar->Object().SetActive(false);
    EXPECT_EQ(reports, "false 1, true 2, true 3, ");
}

TEST_F(Payouts, GoWhereTheirKindBelongsAndAReceiptPaysOnce) {
    const std::vector<RewardPayout> reward = {{"Coin", 100},         {"Unknown", 1},     {"InfiniteLives", 600},
                                              {"InfiniteLives", 60}, {"Heart", 2, true}, {"InGameBoostShuffle", 0}};
    // The unknown item is left out and the rest is still granted. The two hearts marked as gifts
    // go to the GiftController, so the inventory keeps its 5.
    EXPECT_EQ(payouts.GrantPayouts(reward, RewardType::ePlayerXP, "Info[Inbox_Shop]", "r"), GrantResult::Granted);
    EXPECT_EQ(Made<GiftController>().GiftCount(), 2);
    EXPECT_EQ(Made<PlayerLivesController>().GetLivesState(), PlayerLivesMode::Infinite);
    EXPECT_EQ(payouts.GrantPayouts(reward, RewardType::ePlayerXP, "Info[Inbox_Shop]", "r"), GrantResult::AlreadyPaid);
    // Here nothing is left once the unknown item is dropped, so the whole grant is refused.
    EXPECT_EQ(payouts.GrantPayouts({{"Unknown", 1}}, RewardType::eAny, "", "later"), GrantResult::Refused);
    EXPECT_TRUE(logged.Take().contains("Unknown"));

    // The 100 coins are owned but held back from the counter until they fly. Durations are not
    // held back, and 600 + 60 seconds add up to 660; a second payment for receipt "r" would show
    // in these numbers.
    EXPECT_EQ(std::pair(inventory.GetShownQuantity("Coin"), inventory.GetQuantity("Coin")), std::pair(2000, 2100));
    EXPECT_EQ(inventory.GetQuantity("Heart"), 5);
    EXPECT_EQ(inventory.GetBlockedQuantity("InfiniteLives"), 0);
    EXPECT_EQ(UnlimitedResourcesHelper::GetInfiniteResourceTimeRemaining(inventory, "InfiniteLives"), 660s);
}

TEST_F(Payouts, RaiseTheirCounterPieceByPieceAndReleaseNoMoreThanTheirOwn) {
    OpenHome();
    inventory.Add("Coin", 500, /*addToCurrencyBlock=*/true);  // of a reward that is still to fly
    payouts.GrantPayouts({{"Coin", 100}}, RewardType::eAny, "");
    std::string seen;
    inventory.OnItemChanged.Add(this, [&] { seen += fmt::format("{} ", inventory.GetShownQuantity("Coin")); });
    payouts.CollectPayouts({{"Coin", 100}, {"Heart", 0}}, {{540, 960}}, nullptr, [&] { seen += "done"; });
    Wait(3);
    // The 100 coins fly in pieces of 17: five make 85 and the last brings 15. The counter stops at
    // 2100, since the other 500 wait for their own flight, and the empty heart payout adds no
    // step.
    EXPECT_EQ(seen, "2017 2034 2051 2068 2085 2100 done");
}

TEST_F(Payouts, ManyUnitsCanShareAPiece) {
    OpenHome();
    payouts.GrantPayouts({{"InGameBoostShuffle", 5}}, RewardType::eAny, "");
    std::string seen;
    inventory.OnItemChanged.Add(
        this, [&] { seen += fmt::format("{} ", inventory.GetBlockedQuantity("InGameBoostShuffle")); });
    payouts.Fly({{.payout = {"InGameBoostShuffle", 5}, .isGrouped = true}}, [&] { seen += "done"; });
    Wait(4);
    // The held amount falls from 5 to 3 to 1, the third piece releases the 1 that is left, and the
    // fourth has nothing to release and causes no change.
    EXPECT_EQ(seen, "3 1 0 done") << "4 pieces of 2";
}

TEST_F(Depot, AnAdForAnExtraLifeMayPayHalfAnHourOfThem) {
    settings.Serve<RewardPoolSettingsModel>(
        R"({"RewardsMap": {"eExtraLives": [{"items": [{"name": "InfiniteLives", "quantity": 1800}]}]}})");
    UnlimitedResourcesHelper::AddInfiniteResource(player.Inventory, "InfiniteLives", 60);
    // A day later the 60 seconds have run out. The new half hour has to count from now; added to
    // the old end it would be over already.
    clock.skipped = 24h;
    ExtraLifeAd ad(services.menu, rewards, *services.payouts);
    Task<bool> watched = ad.Watch(/*level=*/12);
    // The scripted ad takes a second, so the reward is there only once the task has ended.
    EXPECT_TRUE(WaitFor([&] { return watched.IsEnded(); }));
    EXPECT_EQ(UnlimitedResourcesHelper::GetInfiniteResourceTimeRemaining(player.Inventory, "InfiniteLives"), 1800s);
}

TEST(RewardContent, TheCheckNamesUnknownIdsAndDurationsAsGifts) {
    const Json settings = ParseJson(R"({"pool": [{"name": "Coin", "quantity": 1}, {"name": "Coins", "quantity": 1},
        {"name": "Avatar", "quantity": 1}, {"name": "InfiniteLives", "quantity": 3600, "isGift": true}],
        "boost": {"name": "Heading[Boost]", "preGameBoostID": "Spoon"}, "price": {"currency": "Gems"}})");
    auto isInCatalogue = [](const std::string& item) { return item == "Coin" || item == "InfiniteLives"; };
    auto complaints = CheckItemIds(settings, "file", isInCatalogue);
    std::ranges::sort(complaints);
    // Avatar is accepted although the catalogue lacks it, and the name of the boost is a text, not
    // an item. A complaint gives the path of the object, with list positions counted from 0.
    EXPECT_EQ(fmt::format("{}", fmt::join(complaints, "\n")), R"(file/boost: the catalogue has no item "Spoon"
file/pool/1: the catalogue has no item "Coins"
file/pool/3: "InfiniteLives" is a duration, and can't be a gift
file/price: the catalogue has no item "Gems")");
}
