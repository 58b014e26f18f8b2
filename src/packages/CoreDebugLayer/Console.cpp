#include "Console.h"

#include <cstdio>
#include <mutex>

struct Console::Link {
    std::mutex mutex;
    MainLoop* loop;
    Ref<Console> console;
};

Console::Console(MainLoop& loop, LogLevel printed) : link(new Link{.loop = &loop, .console = this}) {
    before = SetLogSink([link = link, printed](LogLevel level, const std::string& text) {
        if (level >= printed) std::fprintf(stderr, "%s\n", text.c_str());
        std::lock_guard lock(link->mutex);
        if (link->loop)
            link->loop->Post([console = link->console, level, text] {
                if (console) console->lineLogged.Raise(level, text);
            });
    });
}

Console::~Console() {
    SetLogSink(before);
    std::lock_guard lock(link->mutex);
    link->loop = nullptr;
}
