/*
 * Puts itself in place of the program's log sink and carries lines from whichever thread wrote
 * them to the main loop, where the events are raised. The sinks share the Link with the console,
 * so they can outlive it.
 */
#include "Console.h"

#include <atomic>
#include <mutex>

struct Console::Link {
    std::mutex mutex;
    MainLoop* loop;
    Ref<Console> console;
    const LogLevel printed;
    LogSink before = {};
    std::atomic<LogLevel> level = LogLevel::Verbose;

    void Write(LogLevel level, const std::string& text);
};

void Console::Link::Write(LogLevel level, const std::string& text) {
    if (level >= printed && before) before(std::max(level, LogLevel::Info), text);  // the default sink drops Verbose
    // Must be fetched here, on the writing thread: by the time the posted work runs, the exception
    // is no longer being handled.
    std::exception_ptr error = level == LogLevel::Fatal ? std::current_exception() : nullptr;
    std::lock_guard lock(mutex);
    if (loop)
        loop->Post([console = console, level, text = LogPrefix() + text, error] {
            if (console && level == LogLevel::Fatal) console->exceptionLogged.Raise(text, error);
            if (console) console->lineLogged.Raise(level, text);
        });
}

Console::Console(MainLoop& loop, LogLevel printed)
    : link(new Link{.loop = &loop, .console = this, .printed = printed}) {
    link->before = SetLogSink([link = link](LogLevel level, const std::string& text) {
        if (level >= link->level) link->Write(level, text);
    });
}

LogSink Console::Unfiltered() const {
    // Passes by the level check only; `printed` still decides what the earlier sink gets.
    return [link = link](LogLevel level, const std::string& text) { link->Write(level, text); };
}

void Console::SetLogLevel(LogLevel level) { link->level = level; }

LogLevel Console::GetLogLevel() const { return link->level; }

Console::~Console() {
    SetLogSink(link->before);
    // Waits for a Write that is just posting; later ones find no loop and post nothing.
    std::lock_guard lock(link->mutex);
    link->loop = nullptr;
}
