#pragma once
#include "packages/BuildManager/Build.h"

#include <filesystem>

class Console;

// Decides how much the game logs.  Each configuration is a document for DebugManager::Initialise; getting one also sets
// the console's level from it, so that the services' loggers and the game's own `Log` agree.
class StavelConfigurationProvider {
public:
    explicit StavelConfigurationProvider(Console& console) : console(console) {}

    std::string GetConfigurationForCurrentEnvironment() const;
    std::string GetReleaseConfig() const;  // the loggers write nowhere; the game logs errors only
    std::string GetDebugConfig() const;    // everything
    // A developer's own: stavel.user.xml in that folder, which starts as a copy of stavel.xml.  Throws without both.
    std::string GetEditorConfig(const std::filesystem::path& projectFolder) const;

private:
    std::string WithConsoleLevel(std::string configuration) const;
    Console& console;
};
