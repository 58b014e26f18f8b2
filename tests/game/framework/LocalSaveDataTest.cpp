#include "game/framework/LocalSaveData.h"

#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/framework/TimeUtils.h"
#include "packages/TimeService/TimeService.h"

#include <gtest/gtest.h>

using namespace LocalSaveData;

namespace {
struct Device : testing::Test {
    struct Clock : ITimeProvider {
        DateTime UtcNow() override { return DateTime::FromText("2040-01-01"); }  // more seconds than 31 bits hold
    } clock;
    GameRefs refs;
    Engine engine;
    Device() { Project().GameTime.provider = &clock; }
};
}

TEST_F(Device, ForgetsAllItsPreferences) {
    CachedQualityLevel.Set(1);
    SetHapticsMuted(false);
    engine.preferences.Set("of a package", 1);
    ClearLocalSaveData();
    EXPECT_EQ(CachedQualityLevel.Get(), -1);
    EXPECT_TRUE(IsHapticsMuted());
    EXPECT_FALSE(engine.preferences.Has("of a package"));
}

TEST_F(Device, RemembersWhatTheMascotHasSaid) {
    SetDialogueGroupOnCooldown("greeting", true, 60);
    SetDialogueGroupOnCooldown("greeting", true, 0);  // changes nothing
    EXPECT_FALSE(IsDialogueGroupOnCooldown("joke"));
    TimeUtils::SetDebugTimeOffset(59);
    EXPECT_TRUE(IsDialogueGroupOnCooldown("greeting"));
    TimeUtils::SetDebugTimeOffset(60);
    EXPECT_FALSE(IsDialogueGroupOnCooldown("greeting"));
    SetDialogueGroupOnCooldown("greeting", false, 60);
    EXPECT_EQ(GetDialogueGroupCooldownResetTime("greeting"), 0);

    EXPECT_EQ(GetDialogueIdsShownForGroup("joke"), std::set<std::string>{""});
    SetDialogueIdsShownForGroup("joke", {"egg", "leek"});
    EXPECT_EQ(engine.preferences.GetString("QJ_DG_GRP_joke"), "egg,leek");
    EXPECT_EQ(GetDialogueIdsShownForGroup("joke"), (std::set<std::string>{"egg", "leek"}));
}

TEST_F(Device, NoticesASaveThatHasLostProgress) {
    std::string logged;
    LogSink before = SetLogSink([&](LogLevel, const std::string& text) { logged += text; });
    ProgressLossCheckCurrentLevelIndexAtSaveAttempt.Set(12);
    ProgressLossCheckCurrentEocTrophies.Set(3);
    CheckForProgressLoss(12, {});
    EXPECT_EQ(logged, "");
    CheckForProgressLoss(11, 3);
    SetLogSink(before);
    EXPECT_EQ(logged, "Possible save game loss occured. Current progress is 11 while cached local levels were 12 ** 12 "
                      "(at save attempt) ** 0 (at save completed)");
    EXPECT_EQ(ProgressLossCheckCurrentLevelIndex.Get(), 11);
}
