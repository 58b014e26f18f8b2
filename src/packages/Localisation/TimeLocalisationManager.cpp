/*
 * Splits a duration into days, hours, minutes and seconds, chooses a text key by the format and by
 * which units matter, and fills that text from the table loaded last. Where the text is missing or
 * can't be filled, FormatKey gives back the key, so a caller gets something to show.
 */
#include "TimeLocalisationManager.h"

#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.Localisation.LocalisationManager");

void TimeLocalisationManager::LoadAssets(const Resources& resources, const LanguageDefinition& language) {
    strings = LanguageDefinition::LoadStrings(resources, language.TimePath());
}

std::string TimeLocalisationManager::FormatKey(const std::string& key, const TextParameters& parameters) const {
    auto found = strings.find(key);
    if (found == strings.end()) return key;
    auto text = FormatText(found->second, parameters);
    if (!text) debug.Error("The duration text {0} can't be filled: {1}", key, text.error());
    return text.value_or(key);
}

std::string TimeLocalisationManager::LocaliseTimeSpan(Duration duration, TimeFormatType format) const {
    // The cast cuts off fractions, so 59.9 seconds count as 59.
    std::int64_t total = std::chrono::duration_cast<std::chrono::seconds>(duration).count();
    // The totals run past their unit, the remainders below don't: 93,784 seconds are 1 day, 2
    // hours, 3 minutes and 4 seconds, with totalHours 26 and totalMinutes 1563.
    std::int64_t days = total / 86400, totalHours = total / 3600, totalMinutes = total / 60;
    std::int64_t hours = totalHours % 24, minutes = totalMinutes % 60, seconds = total % 60;
    auto twoDigits = [](std::int64_t number) { return fmt::format("{:02}", number); };

    switch (format) {
    case TimeFormatType::CompactVariable:
    case TimeFormatType::LongHourMinuteSecond:
        // CompactVariable leaves out the hours while there are none and falls through to minutes
        // and seconds. LongHourMinuteSecond shows them even at 0.
        if (totalHours >= 1 || format == TimeFormatType::LongHourMinuteSecond)
            return FormatKey("home.timer.simple.h.m.s", {totalHours, minutes, seconds});
        [[fallthrough]];
    case TimeFormatType::CompactMinuteSecond:
    // This text has no place for hours, so it takes totalMinutes: 3,725 seconds give 62 and 5.
    case TimeFormatType::LongMinuteSecond: return FormatKey("home.timer.simple.m.s", {totalMinutes, seconds});
    case TimeFormatType::ShortVariable:
        // The two largest units are enough here, so from a day on the minutes are dropped.
        if (days >= 1) return FormatKey("home.timer.d.h", {days, hours});
        if (totalHours >= 1) return FormatKey("home.timer.h.m", {hours, minutes});
        if (minutes < 1) return FormatKey("home.timer.s", {seconds});
        return FormatKey("home.timer.m.s", {minutes, seconds});
    case TimeFormatType::Custom:
        if (!CustomTimeSpanDel) throw std::invalid_argument("Custom template used but no custom localiser installed");
        return CustomTimeSpanDel(duration);
    case TimeFormatType::Default:
    case TimeFormatType::LongVariable: break;
    }
    // Default and LongVariable arrive here. From an hour on the seconds are dropped, and below a
    // day a last part of zero is left out: 3,900 seconds give 1 and "05" with the key for hours
    // and minutes, 3,600 just 1 with the key for hours.
    if (days >= 1) return FormatKey("home.timer.d.h.m", {days, hours, minutes});
    if (totalHours >= 1 && minutes != 0) return FormatKey("home.timer.h.m", {totalHours, twoDigits(minutes)});
    if (totalHours >= 1) return FormatKey("home.timer.h", {totalHours});
    if (minutes < 1) return FormatKey("home.timer.s", {seconds});
    if (seconds != 0) return FormatKey("home.timer.m.s", {minutes, twoDigits(seconds)});
    return FormatKey("home.timer.m", {minutes});
}
