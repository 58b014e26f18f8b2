/*
 * Writes a prepared report from inside a signal handler, then gives the signal back to its earlier
 * handler. Prepare, the destructor and OnFatalSignal share one atomic pointer, and each takes a
 * report out of it by exchange. The table of signals holds both the message for each and the
 * action to restore, so the constructor must fill in the latter before the handler can pass a
 * signal on.
 */
#include "FatalSignalHandler.h"

#include "StackTrace.h"

#include <execinfo.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {
struct FatalSignal {
    int number;
    std::string_view message;
    struct sigaction before = {};
};
FatalSignal fatalSignals[] = {{SIGSEGV, "Fatal signal SIGSEGV: invalid memory access\n"},
                              {SIGBUS, "Fatal signal SIGBUS: bus error\n"},
                              {SIGFPE, "Fatal signal SIGFPE: arithmetic error\n"},
                              {SIGILL, "Fatal signal SIGILL: illegal instruction\n"},
                              {SIGABRT, "Fatal signal SIGABRT: aborted\n"}};

// Whoever exchanges the pointer owns the report, so Prepare can't free one that the handler is writing.
std::atomic<FatalSignalHandler::PreparedReport*> prepared = nullptr;
}

static int Create(const std::string& path) { return open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600); }

static void WriteFile(const std::string& path, std::string_view contents) {
    int file = Create(path);
    // write may take only part of the text: of 10 bytes it may accept 6, and the next turn offers
    // the other 4. An error ends the loop, as does a file that could not be opened.
    for (ssize_t written; !contents.empty() && (written = write(file, contents.data(), contents.size())) > 0;)
        contents.remove_prefix(written);
    close(file);
}

static void WriteReport(const FatalSignalHandler::PreparedReport& report, std::string_view message) {
    for (const std::string& folder : report.folders) mkdir(folder.c_str(), 0777);
    WriteFile(report.messagePath, message);
    for (const auto& [path, contents] : report.files) WriteFile(path, contents);
    StackTrace stack = StackTrace::OfThisThread();  // last, since a damaged stack may end the process here
    int file = Create(report.stackPath);
    backtrace_symbols_fd(stack.frames.data(), stack.size, file);
    close(file);
}

static void OnFatalSignal(int number, siginfo_t* info, void*) {
    const FatalSignal& fatal = *std::ranges::find(fatalSignals, number, &FatalSignal::number);
    // Taking the report out means that a second fatal signal does not write the same one again. It
    // is not deleted, since the heap may be damaged.
    if (auto* report = prepared.exchange(nullptr)) WriteReport(*report, fatal.message);
    sigaction(number, &fatal.before, nullptr);
    // A code of zero or less marks a signal sent by a call such as raise or abort. Returning would
    // not bring that one back, so it is raised again for the restored action.
    bool wasSent = info->si_code <= 0;  // otherwise the faulty instruction raises it again, with all its details
    if (wasSent) raise(number);
}

FatalSignalHandler::FatalSignalHandler() {
    (void)StackTrace::OfThisThread();
    // A thread that has overflowed its stack has no room left for a handler, so SA_ONSTACK moves
    // it here. The setting belongs to the calling thread alone.
    stack_t stack = {.ss_sp = handlerStack.get(), .ss_size = stackSize};
    sigaltstack(&stack, &stackBefore);
    struct sigaction action = {};
    action.sa_sigaction = OnFatalSignal;
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    for (FatalSignal& fatal : fatalSignals) sigaction(fatal.number, &action, &fatal.before);
}

FatalSignalHandler::~FatalSignalHandler() {
    // The old actions and the old signal stack come back before the report and handlerStack are
    // freed.
    for (const FatalSignal& fatal : fatalSignals) sigaction(fatal.number, &fatal.before, nullptr);
    sigaltstack(&stackBefore, nullptr);
    delete prepared.exchange(nullptr);
}

void FatalSignalHandler::Prepare(PreparedReport report) {
    delete prepared.exchange(new PreparedReport(std::move(report)));
}
