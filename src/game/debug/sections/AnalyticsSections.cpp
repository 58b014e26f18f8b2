// Analytics.
#include "game/analytics/AnalyticsService.h"
#include "game/debug/popup/DebugSections.h"
#include "packages/BuildManager/Build.h"

DEBUG_SECTION(Analytics) {
    popup.AddButton("[Analytics] Send test analytics message", [] {
        // The event carries text, a whole number and a fraction, so one click tries several
        // property types. Just the platform depends on the build, and Amplitude is the single
        // receiver named.
        ServiceManager::Get<AnalyticsService>()->SendEvent(
            {.Name = "TestEvent",
             .EventProperties = {{"platform", fmt::format("{}", Build::Data().Platform())},
                                 {"intProperty", 999},
                                 {"floatProperty", 9.99},
                                 {"stringProperty", "Hello World!"}},
             .Receivers = {AnalyticsProviderType::Amplitude}});
    });
}
