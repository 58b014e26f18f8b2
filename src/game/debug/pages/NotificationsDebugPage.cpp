// What a player who left the game now would be told, and when.
#include "game/debug/cheats/NotificationCheats.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/MobileNotificationService/LocalNotificationService.h"

// Lists the local notifications that the service plans at the moment the page opens; the list is
// not live.
class NotificationsDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto service = ServiceManager::Get<LocalNotificationService>();
        AddTestNotificationButton(*this);
        AddHeading("If you left now");
        // The test button is added before this check, so it is there even with notifications
        // switched off.
        if (!service->IsEnabled()) return void(AddLabel("Notifications are switched off."));
        const std::vector<LocalNotification> notifications = service->Plan();
        if (notifications.empty()) AddLabel("Nothing would come.");
        // The time is cut to its first 16 characters, and a shorter text stays whole.
        for (const LocalNotification& notification : notifications)
            AddLabel(fmt::format("{}\n{}\n{}", notification.DeliveryTime.ToText().substr(0, 16), notification.Title,
                                 notification.Body));
    }
};
DEBUG_PAGE(NotificationsDebugPage);
