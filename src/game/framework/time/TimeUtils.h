#pragma once
#include "packages/TimeService/ITimeProvider.h"

// The game's clock: the server's time, which players cannot change, plus the testers' offset.  Seconds and days count
// from 1970; weeks begin on Monday.
namespace TimeUtils {
inline constexpr int kMinuteInSeconds = 60, kHourInSeconds = 3600, kDayInSeconds = 86400, kWeekinSeconds = 604800,
                     kMonthInSeconds = 2628288;  // 30.42 days

std::int64_t GetUtcNow();  // constant within a frame
DateTime GetDateTimeUtcNow();
std::int64_t GetUtcMillisNow();
double SecondsOfThisRun();  // of the game; pauses do not count
inline DateTime EpochSecondsToDateTime(std::int64_t seconds) {
    return DateTime::FromEpochSeconds(std::uint64_t(seconds));
}
std::int64_t DateTimeToUnixTimestamp(DateTime time);  // to the nearest second

// With the local offset, these work in the player's own calendar days.
std::int64_t GetPreviousUtcMidnight(std::int64_t utcOffset = 0);
std::int64_t GetNextUtcMidnight(std::int64_t utcOffset = 0);
std::int64_t GetLocalOffsetToUtc(bool capToDayDifference = false);  // of the device
constexpr std::int64_t GetDayFromTime(std::int64_t time) { return time / kDayInSeconds; }
constexpr int GetWeekDayFromDay(std::int64_t day) { return int((day + 3) % 7); }  // 0 is Monday
inline std::int64_t GetCurrentDay(std::int64_t utcOffset = 0) { return GetDayFromTime(utcOffset + GetUtcNow()); }
std::int64_t GetDaysSinceDate(std::int64_t time);
std::int64_t GetWeeksSinceDate(std::int64_t time);
std::int64_t GetMonthsSinceDate(std::int64_t time);

// A moment that was stored, or 0 if it is later than tomorrow: a clock that was wrong has told it, and whoever believes
// it would wait for months.
std::int64_t UnlessAhead(std::int64_t time);
// Of two copies, by the moments of their last change.
inline bool IsNewer(std::int64_t time, std::int64_t than) { return UnlessAhead(time) > UnlessAhead(than); }

// For testers.  An offset is stored on the device only if they ask for that.
void SetDebugTimeOffset(std::int64_t seconds);
std::int64_t GetDebugTimeOffset();
void AddToDebugSessionEndTimeOffset(std::int64_t seconds);
void ResetDebugSessionEndTimeOffset();
void SetDebugTimeOffsetSavedAcrossSessions(bool isSaved);  // that of the session's end
void RestoreDebugTimeOffsets();                            // at the start, if testers' tools are allowed
Duration GetDebugSessionEndTimeOffset();
DateTime GetEndSessionOverrideDateTime();  // now, as the end of a session
inline DateTime GetDebugSessionEndTime() { return GetEndSessionOverrideDateTime(); }
}

// The same clock as an object, for classes that are handed their clock.
struct TimeProvider : ITimeProvider {
    DateTime UtcNow() override { return TimeUtils::GetDateTimeUtcNow(); }
};
