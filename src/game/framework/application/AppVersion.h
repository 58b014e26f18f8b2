#pragma once
#include "base/Base.h"

// A version number of the game, such as "1.4.2".  A suffix is allowed: "1.4.2-rc1".
struct AppVersion {
    std::string RawVersion = "0.0.0";
    int Major = 0, Minor = 0, Micro = 0;

    AppVersion() = default;
    AppVersion(int major, int minor, int micro);
    explicit AppVersion(std::string rawVersion);  // throws DataError
    static AppVersion OfRunningGame();

    std::string LeanVersion() const { return fmt::format("{}.{}.{}", Major, Minor, Micro); }
    bool IsValid() const { return Major > 0 || Minor > 0 || Micro > 0; }

    // Compares the numbers and ignores the suffix.
    auto operator<=>(const AppVersion& other) const {
        return std::tie(Major, Minor, Micro) <=> std::tie(other.Major, other.Minor, other.Micro);
    }
    bool operator==(const AppVersion& other) const { return std::is_eq(*this <=> other); }

    bool DoesMatchVersionRange(const std::string& versionRange) const;  // "1.4.0-1.6.2", both ends included
};
