#include "base/RandomNumberProvider.h"

#include <gtest/gtest.h>

TEST(RandomNumberProvider, GivesTheSameNumbersEverywhere) {
    RandomNumberProvider random(-1);  // both lanes are 0xFFFFFFFF
    EXPECT_EQ(random.GetUint(), 18000u * 0xFFFF + 0xFFFF + ((36969u * 0xFFFF + 0xFFFF) << 16));
    RandomNumberProvider other(20'260'102'030'405), copy = other;
    EXPECT_EQ(other.Next(), copy.Next());
    EXPECT_EQ(other.Next(7), copy.Next() % 7);
    EXPECT_EQ(other.Next(-3, 4), copy.Next() % 7 - 3);
    EXPECT_EQ(other.Next(5, 6), 5);
    EXPECT_NE(other, copy);  // drawing from one value is a step all the same
    copy.Next();
    EXPECT_EQ(other, copy);
}

TEST(RandomNumberProvider, StaysWithinItsRange) {
    RandomNumberProvider random(7'000'000'007);
    for (int i = 0; i < 1000; ++i) {
        double number = random.NextDouble();
        ASSERT_TRUE(number > 0 && number < 1);
        float single = random.NextSingle(2, 3);
        ASSERT_TRUE(single >= 2 && single <= 3);
    }
}

TEST(RandomNumberProvider, ShufflesAsFarAsAsked) {
    RandomNumberProvider random(123'456'789);
    std::vector<int> list = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}, sorted = list;
    RandomNumberProvider copy = random;
    random.ShuffleList(list, 1);
    int drawn = copy.Next(0, 10);
    EXPECT_EQ(list[0], drawn);
    EXPECT_EQ(list[drawn], 0);
    random.ShuffleList(list);
    EXPECT_NE(list, sorted);
    std::ranges::sort(list);
    EXPECT_EQ(list, sorted);
}

TEST(RandomNumberProvider, TakesTheClockForSeedZero) {
    std::string said;
    auto before = SetLogSink([&](LogLevel, const std::string& text) { said = text; });
    RandomNumberProvider random(0);
    SetLogSink(before);
    EXPECT_EQ(said, "Attempted to instantiate RandomNumberProvider with seed value 0");
    EXPECT_NE(random.GetUint(), 0u);
}

TEST(RandomNumberProvider, MayBeginWithAnyNumberWhenTheClockSeedsIt) {
    std::set<int> drawn;
    for (int i = 0; i < 1000; ++i) drawn.insert(RandomNumberProvider().Next(8));
    EXPECT_EQ(drawn.size(), 8);
}
