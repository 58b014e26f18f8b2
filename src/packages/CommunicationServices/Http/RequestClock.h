#pragma once
// The seconds by which requests time out.  The server of a test replaces them by those for which it is late on purpose:
// else a busy machine would let requests fail.
struct RequestClock {
    static inline std::atomic<double (*)()> now =
        +[] { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); };
    static double Now() { return now.load()(); }
};
