/*
 * Hands out named loggers and decides from an XML configuration which of their lines are written.
 * A logger is a light handle on a shared state that holds its level, so a new configuration
 * reaches handles given out long before. A line must pass the level of its logger and then the
 * threshold of an attached appender before it goes to Log. Breadcrumbs take a separate path that
 * the configuration does not touch.
 */
#include "DebugManager.h"

#include "ConfigurationBuilder.h"

#include <atomic>
#include <deque>
#include <mutex>
#include <pugixml.hpp>

struct LoggerState {
    std::string name;
    std::atomic<LogLevel> level = LogLevel::Off;
};

namespace {
struct Configuration {
    LogLevel rootLevel = LogLevel::Off;
    std::map<std::string, LogLevel> levels;     // of single loggers and all whose names go on from there
    std::map<std::string, LogLevel> appenders;  // with their thresholds
    std::set<std::string> attached;
    std::vector<std::string> complaints;

    void Read(const std::string& xml);
    LogLevel ReadLevel(pugi::xml_node element, LogLevel otherwise);
    LogLevel LevelOf(std::string name) const;
};

struct Loggers {
    std::recursive_mutex mutex;  // whoever writes a line may log in turn
    // Handles keep pointers to the elements, which a deque leaves in place when it grows at the
    // end. A vector would move them.
    std::deque<LoggerState> states;
    Configuration configuration;
};
Loggers& All() {
    static auto& loggers = *new Loggers;  // outlives every static object
    return loggers;
}
}

LogLevel Configuration::ReadLevel(pugi::xml_node element, LogLevel otherwise) {
    // A missing element is normal and gives the fallback silently; an unknown name gives the same
    // fallback but also a complaint.
    if (!element) return otherwise;
    std::string name = element.attribute("value").value();
    auto level = FromStavelString(name);
    if (!level) complaints.push_back(fmt::format("There is no log level \"{}\"", name));
    return level.value_or(otherwise);
}

void Configuration::Read(const std::string& xml) {
    pugi::xml_document document;
    // Reading goes on after a parse error. Elements that are not found count as absent, so an
    // empty text gives the root level Verbose but attaches no appender, and nothing is written.
    if (auto result = document.load_string(xml.c_str()); !result)
        complaints.push_back(fmt::format("The logging configuration is no XML: {}", result.description()));
    auto stavel = document.child("stavel"), root = stavel.child("root");
    for (auto appender : stavel.children("appender")) {
        std::string type = appender.attribute("type").value();
        if (type == KavonAppenderDefinition::Type)
            appenders[appender.attribute("name").value()] = ReadLevel(appender.child("threshold"), LogLevel::Verbose);
        else
            complaints.push_back(fmt::format("There is no appender of type \"{}\"", type));
    }
    rootLevel = ReadLevel(root.child("level"), LogLevel::Verbose);
    // The appenders must have been read by now, as only known names are attached. A name referred
    // to twice is attached once.
    for (auto reference : root.children("appender-ref")) {
        std::string name = reference.attribute("ref").value();
        if (appenders.contains(name))
            attached.insert(name);
        else
            complaints.push_back(fmt::format("There is no appender \"{}\"", name));
    }
    // Comes after the root level, which is the fallback for a logger without a valid level.
    for (auto logger : stavel.children("logger"))
        levels[logger.attribute("name").value()] = ReadLevel(logger.child("level"), rootLevel);
}

LogLevel Configuration::LevelOf(std::string name) const {
    // Cuts the name at its last dot or plus until an entry fits. "A.B+C" tries "A.B+C", "A.B" and
    // "A", then takes the root level, so the longest matching entry wins.
    while (true) {
        if (auto found = levels.find(name); found != levels.end()) return found->second;
        auto end = name.find_last_of(".+");
        if (end == name.npos) return rootLevel;
        name.resize(end);
    }
}

// ---- Loggers ----

IDebug::IDebug(LoggerState* logger)
    : Verbose{logger, LogLevel::Verbose},
      Debug{logger, LogLevel::Verbose},
      Info{logger, LogLevel::Info},
      Warn{logger, LogLevel::Warn},
      Error{logger, LogLevel::Error},
      Fatal{logger, LogLevel::Fatal} {}

bool IDebug::Writer::IsEnabled() const { return level >= logger->level; }

// The console knows an exception as Fatal, so a fatal line goes there as an error.
void IDebug::Writer::operator()(const std::string& message, std::exception_ptr error) const {
    if (!IsEnabled()) return;
    std::lock_guard lock(All().mutex);
    for (auto& name : All().configuration.attached) {
        // Compares the level before it is lowered below, so a Fatal line still passes a threshold
        // of Fatal. With two attached appenders that let it through, a line is written twice.
        if (level < All().configuration.appenders[name]) continue;
        Log(std::min(level, LogLevel::Error), message, std::source_location());  // the logger has a name
        if (error) LogError(error, logger->name);
    }
}

IDebug DebugManager::GetDebug(const std::string& fullTypeName) {
    std::lock_guard lock(All().mutex);
    auto& states = All().states;
    auto found = std::ranges::find(states, fullTypeName, &LoggerState::name);
    if (found != states.end()) return IDebug(&*found);
    // Before Initialise the root level is Off, so a logger made by then starts silent. Asking
    // again for a name gives a handle on the same state.
    return IDebug(&states.emplace_back(fullTypeName, All().configuration.LevelOf(fullTypeName)));
}

void DebugManager::Initialise(const std::string& configuration) {
    std::lock_guard lock(All().mutex);
    All().configuration = {};
    All().configuration.Read(configuration);
    // Loggers that exist already get their level anew; later ones work it out in GetDebug.
    for (auto& logger : All().states) logger.level = All().configuration.LevelOf(logger.name);
    for (auto& complaint : All().configuration.complaints) EmergencyLog(complaint);
}

void DebugManager::EmergencyLog(const std::string& message) { Log(LogLevel::Error, message, std::source_location()); }

// ---- Breadcrumbs ----

std::function<void(const std::string&)> DebugManager::InstOnBreadcrumbLeft;
std::vector<std::string> DebugManager::unsentBreadcrumbs;

void DebugManager::BreadcrumbLeft(const std::string& text) {
    // Without a receiver the first ten texts are kept and an eleventh is dropped. Setting a
    // receiver does not pass on those that wait; they stay in the public list.
    if (InstOnBreadcrumbLeft)
        InstOnBreadcrumbLeft(text);
    else if (unsentBreadcrumbs.size() < 10)
        unsentBreadcrumbs.push_back(text);
}
