/*
 * Finds the background screen for a level, either among the built-in entries or in the download of
 * the side-map event. Both providers settle on a path or name when they are made, and check only
 * on loading that the screen can be read. An empty result means that there is no background.
 */
#include "MatchGameEnvironmentProviders.h"

#include "engine/Engine.h"
#include "engine/ScreenFile.h"
#include "game/level/services/ISideMapEvent.h"

void MatchGameEnvironmentProviderSettings::Entry::Describe(Fields& fields) {
    fields("Type", Type);
    fields("AssetPath", AssetPath);
}

void MatchGameEnvironmentProviderSettings::Describe(Fields& fields) {
    fields("Entries", Entries);
    fields("LevelsPerEntry", LevelsPerEntry);
}

// With 10 levels per entry and three entries, level 21 gives 20 / 10 = 2, the third entry; level
// 31 gives 3, which wraps round to the first. A blank path still takes its turn.
std::optional<std::string> MatchGameEnvironmentProviderSettings::TryGet(MatchGameEnvironmentType type,
                                                                        int level) const {
    std::vector<std::string> paths;
    for (const Entry& entry : Entries)
        if (entry.Type == type) paths.push_back(entry.AssetPath);
    if (paths.empty()) return {};
    int turn = LevelsPerEntry > 0 ? std::max(level - 1, 0) / LevelsPerEntry : 0;
    const std::string& path = paths[std::size_t(turn) % paths.size()];
    if (path.find_first_not_of(" \t\r\n") == std::string::npos) return {};
    return path;
}

static bool CanBeRead(const std::string& path) { return ReadScreenFile(path)->error.empty(); }

std::optional<std::string> BuiltinEnvironmentProvider::LoadEnvironment() {
    // Having no path is a valid answer and is not logged; only a path that cannot be read is an
    // error.
    if (!environmentPath || CanBeRead(*environmentPath)) return environmentPath;
    Log(LogLevel::Error, "[BuiltinEnvironmentProvider] failed to load match game environment " + *environmentPath);
    return {};
}

// The name is asked for once, so loading and releasing use the same path even if the event ends in
// between.
SideMapEnvironmentProvider::SideMapEnvironmentProvider(const ISideMapEvent* sideMap) {
    if (sideMap && sideMap->IsActive()) environmentName = sideMap->TryGetEnvironmentForCurrentLevel().value_or("");
}

std::optional<std::string> SideMapEnvironmentProvider::LoadEnvironment() {
    bool leadsElsewhere = environmentName.contains("..");  // the name comes from the server
    if (leadsElsewhere || !CanBeRead(Path())) return {};
    return Path();
}

void SideMapEnvironmentProvider::ReleaseEnvironment() { Engine::Current().screenFiles.erase(Path()); }
