/*
 * Sends, queues or drops a message according to the player's consent, which the two consent calls
 * settle.
 */
#include "AppsFlyerAdapter.h"

#include "PropertyText.h"

void AppsFlyerAdapter::PostConsentInitialise() {
    consent = Consent::Given;
    // Taking the list out empties it, so a second call sends nothing twice.
    for (const auto& message : std::exchange(heldBack, {})) message();
}

void AppsFlyerAdapter::SetUserIsChild() {
    consent = Consent::Child;
    heldBack.clear();
}

void AppsFlyerAdapter::Tell(std::function<void()> message) {
    if (consent == Consent::Given) message();
    if (consent == Consent::Unknown) heldBack.push_back(std::move(message));
}

void AppsFlyerAdapter::SendEvent(const AnalyticsEvent& event) {
    IAppsFlyerPlatformProvider::Texts texts;
    for (const Json* properties : {&event.EventProperties, &std::as_const(userProperties)})  // the event's come first
        for (const auto& [key, value] : properties->items()) texts.try_emplace(key, PropertyText(value));
    // The texts are fixed now, and so is isHeldBack: when a queued message runs, consent is
    // already Given and would no longer show that it had waited.
    Tell([this, event, texts = std::move(texts), isHeldBack = consent == Consent::Unknown] {
        platform.SendEvent(event.Name, texts, event.IapDetails);
        if (isHeldBack) OnHeldBackEventSent.Raise(event);
    });
}

void AppsFlyerAdapter::TrackAdRevenue(const AdRevenue& revenue) {
    Tell([=, this] { platform.TrackAdRevenue(revenue); });
}
