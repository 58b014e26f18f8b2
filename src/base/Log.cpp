#include "Log.h"

#include "Task.h"

#include <cstdio>
#include <mutex>
#include <set>

static thread_local const std::source_location* currentPlace;  // of the line that a sink is being given

// From "std::string (anonymous namespace)::Soup::Cook(int)::(lambda)...": "Soup::Cook".  A function of no class gets
// the name of its file instead.
static std::string NameOf(const std::source_location& place) {
    std::string name = place.function_name();
    if (name.empty()) return "";
    for (std::size_t at; (at = name.find("(anonymous namespace)::")) != name.npos;) name.erase(at, 23);
    int depth = 0;
    std::size_t begin = 0, end = 0;
    for (; end < name.size() && (depth > 0 || name[end] != '('); ++end) {
        depth += (name[end] == '<') - (name[end] == '>');
        if (depth == 0 && (name[end] == ' ' || name[end] == '*' || name[end] == '&')) begin = end + 1;
    }
    name = name.substr(begin, end - begin);
    if (name.contains("::")) return name;
    const std::string file = std::filesystem::path(place.file_name()).stem();
    return name.empty() ? file : file + "::" + name;
}

std::string LogPrefix() {
    const std::string name = currentPlace ? NameOf(*currentPlace) : "";
    return name.empty() ? "" : name + " - ";
}

namespace {
struct Sink {
    std::mutex mutex;
    std::set<std::string> saidOnce;
    std::shared_ptr<LogSink> write = std::make_shared<LogSink>([](LogLevel level, const std::string& text) {
        if (level >= LogLevel::Info) std::fprintf(stderr, "%s%s\n", LogPrefix().c_str(), text.c_str());
    });
};
Sink& TheSink() {
    static auto& sink = *new Sink;  // outlives every static object
    return sink;
}
}

LogSink SetLogSink(LogSink write) {
    Sink& sink = TheSink();
    std::lock_guard lock(sink.mutex);
    sink.saidOnce.clear();
    return *std::exchange(sink.write, std::make_shared<LogSink>(std::move(write)));
}

void Log(LogLevel level, const std::string& text, const std::source_location& place) {
    Sink& sink = TheSink();
    std::shared_ptr<LogSink> write;
    {
        std::lock_guard lock(sink.mutex);
        write = sink.write;
    }
    struct Placed {  // a sink may log in turn, or throw
        const std::source_location* outer;
        ~Placed() { currentPlace = outer; }
    } placed{std::exchange(currentPlace, &place)};
    (*write)(level, text);
}

void LogOnce(LogLevel level, const std::string& text, const std::source_location& place) {
    Sink& sink = TheSink();
    {
        std::lock_guard lock(sink.mutex);
        if (!sink.saidOnce.insert(text).second) return;
    }
    Log(level, text, place);
}

void LogError(std::exception_ptr error, const std::string& place) {
    try {
        std::rethrow_exception(error);
    } catch (const TaskCancelled&) {
    } catch (const std::exception& exception) {
        Log(LogLevel::Fatal, place + ": " + exception.what(), std::source_location());
    } catch (...) { Log(LogLevel::Fatal, place + ": an error of unknown type", std::source_location()); }
}
