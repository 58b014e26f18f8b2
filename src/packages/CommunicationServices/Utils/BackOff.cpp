/*
 * Adds a random wait below an exponential limit to the last attempt's time.
 */
#include "BackOff.h"

#include <random>

DateTime BackOffFunctions::FullJitterBackOff(DateTime lastAttemptTime, unsigned attemptNumber, long long baseDelay,
                                             long long maxTimeInSeconds) {
    static std::minstd_rand random(std::random_device{}());
    // Base 2, attempt 3 and maximum 10: 2 x 2^3 = 16 is cut to 10, and the draw gives 0 to 9.
    double limit = std::clamp(std::exp2(std::min(attemptNumber, 63u)) * double(baseDelay), 0.0,
                              double(std::max(maxTimeInSeconds, 0LL)));
    auto seconds = (long long)std::min(limit, double(INT_MAX));
    if (seconds > 0) seconds = std::uniform_int_distribution<long long>(0, seconds - 1)(random);
    return lastAttemptTime + std::chrono::seconds(seconds);
}
