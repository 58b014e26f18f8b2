#pragma once
#include "packages/TimeService/ITimeProvider.h"

// The clock of the game: the server's time, which no player can change, plus what testers add.  Seconds count from
// 1970, days too; weeks begin on Monday.
namespace TimeUtils {
inline constexpr int kMinuteInSeconds = 60, kHourInSeconds = 3600, kDayInSeconds = 86400, kWeekinSeconds = 604800,
                     kMonthInSeconds = 2628288;  // 30.42 days

std::int64_t GetUtcNow();  // the same for all who ask in one frame
DateTime GetDateTimeUtcNow();
std::int64_t GetUtcMillisNow();
inline Duration GetUtcNowAsTimeSpan() { return std::chrono::seconds(GetUtcNow()); }
inline DateTime EpochSecondsToDateTime(std::int64_t seconds) {
    return DateTime::FromEpochSeconds(std::uint64_t(seconds));
}
inline DateTime EpochMillisToDateTime(std::int64_t milliseconds) {
    return DateTime::FromEpochMilliseconds(std::uint64_t(milliseconds));
}
std::int64_t DateTimeToUnixTimestamp(DateTime time);  // to the nearest second

// The offset leads to the player's own days; so do the results.
std::int64_t GetPreviousUtcMidnight(std::int64_t utcOffset = 0);
std::int64_t GetNextUtcMidnight(std::int64_t utcOffset = 0);
std::int64_t GetLocalOffsetToUtc(bool capToDayDifference = false);  // of the device
constexpr std::int64_t GetDayFromTime(std::int64_t time) { return time / kDayInSeconds; }
constexpr int GetWeekDayFromDay(std::int64_t day) { return int((day + 3) % 7); }  // 0 is Monday
inline std::int64_t GetCurrentDay(std::int64_t utcOffset = 0) { return GetDayFromTime(utcOffset + GetUtcNow()); }
inline int GetCurrentWeekDay(std::int64_t utcOffset = 0) { return GetWeekDayFromDay(GetCurrentDay(utcOffset)); }
std::int64_t GetDaysSinceDate(std::int64_t time);
std::int64_t GetWeeksSinceDate(std::int64_t time);
std::int64_t GetMonthsSinceDate(std::int64_t time);

// For testers.  The device keeps an offset only where they have asked for that.
void SetDebugTimeOffset(std::int64_t seconds);
std::int64_t GetDebugTimeOffset();
void AddToDebugSessionEndTimeOffset(std::int64_t seconds);
void ResetDebugSessionEndTimeOffset();
void SetDebugTimeOffsetSavedAcrossSessions(bool isSaved);  // that of the session's end
void RestoreDebugTimeOffsets();                            // at the start, if testers' tools are allowed
Duration GetDebugSessionEndTimeOffset();
DateTime GetEndSessionOverrideDateTime();  // now, as the end of a session
inline DateTime GetDebugSessionEndTime() { return GetEndSessionOverrideDateTime(); }
std::string FormatWithColonSeperators(Duration duration);  // its largest unit, in English: "05 Minutes"
}

// That clock, for those who are handed one.
struct TimeProvider : ITimeProvider {
    DateTime UtcNow() override { return TimeUtils::GetDateTimeUtcNow(); }
};
