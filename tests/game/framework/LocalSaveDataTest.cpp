/*
 * Checks that clearing the save data wipes all preferences, even foreign ones, so reads give their
 * defaults: -1, muted haptics and 0.
 */
#include "game/framework/LocalSaveData.h"

#include "engine/Engine.h"

#include <gtest/gtest.h>

TEST(LocalSaveData, ForgetsAllPreferencesOfTheDevice) {
    using namespace LocalSaveData;
    Engine engine;
    CachedQualityLevel.Set(1);
    SetHapticsMuted(false);
    engine.preferences.Set("of a package", 1);
    ClearLocalSaveData();
    EXPECT_EQ(CachedQualityLevel.Get(), -1);
    EXPECT_TRUE(IsHapticsMuted());
    EXPECT_EQ(engine.preferences.GetInt("of a package"), 0);
}
