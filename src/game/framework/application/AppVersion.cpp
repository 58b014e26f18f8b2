/*
 * Parses a version's text into three numbers and tests whether a version lies in a range. The
 * parser cuts the text at its dots from front to back, and a piece that is no whole number throws
 * DataError. The range test parses both ends in the same way, but turns that error into a log
 * entry and a plain no.
 */
#include "AppVersion.h"

#include "game/framework/Refs.h"

#include <charconv>

AppVersion::AppVersion(int major, int minor, int micro) : Major(major), Minor(minor), Micro(micro) {
    RawVersion = LeanVersion();
}

AppVersion AppVersion::OfRunningGame() {
    return Project().CurrentAppVersion ? *Project().CurrentAppVersion : AppVersion();
}

// Takes what comes before the separator off the front of the text, and the separator too.
static std::string_view TakeUpTo(std::string_view& text, char separator) {
    std::string_view front = text.substr(0, text.find(separator));
    // Without a separator the front is the whole text, and min keeps the cut from going past its
    // end.
    text.remove_prefix(std::min(front.size() + 1, text.size()));
    return front;
}

static int ReadPart(std::string_view part) {
    std::string digits = Trimmed(part);
    // std::from_chars takes a minus sign but no plus sign.
    if (digits.starts_with('+')) digits.erase(0, 1);
    int number = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    if (digits.empty() || error != std::errc() || end != digits.data() + digits.size())
        throw DataError(fmt::format("\"{}\" is no part of a version", part));
    return number;
}

// Reads without allocating: targeting rules compare versions in every frame.
AppVersion::AppVersion(std::string rawVersion) : RawVersion(std::move(rawVersion)) {
    std::string_view numbers = std::string_view(RawVersion).substr(0, RawVersion.find('-'));
    auto dots = std::ranges::count(numbers, '.');
    Major = ReadPart(TakeUpTo(numbers, '.'));
    // "1.4" has one dot, so Micro stays 0; "1." throws for its empty second part; a fourth part is
    // not read.
    if (dots > 0) Minor = ReadPart(TakeUpTo(numbers, '.'));
    if (dots > 1) Micro = ReadPart(TakeUpTo(numbers, '.'));
}

bool AppVersion::DoesMatchVersionRange(const std::string& versionRange) const {
    if (!versionRange.contains('-')) return false;
    std::string_view ends = versionRange;
    try {
        // The ends can't carry a suffix: in "1.4.2-rc1-1.6.2" the second end would be "rc1", which
        // throws.
        AppVersion least{std::string(TakeUpTo(ends, '-'))}, most{std::string(TakeUpTo(ends, '-'))};
        return least.IsValid() && most.IsValid() && *this >= least && *this <= most;
    } catch (const DataError& error) {  // it comes from the server's settings
        LogOnce(LogLevel::Error,
                fmt::format("the range of versions \"{}\" matches none: {}", versionRange, error.what()));
        return false;
    }
}
