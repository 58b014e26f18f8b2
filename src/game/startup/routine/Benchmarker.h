#pragma once
#include "base/Base.h"

// Measures how long a piece of the start-up takes.  Benchmarkers form a tree, which its root reports.
class IBenchmarker {
public:
    using Output = std::function<void(const std::string& text)>;
    virtual ~IBenchmarker() = default;
    virtual void Start() = 0;  // or resume
    virtual void Log(const std::string& message = "") = 0;
    virtual void Report(const Output& output, std::optional<int> indent = {}) const = 0;  // none: no tabs at all
    virtual void Stop() = 0;
    virtual void Add(std::shared_ptr<IBenchmarker> child) = 0;
};

// The one that the game uses: it measures and reports nothing.
class DummyBenchmarker : public IBenchmarker {
public:
    void Start() override {}
    void Log(const std::string&) override {}
    void Report(const Output&, std::optional<int>) const override {}
    void Stop() override {}
    void Add(std::shared_ptr<IBenchmarker>) override {}
};

class LoggingBenchmarker : public IBenchmarker {
public:
    using Clock = std::function<Duration()>;
    explicit LoggingBenchmarker(std::string name, Clock now = SteadyNow) : name(std::move(name)), now(std::move(now)) {}

    void Start() override;
    void Log(const std::string& message = "") override;
    void Report(const Output& output, std::optional<int> indent = {}) const override;
    void Stop() override;
    void Add(std::shared_ptr<IBenchmarker> child) override { subBenchmarkers.push_back(std::move(child)); }

private:
    struct LoggedMessage {
        std::string message;
        std::int64_t milliseconds;
    };
    static Duration SteadyNow();
    Duration Elapsed() const { return counted + (startedAt ? now() - *startedAt : Duration()); }

    std::string name;
    Clock now;
    Duration counted{};
    std::optional<Duration> startedAt;
    std::vector<LoggedMessage> logs;
    std::vector<std::shared_ptr<IBenchmarker>> subBenchmarkers;
};

// Runs steps, each under a child benchmarker of its own.
class BenchmarkRunner {
public:
    using Factory = std::function<std::shared_ptr<IBenchmarker>(const std::string& label)>;
    BenchmarkRunner(std::shared_ptr<IBenchmarker> parent, Factory factory)
        : parentBenchmarker(std::move(parent)),
          benchmarkerFactory(std::move(factory)) {}

    // The step is handed a runner for the steps inside it.  When it fails, its benchmarker logs nothing.
    Task<> RunBenchmark(std::string label, std::function<Task<>(BenchmarkRunner inner)> step);

private:
    std::shared_ptr<IBenchmarker> parentBenchmarker;
    Factory benchmarkerFactory;
};

std::shared_ptr<IBenchmarker> CreateBenchmarker(const std::string& label);  // a dummy
