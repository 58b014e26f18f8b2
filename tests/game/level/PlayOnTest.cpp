/*
 * Follows one play-on controller through arriving settings, a changing ad callback, uses and a
 * reset, checking which offer it hands out next.
 */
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
    receive(R"({"adPlayOnEntries": [{"extraMoves": 3}], "playOnEntries": [
        {"cost": 1, "extraMoves": 5}, {"cost": 2, "extraMoves": 5}, {"cost": 3, "extraMoves": 5}]})");
    // An ad entry is configured by now, but it is withheld as long as the callback reports no ad.
    EXPECT_FALSE(playOns.TryGetAdPlayOnEntry());
    isAdAvailable = true;
    playOns.IncreasePlayOnsUsed(playOns.TryGetAdPlayOnEntry().value());
    EXPECT_FALSE(playOns.TryGetAdPlayOnEntry());
    // The last paid entry repeats, so the fourth offer still costs 3.
    for (int cost : {1, 2, 3, 3}) {
        EXPECT_EQ(playOns.TryGetPlayOnEntry()->cost, cost);
        playOns.IncreasePlayOnsUsed(*playOns.TryGetPlayOnEntry());
    }
    playOns.ResetPlayOns();
    EXPECT_TRUE(playOns.TryGetAdPlayOnEntry());
    // A paid use takes the ad offer away too, even if no ad was watched.
    playOns.IncreasePlayOnsUsed({.cost = 1});
    EXPECT_FALSE(playOns.TryGetAdPlayOnEntry());

    receive(R"({"playOnEntries": [{"cost": 10, "extraMoves": 5}, {"cost": 20, "extraMoves": 5}]})");
    // One use since the reset selects the second entry of the new list.
    EXPECT_EQ(playOns.TryGetPlayOnEntry()->cost, 20) << "the count stays";
}
