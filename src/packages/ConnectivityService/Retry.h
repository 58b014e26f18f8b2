#pragma once
#include "ConnectivityService.h"

// Something that the world has made fail: a login, a download, scores on their way.  It is tried again once it can
// work: as soon as the device has a network again, or a request is answered after one that was not; and in any case
// after a random while that grows with each failure.  Nothing is tried while the connection counts as bad.
class Retry : public Tracked {
public:
    struct Pause {  // the first one, and a random while that grows with each failure up to the longest
        std::int64_t firstSeconds, longestSeconds;
    };
    Retry(Ref<ConnectivityService> connectivity, std::function<void()> tryAgain, Pause pause = {5, 300})
        : connectivity(connectivity),
          tryAgain(std::move(tryAgain)),
          pause(pause) {}
    ~Retry() { waiting.Stop(); }

    // Whoever tries tells how it has ended.  Of several failures at once, the first counts.
    void Failed();
    void Succeeded();  // or nobody wants it any more
    void EndedWith(bool isSuccess) { isSuccess ? Succeeded() : Failed(); }
    bool IsWaiting() const { return !waiting.IsEnded(); }

private:
    Routine WaitAndTryAgain();
    double SecondsOfPause() const;

    const Ref<ConnectivityService> connectivity;
    const std::function<void()> tryAgain;
    const Pause pause;
    Routine waiting;
    unsigned failures = 0;
};
