#pragma once
// Keeps a long loop on the main thread from holding up a frame:
//   YieldAlarmClock clock;
//   for (auto& pack : packs) { Read(pack); co_await clock.YieldIfDue(); }
class YieldAlarmClock {
public:
    explicit YieldAlarmClock(std::chrono::milliseconds threshold = 4ms) : threshold(threshold) {}

    bool ShouldYield() const { return Clock::now() >= nextYield; }
    Task<> YieldIfDue() {  // the rest of the work is done in a later frame, with a new slice of time
        if (!ShouldYield()) co_return;
        co_await NextFrame();
        nextYield = Clock::now() + threshold;
    }

private:
    using Clock = std::chrono::steady_clock;
    std::chrono::milliseconds threshold;
    Clock::time_point nextYield = Clock::now() + threshold;
};
