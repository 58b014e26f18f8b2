#pragma once
#include <fstream>
#include <malloc.h>

// What the process holds, without what it has freed.
inline double MegabytesOfProcess() {
    malloc_trim(0);
    std::ifstream file("/proc/self/statm");
    std::size_t all = 0, resident = 0;
    file >> all >> resident;
    return double(resident) * 4096 / (1 << 20);
}
