#pragma once
// Instants and durations:  if (DateTime::UtcNow() + 30s > session.expires) ...
#include <chrono>
#include <compare>
#include <string>

using Duration = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;  // in ticks of 100 ns
using namespace std::chrono_literals;

// An instant, from the year 1 to 9999; what would leave these years stays at their ends.  As text it is ISO 8601 in
// UTC: "2026-03-01T12:00:00.25Z".  The earliest one stands for "never" and is written without a zone.
struct DateTime {
    std::int64_t ticks = 0;  // of 100 ns since 0001-01-01T00:00:00Z

    static DateTime UtcNow();        // as the device believes: a player can change it
    static DateTime WallClockNow();  // what a clock on the device's wall shows, as if that were UTC
    static DateTime FromEpochSeconds(std::uint64_t seconds);
    static DateTime FromEpochMilliseconds(std::uint64_t milliseconds);
    static DateTime FromText(const std::string& text);  // any ISO 8601 zone; none means UTC; throws DataError

    std::string ToText() const;
    std::int64_t ToEpochSeconds() const;  // truncated towards 1970
    std::int64_t ToEpochMilliseconds() const;

    DateTime operator+(Duration duration) const;
    DateTime operator-(Duration duration) const { return *this + -duration; }
    Duration operator-(DateTime other) const { return Duration(ticks - other.ticks); }
    auto operator<=>(const DateTime&) const = default;

    static const DateTime latest;
};
inline constexpr DateTime DateTime::latest = {3'155'378'975'999'999'999};
