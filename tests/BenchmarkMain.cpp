// The main() of every benchmark program.  What a benchmark needs of its game it expects as a test does; when that
// fails, the program says so and ends, without a figure that would look as if all were well.
#include <benchmark/benchmark.h>
#include <gtest/gtest.h>

int main(int count, char** words) try {
    benchmark::Initialize(&count, words);
    if (benchmark::ReportUnrecognizedArguments(count, words)) return 1;
    GTEST_FLAG_SET(throw_on_failure, true);
    testing::TestEventListeners& listeners = testing::UnitTest::GetInstance()->listeners();
    delete listeners.Release(listeners.default_result_printer());  // the exception says the same
    benchmark::RunSpecifiedBenchmarks();
} catch (const std::exception& error) {
    fmt::print(stderr, "The benchmark has failed: {}\n", error.what());
    return 1;
}
