#include "Console.h"

#include <atomic>
#include <mutex>

struct Console::Link {
    std::mutex mutex;
    MainLoop* loop;
    Ref<Console> console;
    LogSink before;
    std::atomic<LogLevel> level = LogLevel::Verbose;
};

Console::Console(MainLoop& loop, LogLevel printed) : link(new Link{.loop = &loop, .console = this}) {
    link->before = SetLogSink([link = link, printed](LogLevel level, const std::string& text) {
        if (level < link->level) return;
        // The default sink would drop a Verbose line.
        if (level >= printed && link->before) link->before(std::max(level, LogLevel::Info), text);
        std::exception_ptr error = level == LogLevel::Fatal ? std::current_exception() : nullptr;
        std::lock_guard lock(link->mutex);
        if (link->loop)
            link->loop->Post([console = link->console, level, text, error] {
                if (console && level == LogLevel::Fatal) console->exceptionLogged.Raise(text, error);
                if (console) console->lineLogged.Raise(level, text);
            });
    });
}

void Console::SetLogLevel(LogLevel level) { link->level = level; }

LogLevel Console::GetLogLevel() const { return link->level; }

Console::~Console() {
    SetLogSink(link->before);
    std::lock_guard lock(link->mutex);
    link->loop = nullptr;
}
