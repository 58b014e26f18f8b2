#pragma once
#include <condition_variable>
#include <mutex>
#include <thread>

// Watches the main loop's heartbeat from one thread, for any number of watches.  It measures time by counting its own
// ticks, so the time that the whole process spends asleep or in a debugger is no hang.
class HangMonitor : public Tracked {
public:
    static constexpr auto tick = 250ms;

    // Automatic: a thread ticks, from the first watch on.  Manual: only Tick and Stall do, so frames may take any time.
    enum class Ticking { Automatic, Manual };

    // Every `interval` a check begins, and it fails when no heartbeat follows within `timeout`.  A hang is reported
    // once, however long it lasts.  `onHang` is called on the monitor's thread, and must not start or stop a watch.
    struct Watch {
        std::chrono::seconds timeout, interval;
        std::function<void()> onHang;
    };

    explicit HangMonitor(Ticking ticking) : ticking(ticking) {}  // on the main thread

    void Start(const void* owner, Watch watch);  // replaces the owner's watch
    void Stop(const void* owner);                // waits for an `onHang` that is under way

    void Beat() { hasBeaten = true; }
    void SetPaused(bool paused) { isPaused = paused; }  // a minimised window may get no frames
    void Tick();
    void Stall(std::chrono::seconds duration);  // blocks the main thread, to try the watches

    std::string MainThreadStack() const;

private:
    struct Check {
        Watch watch;
        std::chrono::milliseconds sinceBegun{};
        bool isWaiting = true, isReported = false;

        bool FailsAtTick(bool isAlive);
    };
    void Run(std::stop_token stop);

    const Ticking ticking;
    const pthread_t mainThread = pthread_self();
    std::atomic<bool> hasBeaten = false, isPaused = false;
    std::mutex mutex;
    std::map<const void*, Check> checks;
    std::jthread thread;  // last, so that it ends first
};
