/*
 * Releases the signals that were queued before firing was allowed, in the order they arrived, and
 * gives readable type names for logs and listings.
 */
#include "SignalBus.h"

#include <cxxabi.h>

void SignalBus::MarkFiringSafe() {
    isSafeToFire = true;  // first: what handlers fire from here on does not wait
    for (auto& fire : std::exchange(waiting, {})) Guard("SignalBus Safe Fire Queue convert error", fire);
}

std::string SignalBus::NameOf(std::type_index signal) {
    // The demangler allocates its result with malloc, so it is released with free. When it returns
    // null, the raw type name is used.
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(signal.name(), nullptr, nullptr, nullptr),
                                                std::free);
    return name ? name.get() : signal.name();
}

std::vector<std::string> SignalBus::DeclaredSignals() const {
    std::vector<std::string> names;
    for (const auto& [type, event] : signals) names.push_back(NameOf(type));
    std::ranges::sort(names);
    return names;
}

void SignalBus::RefuseSubscription(const std::type_info& type) {
    Log(LogLevel::Error, "Trying to subscribe to non-declared signal: " + NameOf(type));
}
