#include "base/WeightedRandomItemProvider.h"

#include <gtest/gtest.h>

#include <map>

TEST(WeightedRandomItemProvider, PullsEachItemOnceAndTheRestByTheirWeights) {
    RandomNumberProvider random(7);
    std::map<char, int> first, second;
    for (int i = 0; i < 10000; ++i) {
        WeightedRandomItemProvider<char> lots;
        for (auto [item, weight] : {std::pair('A', 2), {'B', 3}, {'C', 5}, {'D', 0}}) lots.AddItem(item, weight);
        lots.RemoveItem('D');  // was never in it
        lots.RemoveItem('B');
        ++first[*lots.PullRandomItem(random)];
        ++second[*lots.PullRandomItem(random)];
        EXPECT_FALSE(lots.PullRandomItem(random));
    }
    EXPECT_NEAR(first['A'], 10000 * 2 / 7, 200);
    EXPECT_EQ(first['A'], second['C']);
    EXPECT_EQ(first['A'] + first['C'], 10000);
}
