#pragma once
// The console: what the program has to say for its makers.  The lines go to one sink, which the logging package takes
// over; before that, and in tools, to the standard error output.  Services log through a logger of their own (IDebug).
#include "Fields.h"

#include <exception>
#include <source_location>

ENUM(LogLevel, Verbose, Info, Warn, Error, Fatal, Off);

using LogSink = std::function<void(LogLevel level, const std::string& text)>;
LogSink SetLogSink(LogSink sink);  // returns the one before; called from any thread
// "TutorialController::Update - ", where the line comes from that a sink is just given.  Empty for lines of a logger
// with a name, and for errors, which name their place.
std::string LogPrefix();

void Log(LogLevel level, const std::string& text, const std::source_location& place = std::source_location::current());
void LogOnce(LogLevel level, const std::string& text,  // says the same only once
             const std::source_location& place = std::source_location::current());
void LogError(std::exception_ptr error, const std::string& place);  // as Fatal; silent about a TaskCancelled

// Calls a piece of the game that must not take others down with it.  What it throws is logged; false then.
template<class Function> bool Guard(const char* place, Function&& function) {
    try {
        function();
        return true;
    } catch (...) {
        LogError(std::current_exception(), place);
        return false;
    }
}
