#include "SignalBus.h"

#include <cxxabi.h>

void SignalBus::MarkFiringSafe() {
    isSafeToFire = true;  // first: what handlers fire from here on does not wait
    for (auto& fire : std::exchange(waiting, {})) Guard("SignalBus Safe Fire Queue convert error", fire);
}

void SignalBus::RefuseSubscription(const std::type_info& type) {
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    Log(LogLevel::Error,
        std::string("Trying to subscribe to non-declared signal: ") + (name ? name.get() : type.name()));
}
