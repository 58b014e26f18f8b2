/*
 * Adds up the time between Start and Stop, and writes the logged times as nested text.
 * BenchmarkRunner builds the tree: each step's benchmarker hangs under its parent's, and the
 * step's own runner hangs further ones under that.
 */
#include "Benchmarker.h"

Duration LoggingBenchmarker::SteadyNow() {
    return std::chrono::duration_cast<Duration>(std::chrono::steady_clock::now().time_since_epoch());
}

// While it is running, another Start changes nothing, so no time is lost.
void LoggingBenchmarker::Start() {
    if (!startedAt) startedAt = now();
}

// Elapsed must be read before the reset, as it needs startedAt.
void LoggingBenchmarker::Stop() {
    counted = Elapsed();
    startedAt.reset();
}

void LoggingBenchmarker::Log(const std::string& message) {
    logs.push_back({message, std::chrono::floor<std::chrono::milliseconds>(Elapsed()).count()});
}

// With indent 0 messages get one tab and children start at 1; without one, no depth is indented.
void LoggingBenchmarker::Report(const Output& output, std::optional<int> indent) const {
    std::string tabs(std::max(indent.value_or(0), 0), '\t');
    std::string text = fmt::format("{}BEGIN-BENCHMARK - {}\n", tabs, name);
    for (const auto& [message, milliseconds] : logs)
        text += fmt::format("{}{}{}:{} ms\n", tabs, indent ? "\t" : "", message, milliseconds);
    for (const auto& child : subBenchmarkers)
        child->Report([&](const std::string& inner) { text += inner; }, indent.transform([](int n) { return n + 1; }));
    output(text + fmt::format("{}END-BENCHMARK - {}\n", tabs, name));
}

Task<> BenchmarkRunner::RunBenchmark(std::string label, std::function<Task<>(BenchmarkRunner)> step) {
    std::shared_ptr<IBenchmarker> benchmarker = benchmarkerFactory(label);
    parentBenchmarker->Add(benchmarker);
    benchmarker->Start();
    co_await step(BenchmarkRunner(benchmarker, benchmarkerFactory));
    benchmarker->Log();
    benchmarker->Stop();
}

std::shared_ptr<IBenchmarker> CreateBenchmarker(const std::string&) { return std::make_shared<DummyBenchmarker>(); }
