/*
 * Writes a duration as a countdown in one of several formats. Those with a fixed shape or with
 * rounding return from the switch; the three that choose their units by size leave it and share
 * the code below, which takes the largest unit first.
 */
#include "LocalizationManager.h"

#include "LocalisationUtils.h"

// `digits` is the least width, filled with zeros: 5 with 2 digits starts with "05".
static std::string Count(std::int64_t number, const char* unit, int digits = 1) {
    return fmt::format("{:0{}}{}", number, digits, LocalisationUtils::GetLocalisedTextFromKey(unit));
}

static constexpr auto d = "Info[Time_DayShorter]", h = "Info[Time_HourShorter]", m = "Info[Time_MinuteShorter]",
                      s = "Info[Time_SecondShorter]";

std::string LocalizationManager::LocalizeTimeSpan(Duration duration, TimeFormatType format, bool daysMaxUnit) {
    duration = std::max(duration, Duration());
    std::int64_t total = std::chrono::floor<std::chrono::seconds>(duration).count();
    // Hours are the total, not the rest of the day, while minutes and seconds are rests: 93784
    // seconds are 1 day, or 26 hours, then 3 minutes and 4 seconds.
    std::int64_t days = total / 86400, hours = total / 3600, minutes = total / 60 % 60, seconds = total % 60;
    // Leaves out the hours, so it is used only where they are 0.
    std::string clock = fmt::format("{}:{:02}", minutes, seconds);

    switch (format) {
    case TimeFormatType::CompactMinuteSecond: return fmt::format("{}:{:02}", total / 60, seconds);
    case TimeFormatType::CompactVariable: return hours ? fmt::format("{}:{:02}:{:02}", hours, minutes, seconds) : clock;
    case TimeFormatType::LongHourMinuteSecond:
        if (hours) return fmt::format("{}h {:02}m {:02}s", hours, minutes, seconds);
        return minutes ? fmt::format("{}m {:02}s", minutes, seconds) : fmt::format("{}s", seconds);
    case TimeFormatType::LongMinuteSecond: return fmt::format("{}m {:02}s", total / 60, seconds);
    case TimeFormatType::Rounded:
        // Rounds up from the exact duration, not from the whole seconds: 24 hours and one second
        // show as 2 days, 10 hours and one second as 11 hours.
        if (hours >= 24) return Count(std::chrono::ceil<std::chrono::days>(duration).count(), d);
        if (hours >= 10) return Count(std::chrono::ceil<std::chrono::hours>(duration).count(), h);
        return hours ? Count(hours, h) + " " + Count(minutes, m) : clock;
    case TimeFormatType::LongVariable:
    case TimeFormatType::MixedVariable:
    case TimeFormatType::SingleDigit: break;
    default: throw std::out_of_range("format");
    }

    // From ten days on, days stand alone, whatever `daysMaxUnit` says.
    if (days >= 10) {
        const std::string word = LocalisationUtils::GetLocalisedTextFromKey("Info[Time_DaysShort]");
        // A language that has one word for short and long texts, such as 日, writes it without a blank.
        return word == LocalisationUtils::GetLocalisedTextFromKey(d) ? Count(days, d)
                                                                     : fmt::format("{} {}", days, word);
    }
    bool isSingle = format == TimeFormatType::SingleDigit;  // one unit is enough where the next one is 0
    auto both = [&](std::string first, std::int64_t rest, const char* unit, int digits) {
        // For 2 hours sharp, SingleDigit gives just the hours, while the others add "00" minutes.
        return isSingle && rest == 0 ? first : first + " " + Count(rest, unit, digits);
    };
    // SingleDigit uses days even without `daysMaxUnit`. Otherwise 2 days and 4 hours go on to the
    // next line as 52 hours.
    if (days && (daysMaxUnit || isSingle)) return both(Count(days, d), hours % 24, h, 1);
    if (hours) return both(Count(hours, h), minutes, m, 2);
    if (format == TimeFormatType::MixedVariable) return clock;
    return minutes ? both(Count(minutes, m), seconds, s, 2) : Count(seconds, s);
}
