/*
 * Decides at each tick, for each watch, whether the main loop has gone too long without a
 * heartbeat. Ticks come from the thread that Start launches, from Stall or from a direct call. One
 * mutex guards the watches, also while a hang is being reported.
 */
#include "HangMonitor.h"

#include "packages/crashlogging/StackTrace.h"

void HangMonitor::Start(const void* owner, Watch watch) {
    std::lock_guard lock(mutex);
    checks.insert_or_assign(owner, Check{std::move(watch)});
    if (ticking == Ticking::Automatic && !thread.joinable())
        thread = std::jthread([this](std::stop_token stop) { Run(stop); });
}

void HangMonitor::Stop(const void* owner) {
    std::lock_guard lock(mutex);
    checks.erase(owner);
}

void HangMonitor::Run(std::stop_token stop) {
    std::mutex sleeping;
    std::unique_lock lock(sleeping);
    std::condition_variable_any stopped;
    while (!stopped.wait_for(lock, stop, tick, [&] { return stop.stop_requested(); })) Tick();
}

void HangMonitor::Tick() {
    // The exchange stands first so that a beat is used up even while paused, and cannot count for
    // a later tick.
    bool isAlive = hasBeaten.exchange(false) || isPaused;
    std::lock_guard lock(mutex);
    for (auto& [owner, check] : checks)
        if (check.FailsAtTick(isAlive)) Guard("the report of a hang", check.watch.onHang);
}

bool HangMonitor::Check::FailsAtTick(bool isAlive) {
    sinceBegun += tick;
    if (isAlive) isWaiting = isReported = false;
    // A timeout of 5 s is reached at the 20th tick of 250 ms without a beat; isReported then stays
    // set until a tick finds the loop alive.
    if (isWaiting) return sinceBegun >= watch.timeout && !std::exchange(isReported, true);
    if (sinceBegun >= watch.interval) {
        isWaiting = true;
        sinceBegun = {};
    }
    return false;
}

void HangMonitor::Stall(std::chrono::seconds duration) {
    if (ticking == Ticking::Automatic) return std::this_thread::sleep_for(duration);
    for (auto ticks = duration / tick; ticks > 0; --ticks) Tick();
}

std::string HangMonitor::MainThreadStack() const { return StackTrace::OfThread(mainThread).ToText(); }
