#include "MatchGameEnvironmentProviders.h"

#include "engine/Engine.h"
#include "engine/ScreenFile.h"
#include "game/level/services/ISideMapEvent.h"

void MatchGameEnvironmentProviderSettings::Entry::Describe(Fields& fields) {
    fields("Type", Type);
    fields("AssetPath", AssetPath);
}

std::optional<std::string> MatchGameEnvironmentProviderSettings::TryGet(MatchGameEnvironmentType type) const {
    auto found = std::ranges::find(Entries, type, &Entry::Type);
    if (found == Entries.end() || found->AssetPath.find_first_not_of(" \t\r\n") == std::string::npos) return {};
    return found->AssetPath;
}

static bool CanBeRead(const std::string& path) { return ReadScreenFile(path)->error.empty(); }

std::optional<std::string> BuiltinEnvironmentProvider::LoadEnvironment() {
    if (!environmentPath || CanBeRead(*environmentPath)) return environmentPath;
    Log(LogLevel::Error, "[BuiltinEnvironmentProvider] failed to load match game environment " + *environmentPath);
    return {};
}

SideMapEnvironmentProvider::SideMapEnvironmentProvider(const ISideMapEvent* sideMap) {
    if (sideMap && sideMap->IsActive()) environmentName = sideMap->TryGetEnvironmentForCurrentLevel().value_or("");
}

std::optional<std::string> SideMapEnvironmentProvider::LoadEnvironment() {
    bool leadsElsewhere = environmentName.contains("..");  // the name comes from the server
    if (leadsElsewhere || !CanBeRead(Path())) return {};
    return Path();
}

void SideMapEnvironmentProvider::ReleaseEnvironment() { Engine::Current().screenFiles.erase(Path()); }
