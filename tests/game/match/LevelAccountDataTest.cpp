/*
 * Checks that a boost with a known name raises its own counter and the total, and an unknown one
 * the total alone.
 */
#include "game/match/LevelAccountData.h"

#include <gtest/gtest.h>

TEST(LevelAccountData, CountsBoostsThatItDoesNotKnowInTheTotalOnly) {
    LevelAccountData account;
    account.RegisterBoostUsed("InGameBoostDamageRow", 100);
    account.RegisterBoostUsed("Foo", 0);
    EXPECT_EQ(std::tuple(account.BoostKnifeUsed, account.BoostsUsed, account.CurrencyValueUsed), std::tuple(1, 2, 100));
}
