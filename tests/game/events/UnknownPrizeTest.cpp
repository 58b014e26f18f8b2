// Prizes of a kind that only a later build can pay: the server may offer them, and another device may have brought
// them.
#include "EventBench.h"
#include "game/economy/rewards/RewardDepotModel.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/events/chainoffer/ChainOfferEvent.h"
#include "game/events/collectshop/CollectShopEvent.h"
#include "game/events/race/CompetitiveRaceEvent.h"
#include "game/events/rewards/EventPrize.h"
#include "game/events/rewardtrack/RewardTrackEvent.h"

namespace {
struct UnknownPrizes : EventBench {
    static constexpr auto unknown = "Crystal";
    static void PutIntoFirstReward(EventModel& entry) {
        for (Json& credit : entry.Content.components["rewards"].at(0)["data"]["credits"])
            credit["currency"] = credit["creditType"] = unknown;
    }
    static void PutOnMarket(EventModel& entry) {
        for (Json& pack : entry.CustomPayload["ShopItemPacks"])
            pack["PackItems"][0]["ItemId"] = pack["RewardItems"][0]["ItemId"] = unknown;
    }
};
}

TEST_F(UnknownPrizes, CanBeClaimedInNoEvent) {
    for (const char* name :
         {"chef-league", "clan-contest", "clan-goal", "first-try", "hot-streak", "race", "season-pass", "side-map"}) {
        auto& event = Offer<SharedEvent>(name, PutIntoFirstReward);
        const std::vector<EventReward>& rewards = event.Progress.Rewards;
        event.GetSavedDataOfType<SavedDataRewards>().Claimable = {rewards.front().Id, rewards.back().Id};
        EXPECT_FALSE(EventPrize::RewardOf(&event, rewards.front().Id).isClaimable()) << name;
        EXPECT_TRUE(EventPrize::RewardOf(&event, rewards.back().Id).isClaimable()) << name;
    }
}

TEST_F(UnknownPrizes, HoldUpNothingThatComesAfterThem) {
    auto& chain = Offer<ChainOfferEvent>("chain-offer", PutIntoFirstReward);
    auto& track = Offer<RewardTrackEvent>("reward-track", PutIntoFirstReward);  // of 20, 30, 40, ...
    auto& race = Offer<CompetitiveRaceEvent>("race", PutIntoFirstReward);
    auto& market = Offer<CollectShopEvent>("collect-shop", PutOnMarket);
    track.GetSavedDataOfType<RewardTrackEventSaveData>().Entered = true;
    race.GetSavedDataOfType<CompetitiveRaceEventSaveData>().RaceDataArray = {
        {.State = CompetitiveRaceState::Won, .RankWhenRaceWon = 1}};
    for (int i = 0; i < 3; ++i) events.UpdateEvents();

    EXPECT_EQ(chain.CurrentOffer()->RewardId, "R2");
    EXPECT_FALSE(race.HasUnclaimedRewards()) << "the next race begins";
    track.SubmitObjectiveProgress(55);
    EXPECT_EQ(track.PayCompletedTiers().size(), 2u) << "an item, and something for an advert";
    EXPECT_EQ(track.Unprocessed(), 0);

    market.ChangeCurrency(1000);
    const ShopItemPack pack = market.GetShopItemPack();
    EXPECT_EQ(pack.RewardItems.size(), 2u);
    for (const CollectShopItemData& item : pack.PackItems) EXPECT_TRUE(market.HandlePurchaseOfShopItem(item));
    EXPECT_EQ(market.GetNormalisedProgress(), 1);
}

TEST_F(UnknownPrizes, StayInTheDepotAndOpenNothing) {
    auto& rewards = Made<RewardManager>();
    auto& depot = *Project().Player->Model<RewardDepotModel>();
    depot.Rewards.clear();
    for (RewardType type : {RewardType::eLevelReward, RewardType::ePlayerXP})
        depot.Rewards.push_back({.set = depot.GenerateNextId(),
                                 .items = {{.name = unknown, .quantity = 1}},
                                 .type = type,
                                 .uniqueId = fmt::format("{}", type)});
    EXPECT_FALSE(rewards.GetUnredeemedReward(std::vector<int>()));
    EXPECT_FALSE(rewards.HasUnredeemedLevelReward());
    rewards.CreateLevelReward(30);
    EXPECT_TRUE(rewards.HasUnredeemedLevelReward()) << "the next gift comes";
    EXPECT_GE(depot.Rewards.size(), 3u);
}
