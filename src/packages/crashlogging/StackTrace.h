#pragma once
#include <pthread.h>

// The return addresses of one thread at one moment, innermost first.
struct StackTrace {
    std::array<void*, 64> frames = {};
    int size = 0;

    // Safe in a signal handler, once it has been called outside of one: the first call loads the unwinder.
    static StackTrace OfThisThread();
    // Interrupts the thread with a signal.  Empty when it does not answer within a second.
    static StackTrace OfThread(pthread_t thread);

    // A line for each frame: "brevlin+0x1a2b Shop::Buy(int)".  Slow, since it searches the symbol tables.
    std::string ToText() const;
};
