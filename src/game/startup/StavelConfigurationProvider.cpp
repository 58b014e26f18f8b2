/*
 * Produces the logging document, either built in code or loaded from a developer's file. Each path
 * ends in WithConsoleLevel, which parses the finished XML and takes the console's level from its
 * root, so the level is stated in one place. The text itself is handed back unchanged.
 */
#include "StavelConfigurationProvider.h"

#include "packages/CoreDebugLayer/ConfigurationBuilder.h"
#include "packages/CoreDebugLayer/Console.h"
#include "packages/FileManagement/FileSystem.h"

#include <pugixml.hpp>

static constexpr auto appenderName = "KavonAppender";

std::string StavelConfigurationProvider::GetConfigurationForCurrentEnvironment() const {
    return Build::IsProduction() ? GetReleaseConfig() : GetDebugConfig();
}

std::string StavelConfigurationProvider::GetReleaseConfig() const {
    // The appender is declared but, unlike in the debug configuration, not attached to the root.
    return WithConsoleLevel(
        ConfigurationBuilder().AddAppender(appenderName, {}).SetRootLogLevel(LogLevel::Error).BuildXml());
}

std::string StavelConfigurationProvider::GetDebugConfig() const {
    return WithConsoleLevel(
        ConfigurationBuilder()
            .AddAppender(appenderName, {.logThreshold = LogLevel::Verbose})
            .SetRootLogLevel(LogLevel::Verbose)
            .SetLogLevelForType("Vantrel.Core.RemoteSettingsService.RemoteSettingsService", LogLevel::Verbose)
            .SetLogLevelForType("Vantrel.Core.CommunicationServices.Http.HttpRequest", LogLevel::Verbose)
            .AttachAppenderToRoot(appenderName)
            .BuildXml());
}

std::string StavelConfigurationProvider::GetEditorConfig(const std::filesystem::path& projectFolder) const {
    // Copies only while there is no user file yet, so a developer's edits survive later calls.
    std::filesystem::copy_file(projectFolder / "stavel.xml", projectFolder / "stavel.user.xml",
                               std::filesystem::copy_options::skip_existing);
    auto configuration = UnencryptedFileSystem(projectFolder).LoadFile("stavel.user.xml");
    if (!configuration) throw DataError(configuration.error().ToText());
    return WithConsoleLevel(*configuration);
}

std::string StavelConfigurationProvider::WithConsoleLevel(std::string configuration) const {
    pugi::xml_document document;
    // Malformed XML throws here, before the console's level is touched.
    if (auto result = document.load_string(configuration.c_str()); !result) throw DataError(result.description());
    // pugixml lets missing nodes be chained, so an absent element or attribute gives an empty
    // name.
    std::string name = document.child("stavel").child("root").child("level").attribute("value").value();
    // Case is ignored, and an unrecognised name counts as Verbose: a typing error logs more, not
    // less.
    LogLevel level = FromStavelString(ToUpper(name)).value_or(LogLevel::Verbose);
    console.SetLogLevel(level == LogLevel::Info ? LogLevel::Verbose : level);  // the game's own log has no finer levels
    return configuration;
}
