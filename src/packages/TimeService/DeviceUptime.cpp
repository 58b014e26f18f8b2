/*
 * Asks Linux for the time since boot, sleep included, and the boot's id, empty if unreadable.
 */
#include "DeviceUptime.h"

#include <ctime>
#include <fstream>

std::int64_t DeviceUptimeProvider::GetUptimeInSeconds() const {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return time.tv_sec;
}

std::string DeviceUptimeProvider::GetBootId() const {
    std::string id;
    std::ifstream("/proc/sys/kernel/random/boot_id") >> id;
    return id;
}
