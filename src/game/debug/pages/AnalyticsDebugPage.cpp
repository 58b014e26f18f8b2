// What analytics are told.
#include "game/analytics/AnalyticsService.h"
#include "game/debug/popup/DebugSections.h"
#include "packages/BuildManager/Build.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// Takes the rows to add to, so the popup's section and the page can share one button. The
// properties cover text, a whole number and a fraction.
static void AddTestEventButton(DebugRows& rows) {
    rows.AddButton("[Analytics] Send test analytics message", [] {
        // Receivers names Amplitude alone for this event.
        ServiceManager::Get<AnalyticsService>()->SendEvent(
            {.Name = "TestEvent",
             .EventProperties = {{"platform", fmt::format("{}", Build::Data().Platform())},
                                 {"intProperty", 999},
                                 {"floatProperty", 9.99},
                                 {"stringProperty", "Hello World!"}},
             .Receivers = {AnalyticsProviderType::Amplitude}});
    });
}

DEBUG_SECTION(Analytics) { AddTestEventButton(popup); }

class AnalyticsDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        AddTestEventButton(*this);
        AddHeading("What each event says of the player");
        // Read once as the page opens, so a property that changes later shows at the next opening.
        AddLabel(PrintJson(ServiceManager::Get<AnalyticsService>()->UserProperties(), true));
    }
};
DEBUG_PAGE(AnalyticsDebugPage);
