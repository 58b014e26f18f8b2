#include "AppsFlyerAdapter.h"

#include "PropertyText.h"

void AppsFlyerAdapter::SendEvent(const AnalyticsEvent& event) {
    if (!isStarted) return;
    IAppsFlyerPlatformProvider::Texts texts;
    for (const Json* properties : {&event.EventProperties, &std::as_const(userProperties)})  // the event's come first
        for (const auto& [key, value] : properties->items()) texts.try_emplace(key, PropertyText(value));
    platform.SendEvent(event.Name, texts, event.IapDetails);
}
