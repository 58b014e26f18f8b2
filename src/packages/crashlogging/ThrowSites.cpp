#include "ThrowSites.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <mutex>

namespace {
struct Thrown {
    StackTrace stack;
    void (*destructor)(void*);
};
struct LiveExceptions {
    std::mutex mutex;
    std::map<const void*, Thrown> byAddress;
};
LiveExceptions& Live() {
    static auto& live = *new LiveExceptions;  // an exception may outlive every static object
    return live;
}
std::atomic<int> recorders = 0;
}

static void ForgetAndDestroy(void* exception) {
    std::unique_lock lock(Live().mutex);
    auto destructor = Live().byAddress.extract(exception).mapped().destructor;
    lock.unlock();
    if (destructor) destructor(exception);
}

// The compiler turns each `throw` into a call of this function.  A definition in the program takes the place of the C++
// runtime's, also for what the standard library throws.
extern "C" void __cxxabiv1::__cxa_throw(void* exception, std::type_info* type, void (*destructor)(void*)) {
    static const auto runtimeThrow = reinterpret_cast<decltype(&__cxa_throw)>(dlsym(RTLD_NEXT, "__cxa_throw"));
    if (recorders > 0 && *type != typeid(std::bad_alloc)) {
        Thrown thrown = {StackTrace::OfThisThread(), std::exchange(destructor, ForgetAndDestroy)};
        std::lock_guard lock(Live().mutex);
        Live().byAddress[exception] = thrown;
    }
    runtimeThrow(exception, type, destructor);
    std::abort();  // not reached
}

ThrowSites::ThrowSites() { ++recorders; }
ThrowSites::~ThrowSites() { --recorders; }

StackTrace ThrowSites::Of(std::exception_ptr error) const {
    try {
        if (error) std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        std::lock_guard lock(Live().mutex);
        auto found = Live().byAddress.find(dynamic_cast<const void*>(&exception));
        if (found != Live().byAddress.end()) return found->second.stack;
    } catch (...) {}
    return {};
}
