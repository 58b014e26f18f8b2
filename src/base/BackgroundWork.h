#pragma once
#include <chrono>

// Work beside the main thread that ends by itself: a call of a worker, a request under way, a file being written.  It
// is counted while its BackgroundWork lives.  All of this may be called from any thread.
class BackgroundWork {
public:
    BackgroundWork();
    ~BackgroundWork();
    BackgroundWork(const BackgroundWork&) = delete;

    static bool IsUnderWay();
    static void AwaitNextEnd(std::chrono::milliseconds atMost);

    // How much time passes in a frame of a game that nobody watches: none while anything is under way.  It then waits
    // a moment, so a game never runs away from its workers and its server, however slow the machine is.
    static float SecondsOfFrame(float usual);
};

// While one lives, a server in this process keeps an answer back on purpose: that much less is under way.
class DeliberateDelay {
public:
    DeliberateDelay();
    ~DeliberateDelay();
    DeliberateDelay(const DeliberateDelay&) = delete;

    static double Seconds();  // for how long there was one, in all
};
