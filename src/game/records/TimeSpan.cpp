/*
 * Converts between durations and their text form. TryParse strips the sign and leaves the rest to
 * a reader that brings the short forms to three parts between colons and then checks each number
 * against its range. FromText is stricter, and ToText writes the full form.
 */
#include "TimeSpan.h"

#include <charconv>

// The whole text must be digits: from_chars takes no sign or space for an unsigned number and
// fails on an empty text. The limit must fit the signed result.
static std::optional<std::int64_t> ReadDigits(std::string_view digits, std::uint64_t largest) {
    std::uint64_t number = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    if (error != std::errc() || end != digits.data() + digits.size() || number > largest) return {};
    return std::int64_t(number);
}

static std::optional<Duration> ReadUnsignedTimeSpan(const std::string& text) {
    // One day less than the maximum leaves room for the hours, minutes, seconds and ticks, so the
    // sum below can't overflow.
    constexpr std::uint64_t mostDays = std::chrono::floor<std::chrono::days>(Duration::max()).count() - 1;
    constexpr std::size_t fractionDigits = 7;  // one tick
    std::vector<std::string> parts = Split(text, ":");
    // A bare "5" turns into "5.0", "0" and then "0", which is five days at hour 0.
    if (parts.size() == 1) parts = {text + ".0", "0"};
    if (parts.size() == 2) parts.push_back("0");
    if (parts.size() != 3) return {};

    std::vector<std::string> front = Split(parts[0], "."), back = Split(parts[2], ".");
    if (front.size() == 1) front.insert(front.begin(), "0");
    if (back.size() == 1) back.push_back("0");
    if (front.size() != 2 || back.size() != 2 || back[1].empty() || back[1].size() > fractionDigits) return {};
    // Zeros go on the right, as it is a fraction: "5" becomes 5000000 ticks, half a second.
    back[1].resize(fractionDigits, '0');

    auto days = ReadDigits(front[0], mostDays), hours = ReadDigits(front[1], 23), minutes = ReadDigits(parts[1], 59),
         seconds = ReadDigits(back[0], 59), ticks = ReadDigits(back[1], 9'999'999);
    if (!days || !hours || !minutes || !seconds || !ticks) return {};
    return *days * 24h + *hours * 1h + *minutes * 1min + *seconds * 1s + Duration(*ticks);
}

std::optional<Duration> TimeSpan::TryParse(std::string_view text) {
    std::string span = Trimmed(text);
    bool isNegative = span.starts_with('-');
    // One sign is taken off at most, so "--1" fails later on its second one.
    if (isNegative || span.starts_with('+')) span.erase(0, 1);
    auto length = ReadUnsignedTimeSpan(span);
    return length && isNegative ? -*length : length;
}

// Here a bare "90" is refused: whoever wrote it will not have meant days.
TimeSpan TimeSpan::FromText(const std::string& text) {
    auto duration = TryParse(text);
    if (!duration || std::ranges::count(text, ':') != 2) throw DataError("expected a time span like 1.02:30:00");
    return {*duration};
}

std::string TimeSpan::ToText() const {
    // The parts are taken from the size and the sign is written once: minus 26.5 hours gives
    // "-1.02:30:00".
    Duration size = std::chrono::abs(duration);
    return fmt::format("{}{}{:02}:{:02}:{:02}{}", duration < 0s ? "-" : "",
                       size >= 24h ? fmt::format("{}.", size / 24h) : "", size / 1h % 24, size / 1min % 60,
                       size / 1s % 60, size % 1s > 0s ? fmt::format(".{:07}", (size % 1s).count()) : "");
}
