#pragma once
// What is logged, as an XML text:  the level of all loggers and of single ones, and the appenders that write.
struct KavonAppenderDefinition {  // writes to the console
    static constexpr auto Type = "Vantrel.Core.Debug.KavonLogAppender, CoreDebugLayer";
    std::optional<LogLevel> logThreshold;
};

class ConfigurationBuilder {
public:
    ConfigurationBuilder& AddAppender(const std::string& name, KavonAppenderDefinition definition);
    ConfigurationBuilder& AttachAppenderToRoot(const std::string& name);
    ConfigurationBuilder& SetRootLogLevel(LogLevel level);
    ConfigurationBuilder& SetLogLevelForType(const std::string& fullTypeName, LogLevel level);
    std::string BuildXml() const;

private:
    nlohmann::ordered_map<std::string, KavonAppenderDefinition> appenders;
    nlohmann::ordered_map<std::string, LogLevel> customLoggers;
    std::vector<std::string> rootAppenderRefs;
    LogLevel rootLogLevel = LogLevel::Verbose;
};

std::string ToStavelString(LogLevel level);
std::optional<LogLevel> FromStavelString(const std::string& name);
