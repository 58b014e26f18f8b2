#include "Log.h"

#include "Task.h"

#include <cstdio>
#include <mutex>
#include <set>

namespace {
struct Sink {
    std::mutex mutex;
    std::set<std::string> saidOnce;
    std::shared_ptr<LogSink> write = std::make_shared<LogSink>([](LogLevel level, const std::string& text) {
        if (level >= LogLevel::Info) std::fprintf(stderr, "%s\n", text.c_str());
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

void Log(LogLevel level, const std::string& text) {
    Sink& sink = TheSink();
    std::shared_ptr<LogSink> write;
    {
        std::lock_guard lock(sink.mutex);
        write = sink.write;
    }
    (*write)(level, text);
}

void LogOnce(LogLevel level, const std::string& text) {
    Sink& sink = TheSink();
    {
        std::lock_guard lock(sink.mutex);
        if (!sink.saidOnce.insert(text).second) return;
    }
    Log(level, text);
}

void LogError(std::exception_ptr error, const std::string& place) {
    try {
        std::rethrow_exception(error);
    } catch (const TaskCancelled&) {
    } catch (const std::exception& exception) { Log(LogLevel::Fatal, place + ": " + exception.what()); } catch (...) {
        Log(LogLevel::Fatal, place + ": an error of unknown type");
    }
}
