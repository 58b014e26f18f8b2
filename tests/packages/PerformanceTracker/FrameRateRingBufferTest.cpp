/*
 * Checks how frames are counted into whole seconds and summed up as a mean and percentiles, first
 * on the buffer alone and then through the tracker with a running engine.
 */
#include "packages/PerformanceTracker/FrameRateRingBuffer.h"

#include "base/SteadyTime.h"
#include "engine/Engine.h"
#include "engine/Preferences.h"
#include "packages/PerformanceTracker/PerformanceTrackerService.h"

#include <gtest/gtest.h>

static PerformanceDiagnostic Measure(const std::vector<int>& framesOfSeconds, std::size_t capacity = 300) {
    FrameRateRingBuffer buffer(capacity);
    buffer.Start(0);
    int second = 0;
    for (int frames : framesOfSeconds) {
        // Puts each frame in the middle of its share of the second, so that none falls on the
        // border between two.
        for (int frame = 0; frame < frames; ++frame) buffer.Update(second + (frame + 0.5) / frames);
        ++second;
    }
    // A second is counted only once a later frame shows that it is over; this frame closes the
    // last one.
    buffer.Update(second);
    PerformanceDiagnostic diagnostic{.meanFPS = -1};
    buffer.UpdateDiagnostics(diagnostic);
    return diagnostic;
}

TEST(FrameRates, AreSummedUpForAStretchOfTime) {
    // Empty seconds lower the mean but not the percentiles: 120 frames in four seconds give 30,
    // yet p5 is 60. With an even count p50 is the upper of the middle two, 40 out of 10 to 60.
    const struct {
        std::vector<int> seconds;
        float mean, p5, p50;
    } cases[] = {
        {{}, -1, 0, 0},  // the record before stays
        {{0, 0}, -1, 0, 0},
        {{60}, 60, 60, 60},
        {{60, 30}, 45, 30, 60},
        {{0, 0, 60, 60}, 30, 60, 60},
        {{10, 20, 30, 40, 50, 60}, 35, 10, 40},
    };
    for (auto& [seconds, mean, p5, p50] : cases) {
        const PerformanceDiagnostic diagnostic = Measure(seconds);
        EXPECT_EQ(diagnostic.meanFPS, mean);
        EXPECT_EQ(diagnostic.percentile5FPS, p5);
        EXPECT_EQ(diagnostic.percentile50FPS, p50);
    }
    EXPECT_EQ(Measure({10, 20, 30, 40}, /*capacity=*/2).meanFPS, 35) << "only the newest seconds count";
}

TEST(FrameRates, CountAllOfALongFrameButNoneOfAMinimisedWindow) {
    Engine engine;
    Preferences preferences("");
    PerformanceTrackerService performance(preferences);
    auto pass = [&](int frames, float seconds) {
        for (int frame = 0; frame < frames; ++frame) {
            engine.Step(ShortenFrame(seconds));
            performance.HandleUpdate(0);
        }
    };
    pass(50, 0.2f);
    performance.OnApplicationLoadingComplete();
    EXPECT_NEAR(performance.LoadTime(), 10, 0.001);
    // The tracker counts the full 50 × 0.2 = 10 seconds, while the engine moves on by at most 1/15
    // second a frame.
    EXPECT_NEAR(engine.loop.time, 50 / 15.0, 0.001) << "what moves would jump";
    engine.input.isPaused = true;
    pass(50, 0.1f);
    performance.Save();
    // Frames of 0.2 seconds make 5 a second; the paused ones of 0.1 would have made 10.
    EXPECT_EQ(performance.SessionDiagnostics().percentile1FPS, 5);
    EXPECT_EQ(performance.SessionDiagnostics().percentile50FPS, 5);
}
