#include "game/level/PlayOnFeatureController.h"

#include "game/settings/TestSettings.h"

#include <gtest/gtest.h>

TEST(PlayOn, OffersEscalateAndAnAdComesOnceBeforeAnyIsPaidFor) {
    TestSettings settings;
    auto receive = [&](const char* json) { settings.Serve<PlayOnSettingsModel>(json); };
    receive("{}");
    bool isAdAvailable = false;
    PlayOnFeatureController playOns(settings.provider, [&] { return isAdAvailable; });
    EXPECT_FALSE(playOns.TryGetPlayOnEntry());
    receive(R"({"playOnEntries": [{"cost": 1}, {"cost": 2}, {"cost": 3}], "adPlayOnEntries": [{"extraMoves": 3}]})");
    playOns.ResetPlayOns();
    EXPECT_FALSE(playOns.TryGetAdPlayOnEntry());
    isAdAvailable = true;
    playOns.IncreasePlayOnsUsed(playOns.TryGetAdPlayOnEntry().value());
    EXPECT_FALSE(playOns.TryGetAdPlayOnEntry());
    for (int cost : {1, 2, 3, 3}) {
        EXPECT_EQ(playOns.TryGetPlayOnEntry()->cost, cost);
        playOns.IncreasePlayOnsUsed(*playOns.TryGetPlayOnEntry());
    }
    playOns.ResetPlayOns();
    EXPECT_TRUE(playOns.TryGetAdPlayOnEntry());
    playOns.IncreasePlayOnsUsed({.cost = 1});
    EXPECT_FALSE(playOns.TryGetAdPlayOnEntry());

    receive(R"({"playOnEntries": [{"cost": 10}, {"cost": 20}]})");
    EXPECT_EQ(playOns.TryGetPlayOnEntry()->cost, 2) << "this level keeps its prices";
    playOns.ResetPlayOns();
    EXPECT_EQ(playOns.TryGetPlayOnEntry()->cost, 10);
}
