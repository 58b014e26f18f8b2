/*
 * Checks the random delays between attempts and the tracker that counts the failures of each
 * handle. Time is passed in as a value, so no test has to wait.
 */
#include "packages/CommunicationServices/Utils/BackOff.h"

#include <gtest/gtest.h>

using std::chrono::seconds;
static const DateTime start = DateTime::FromEpochSeconds(1'000'000);

TEST(BackOff, SpreadsAttemptsBelowAGrowingLimit) {
    struct Case {
        unsigned attempt;
        long long base, maximum, limit;
    } cases[] = {{1, 5, 120, 10},
                 {4, 5, 120, 80},
                 {5, 5, 120, 120},
                 {4'000'000'000, 5, 120, 120},
                 {9, 0, 120, 1},
                 {3, 5, 0, 1},
                 {70, 1, INT64_MAX, INT_MAX},
                 {4'000'000'000, 0, 120, 1}};
    // The limit is base * 2^attempt, cut at maximum: 5 * 2^4 = 80, but 5 * 2^5 = 160 becomes 120.
    // It is at least 1, and huge attempts must not overflow.
    for (auto& [attempt, base, maximum, limit] : cases) {
        seconds least = seconds::max(), most{};
        for (int i = 0; i < 3000; ++i) {
            auto delay = BackOffFunctions::FullJitterBackOff(start, attempt, base, maximum) - start;
            least = std::min(least, duration_cast<seconds>(delay)),
            most = std::max(most, duration_cast<seconds>(delay));
        }
        EXPECT_GE(least.count(), 0);
        EXPECT_LT(most.count(), limit);
        // Of 3000 even draws the highest is all but certain to lie in the top twentieth. The 1
        // makes up for the cut to whole seconds.
        EXPECT_GE((double)most.count(), limit * 0.95 - 1);
    }
}

TEST(BackOff, IsTrackedForEachHandle) {
    auto tracker = BackOffTracker<std::string>::CreateBackOffTrackerFullJitter(5, 120);
    tracker.TrackAttemptFailed("a", start);
    tracker.TrackAttemptFailed("a", start);
    EXPECT_EQ(tracker.GetAttemptsCount("a"), 2u);
    EXPECT_FALSE(tracker.CanMakeAttempt("a", start));
    // Two failures give a limit of 5 * 2^2 = 20 s, which the delay stays below.
    EXPECT_TRUE(tracker.CanMakeAttempt("a", start + seconds(20)));
    EXPECT_TRUE(tracker.CanMakeAttempt("b", start));
    tracker.TrackAttemptSuccessful("a");
    EXPECT_FALSE(tracker.HasAttempted("a"));
    EXPECT_EQ(tracker.GetAttemptsCount("a"), 0u);
}
