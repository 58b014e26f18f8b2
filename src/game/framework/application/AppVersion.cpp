#include "AppVersion.h"

#include <charconv>

AppVersion::AppVersion(int major, int minor, int micro) : Major(major), Minor(minor), Micro(micro) {
    RawVersion = LeanVersion();
}

static int ReadPart(const std::string& part) {
    std::string digits = Trimmed(part);
    if (digits.starts_with('+')) digits.erase(0, 1);
    int number = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    if (digits.empty() || error != std::errc() || end != digits.data() + digits.size())
        throw DataError("\"" + part + "\" is no part of a version");
    return number;
}

AppVersion::AppVersion(std::string rawVersion) : RawVersion(std::move(rawVersion)) {
    auto parts = Split(RawVersion.substr(0, RawVersion.find('-')), ".");
    Major = ReadPart(parts[0]);
    if (parts.size() > 1) Minor = ReadPart(parts[1]);
    if (parts.size() > 2) Micro = ReadPart(parts[2]);
}

bool AppVersion::DoesMatchVersionRange(const std::string& versionRange) const {
    auto ends = Split(versionRange, "-");
    if (ends.size() < 2) return false;
    try {
        AppVersion least(ends[0]), most(ends[1]);
        return least.IsValid() && most.IsValid() && *this >= least && *this <= most;
    } catch (const DataError& error) {  // it comes from the server's settings
        LogOnce(LogLevel::Error,
                fmt::format("the range of versions \"{}\" matches none: {}", versionRange, error.what()));
        return false;
    }
}
