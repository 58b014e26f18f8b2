#pragma once

namespace BackOffFunctions {
// A random moment within base x 2^attempts seconds, at most the maximum: many clients that fail at once come back
// apart.
DateTime FullJitterBackOff(DateTime lastAttemptTime, unsigned attemptNumber, long long baseDelay,
                           long long maxTimeInSeconds);
}

// When what failed may be tried again, for each handle of its own.
template<class Handle> class BackOffTracker {
public:
    static BackOffTracker CreateBackOffTrackerFullJitter(long long minTimeInSeconds, long long maxTimeInSeconds) {
        return {minTimeInSeconds, maxTimeInSeconds};
    }

    void TrackAttemptFailed(const Handle& handle, DateTime timeOfFailure) {
        AttemptInfo& info = failedAttempts[handle];
        ++info.attemptNumber;
        info.nextAttemptTime = BackOffFunctions::FullJitterBackOff(timeOfFailure, info.attemptNumber, minTime, maxTime);
    }
    void TrackAttemptSuccessful(const Handle& handle) { RemoveTracker(handle); }
    void RemoveTracker(const Handle& handle) { failedAttempts.erase(handle); }

    bool HasAttempted(const Handle& handle) const { return failedAttempts.contains(handle); }
    bool CanMakeAttempt(const Handle& handle, DateTime time) const {
        auto found = failedAttempts.find(handle);
        return found == failedAttempts.end() || found->second.nextAttemptTime < time;
    }
    unsigned GetAttemptsCount(const Handle& handle) const {
        auto found = failedAttempts.find(handle);
        return found == failedAttempts.end() ? 0 : found->second.attemptNumber;
    }

private:
    struct AttemptInfo {
        DateTime nextAttemptTime;
        unsigned attemptNumber = 0;
    };
    BackOffTracker(long long minTime, long long maxTime) : minTime(minTime), maxTime(maxTime) {}

    long long minTime, maxTime;
    std::map<Handle, AttemptInfo> failedAttempts;
};
