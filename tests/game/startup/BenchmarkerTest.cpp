/*
 * Drives a benchmarker with a clock that the test moves by hand, and compares its report as text.
 * A nested step that ends with a task is included.
 */
#include "game/startup/routine/Benchmarker.h"

#include <gtest/gtest.h>

TEST(Benchmarker, ReportsATreeOfStepsAndCountsOnlyWhileStarted) {
    MainLoop loop;
    Duration now{};
    auto create = [&](const std::string& name) {
        return std::make_shared<LoggingBenchmarker>(name, [&] { return now; });
    };
    auto root = create("Start");
    root->Start();
    now += 1234ms;
    root->Stop();
    // This hour passes while the benchmarker is stopped, so the first step reports 1234 ms without
    // it.
    now += 1h;
    root->Start();
    root->Log("System Creation");
    TaskSource<> audio;
    (void)BenchmarkRunner(root, create).RunBenchmark("Audio", [&](BenchmarkRunner) { return audio.task; });
    now += 250ms;
    audio.Finish();
    // Finishing the task is not enough; the loop has to run once for the waiting step to be
    // closed.
    loop.Update(0);

    std::string text;
    root->Report([&](const std::string& report) { text = report; }, 0);
    EXPECT_EQ(text, "BEGIN-BENCHMARK - Start\n\tSystem Creation:1234 ms\n\tBEGIN-BENCHMARK - Audio\n\t\t:250 ms\n"
                    "\tEND-BENCHMARK - Audio\nEND-BENCHMARK - Start\n");
    std::string flat = Replaced(text, "\t", "");
    root->Report([&](const std::string& report) { text = report; });
    EXPECT_EQ(text, flat);
}
