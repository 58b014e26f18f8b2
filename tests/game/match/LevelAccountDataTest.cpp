#include "game/match/LevelAccountData.h"

#include <gtest/gtest.h>

namespace {
using enum GMCEventType;

struct Events : ILevelEarnings {
    std::vector<DoubleReward> ActiveDoubleRewards() const override {
        auto times = [](int factor) { return [factor](int value) { return value * factor; }; };
        return {{BingoEvent, times(2)},
                {BingoEvent, times(5)},
                {CompetitiveTeamEvent, times(3)},
                {CompetitiveRaceEvent, times(7)}};
    }
    std::optional<int> BingoCurrencyPerLevel() const override { return 10; }
    std::optional<int> FirstTryTrophiesToWin() const override { return 10; }
    std::optional<int> RaceProgressPerLevelWin() const override { return 10; }
    std::vector<int> CurrentlyObtainableTokens(GMCEventType) const override { return {1, 4}; }
};

void SetEarnings(LevelAccountData& account) {
    account.SetTournamentTokens(10);
    account.SetEventCollectibles();
    account.SetPiggyCoins();
    account.SetBingoTokensEarned();
    account.SetFirstTryEventTrophies();
    account.SetCompRaceEventTrophies();
}
}

TEST(LevelAccountData, MultipliesEarningsByTheFirstDoubleRewardThatIsForThem) {
    LevelAccountData account;
    account.PiggyCoinsAdded = 9;
    SetEarnings(account);
    EXPECT_EQ(account.TournamentTokensCollected, 10) << "in a game without events";
    EXPECT_TRUE(account.CollectableTokens.empty());

    Events events;
    account.earnings = &events;
    SetEarnings(account);
    SetEarnings(account);
    EXPECT_EQ(account.BingoTokensEarned, 20);
    EXPECT_EQ(account.TournamentTokensCollected, 20) << "any double reward is for the tournament";
    EXPECT_EQ(account.FirstTryEventTrophies, 10);
    EXPECT_EQ(account.CompRaceEventTrophies, 10) << "a race is never doubled";
    EXPECT_EQ(account.CollectableTokens, (std::map<GMCEventType, int>{{CompetitiveTeamEvent, 15}}));
    EXPECT_EQ(account.PiggyCoinsAdded, 9) << "there is no piggy bank";
}

TEST(LevelAccountData, CountsBoostsThatItDoesNotKnowInTheTotalOnly) {
    LevelAccountData account;
    account.RegisterBoostUsed("InGameBoostDamageRow", 100);
    account.RegisterBoostUsed("Foo", 0);
    EXPECT_EQ(std::tuple(account.BoostKnifeUsed, account.BoostsUsed, account.CurrencyValueUsed), std::tuple(1, 2, 100));
}
