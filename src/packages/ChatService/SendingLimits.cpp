/*
 * Counts the remembered texts that lie within the last minute or hour and holds the number against
 * the settings. Both Add and the search normalise a text, so equal forms meet.
 */
#include "SendingLimits.h"

#include "base/Collation.h"

std::string SendingLimits::Normalised(const std::string& text) {
    constexpr auto surroundings = " .,:;_-";
    const std::string folded = FoldCase(text);
    const std::size_t begin = folded.find_first_not_of(surroundings);
    // " -Hello, World.." becomes "hello, world"; what stands inside stays. A text of nothing but
    // these characters becomes empty, so "..." and "--" count as the same.
    return begin == std::string::npos ? "" : folded.substr(begin, folded.find_last_not_of(surroundings) - begin + 1);
}

// A limit of 0 refuses a second text, not the first.
bool SendingLimits::IsPerMinuteReached(const ChatSettingsData& settings, DateTime now) const {
    // A text that is exactly a minute old no longer counts.
    const auto count = std::ranges::count_if(texts, [&](const Text& each) { return now - each.time < 1min; });
    return count > 0 && count >= settings.MaxMessagesPerMinute;
}

bool SendingLimits::IsSameTextReached(const ChatSettingsData& settings, DateTime now, const std::string& text) const {
    const std::string normalised = Normalised(text);
    const auto count =
        std::ranges::count_if(texts, [&](const Text& each) { return now - each.time < 1h && each.text == normalised; });
    return count > 0 && count >= settings.MaxSameMessagesPerHour;
}
