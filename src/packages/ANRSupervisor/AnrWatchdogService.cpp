/*
 * Puts one watch on the shared hang monitor and takes it off again, doing nothing when a call
 * would change nothing.
 */
#include "AnrWatchdogService.h"

static void OnAppNotResponding() { Log(LogLevel::Fatal, AnrWatchdogService::hangMessage); }

void AnrWatchdogService::Initialise() {
    if (!std::exchange(initialised, true))
        monitor.Start(this, {.timeout = 5s, .interval = 0s, .onHang = OnAppNotResponding});
}

void AnrWatchdogService::ShutDown() {
    if (std::exchange(initialised, false)) monitor.Stop(this);
}
