/*
 * Reads the experience settings from JSON and checks their ranges; a data error gives all the
 * defaults together, not a half-read config.
 */
#include "XPConfig.h"

#include "game/settings/models/RequireRange.h"

XPConfig XPConfig::Read(const std::optional<std::string>& file) {
    try {
        if (!file) throw DataError("there is no such file");
        XPConfig config;
        FromJson(ParseJson(*file), config);
        // At 0 every player level would begin at 0 experience, and the loop in
        // XPManager::GetLevelFromExperience would never end.
        RequireRange("xpPerLevelPlayed", config.xpPerLevelPlayed, 1, 10'000);
        RequireRange("xpToNextLevelOffset", config.xpToNextLevelOffset, 0, 10'000);
        for (int experience : config.bespokeXPPerLevelList) RequireRange("bespokeXPPerLevelList", experience, 0);
        return config;
    } catch (const DataError& error) {
        Log(LogLevel::Error, fmt::format("{}: {}", ConfigPath, error.what()));
        return {};
    }
}

void XPConfig::Describe(Fields& fields) {
    fields("xpPerLevelPlayed", xpPerLevelPlayed);
    fields("bespokeXPPerLevelList", bespokeXPPerLevelList);
    fields("xpToNextLevelOffset", xpToNextLevelOffset);
}
