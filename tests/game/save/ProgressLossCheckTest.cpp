/*
 * Runs the check twice against the same cached marks, first with equal and then with lower
 * progress, and compares the whole text that reaches the log.
 */
#include "game/save/ProgressLossCheck.h"

#include "engine/Engine.h"

#include <gtest/gtest.h>

TEST(ProgressLossCheck, NoticesASaveThatHasLostProgress) {
    using namespace LocalSaveData;
    Engine engine;
    std::string logged;
    LogSink before = SetLogSink([&](LogLevel, const std::string& text) { logged += text; });
    ProgressLossCheckCurrentLevelIndexAtSaveAttempt.Set(12);
    ProgressLossCheckCurrentEocTrophies.Set(3);
    ProgressMarks{12}.CheckForProgressLoss();
    EXPECT_EQ(logged, "");
    // 11 is below the cached 12, so this one is reported.
    ProgressMarks{11, 3}.CheckForProgressLoss();
    SetLogSink(before);
    EXPECT_EQ(logged, "Possible save game loss occured. Current progress is 11 while cached local levels were 12 ** 12 "
                      "(at save attempt) ** 0 (at save completed)");
    EXPECT_EQ(ProgressLossCheckCurrentLevelIndex.Get(), 11);
}
