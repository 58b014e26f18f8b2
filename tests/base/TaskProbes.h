#pragma once
// What the tests of tasks and of routines watch them with.
#include "base/Base.h"

using Lines = std::vector<std::string>;

struct LostErrors {
    Lines texts;
    LogSink before =
        SetLogSink([this](LogLevel, const std::string& text) { texts.push_back(text.substr(text.find(": ") + 2)); });
    ~LostErrors() { SetLogSink(before); }
};

struct Noted {  // tells when it is destroyed
    Lines* log;
    std::string name;
    Noted(Lines& log, std::string name) : log(&log), name(std::move(name)) {}
    Noted(const Noted&) = delete;
    ~Noted() { log->push_back("~" + name); }
};
