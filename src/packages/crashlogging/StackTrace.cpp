/*
 * Captures return addresses cheaply and leaves the slow search for names to ToText. A thread
 * records its own stack directly; for another thread, OfThread sends a signal whose handler
 * records the stack there, and waits for the result in the shared answer.
 */
#include "StackTrace.h"

#include <csignal>
#include <cxxabi.h>
#include <elfutils/libdwfl.h>
#include <execinfo.h>
#include <filesystem>
#include <mutex>
#include <thread>
#include <unistd.h>

StackTrace StackTrace::OfThisThread() {
    StackTrace stack;
    // At most 64 frames fit, so a deeper stack loses its outermost callers.
    stack.size = backtrace(stack.frames.data(), int(stack.frames.size()));
    return stack;
}

// ---- Another thread's stack ----

static constexpr int stackRequest = SIGURG;  // ignored by default, so a request that arrives too late does no harm
static StackTrace answer;
static std::atomic<bool> isAnswered;

static void AnswerStackRequest(int) {
    if (isAnswered) return;
    // The handler can interrupt code that is about to read errno, so the value is put back
    // afterwards.
    int error = errno;
    answer = StackTrace::OfThisThread();
    // Set after the copy is complete, because the waiting thread reads answer as soon as it sees
    // the flag.
    isAnswered = true;
    errno = error;
}

StackTrace StackTrace::OfThread(pthread_t thread) {
    static std::mutex oneAtATime;
    // There is one answer and one flag for the whole process, so requests must take turns.
    std::lock_guard lock(oneAtATime);
    (void)OfThisThread();
    isAnswered = false;
    struct sigaction action = {}, before;
    action.sa_handler = AnswerStackRequest;
    action.sa_flags = SA_RESTART;
    sigaction(stackRequest, &action, &before);
    pthread_kill(thread, stackRequest);
    for (int tries = 0; tries < 1000 && !isAnswered; ++tries) std::this_thread::sleep_for(1ms);
    sigaction(stackRequest, &before, nullptr);
    return isAnswered ? answer : StackTrace();
}

// ---- Names ----

static std::string Demangled(const char* symbol) {
    // The demangler allocates its result with malloc, hence free. It returns null for a plain C
    // name, which is then shown as it is.
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(symbol, nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : symbol;
}

static std::string DescribeFrame(Dwfl* process, Dwarf_Addr address) {
    Dwfl_Module* module = dwfl_addrmodule(process, address);
    if (!module) return fmt::format("{:#x}", address);
    Dwarf_Addr start = 0;
    const char* file = dwfl_module_info(module, nullptr, &start, nullptr, nullptr, nullptr, nullptr, nullptr);
    const char* symbol = dwfl_module_addrname(module, address);
    // The offset does not depend on where the module was loaded: address 0x7f0000001a2b in a
    // module that starts at 0x7f0000000000 gives "+0x1a2b".
    return fmt::format("{}+{:#x} {}", std::filesystem::path(file).filename().string(), address - start,
                       symbol ? Demangled(symbol) : "?");
}

std::string StackTrace::ToText() const {
    if (size == 0) return "";
    // The standard search for debug files may ask a server on the internet.
    static constexpr Dwfl_Callbacks callbacks = {.find_elf = dwfl_linux_proc_find_elf,
                                                 .find_debuginfo = [](auto...) { return -1; }};
    std::unique_ptr<Dwfl, void (*)(Dwfl*)> process(dwfl_begin(&callbacks), dwfl_end);
    dwfl_linux_proc_report(process.get(), getpid());
    // Ends the list of loaded modules, which must be complete before addresses are looked up in
    // it.
    dwfl_report_end(process.get(), nullptr, nullptr);
    std::string text;
    for (void* frame : std::span(frames).first(size))
        text += DescribeFrame(process.get(), Dwarf_Addr(frame) - 1) + "\n";  // the call lies before its return address
    return text;
}
