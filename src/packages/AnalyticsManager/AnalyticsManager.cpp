/*
 * Delivers an event to the registered providers that it names as receivers, then to the listeners,
 * who hear of it even if no provider did.
 */
#include "AnalyticsManager.h"

void AnalyticsManager::RegisterProvider(AnalyticsProviderType type, AnalyticsProvider& provider) {
    for (auto& [taken, current] : providers)
        if (taken == type) return void(current = &provider);
    providers.emplace_back(type, &provider);
}

void AnalyticsManager::SendEvent(const AnalyticsEvent& event) {
    for (const auto& [type, provider] : providers)
        if (std::ranges::count(event.Receivers, type))
            Guard("an analytics provider", [&] { provider->SendEvent(event); });
    OnEventSent.RaiseGuarded("a listener to analytics events", event);
}
