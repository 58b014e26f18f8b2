/*
 * Collects logging settings in chained calls and writes them out as one XML text. Each setter
 * returns the builder itself, and nothing is checked or written until BuildXml turns the collected
 * state into a document. The two string functions translate levels to and from the names used in
 * that text; DebugManager reads it back with the second of them.
 */
#include "ConfigurationBuilder.h"

#include <pugixml.hpp>
#include <sstream>

// Levels beyond Off have no name of their own here and are written as INFO, so they read back as
// Info.
std::string ToStavelString(LogLevel level) {
    return level > LogLevel::Off ? "INFO" : ToUpper(fmt::format("{}", level));
}

std::optional<LogLevel> FromStavelString(const std::string& name) {
    if (EqualsIgnoringCase(name, "ALL") || EqualsIgnoringCase(name, "DEBUG")) return LogLevel::Verbose;
    // Comparing with ToStavelString keeps reading in step with writing. An unknown name gives an
    // empty result, and the caller picks the fallback.
    for (auto level = LogLevel::Verbose; level <= LogLevel::Off; level = LogLevel((int)level + 1))
        if (EqualsIgnoringCase(name, ToStavelString(level))) return level;
    return {};
}

ConfigurationBuilder& ConfigurationBuilder::AddAppender(const std::string& name, KavonAppenderDefinition definition) {
    // A second definition under the same name replaces the first.
    appenders[name] = definition;
    return *this;
}

ConfigurationBuilder& ConfigurationBuilder::AttachAppenderToRoot(const std::string& name) {
    rootAppenderRefs.push_back(name);
    return *this;
}

ConfigurationBuilder& ConfigurationBuilder::SetRootLogLevel(LogLevel level) {
    rootLogLevel = level;
    return *this;
}

ConfigurationBuilder& ConfigurationBuilder::SetLogLevelForType(const std::string& fullTypeName, LogLevel level) {
    customLoggers[fullTypeName] = level;
    return *this;
}

std::string ConfigurationBuilder::BuildXml() const {
    pugi::xml_document document;
    auto add = [](pugi::xml_node parent, const char* element, const char* attribute, const std::string& value) {
        auto child = parent.append_child(element);
        child.append_attribute(attribute) = value.c_str();
        return child;
    };
    auto declaration = document.append_child(pugi::node_declaration);
    declaration.append_attribute("version") = "1.0";
    declaration.append_attribute("encoding") = "UTF-8";
    auto stavel = document.append_child("stavel");
    for (auto& [name, definition] : appenders) {
        auto appender = add(stavel, "appender", "type", definition.Type);
        if (definition.logThreshold) add(appender, "threshold", "value", ToStavelString(*definition.logThreshold));
        appender.append_attribute("name") = name.c_str();
    }
    auto root = stavel.append_child("root");
    add(root, "level", "value", ToStavelString(rootLogLevel));
    // Names go out unchecked; a reference without its appender is noticed when the text is read.
    for (auto& name : rootAppenderRefs) add(root, "appender-ref", "ref", name);
    for (auto& [name, level] : customLoggers)
        add(add(stavel, "logger", "name", name), "level", "value", ToStavelString(level));
    std::ostringstream text;
    document.save(text, "  ");
    return text.str();
}
