/*
 * Adds a button that schedules a local notification one minute ahead, so that a tester has time to
 * leave the game and see it arrive.
 */
#include "NotificationCheats.h"

#include "packages/DebugMenuSystem/DebugRows.h"
#include "packages/MobileNotificationService/LocalNotificationService.h"

static constexpr auto testChannel = "test_channel";

void AddTestNotificationButton(DebugRows& rows) {
    rows.AddButton("Schedule test notification in 1 min", [] {
        auto service = ServiceManager::Get<LocalNotificationService>();
        // The channel is added before the notification that names it, and again on every press.
        // The delivery time is counted from the service's own clock.
        service->AddNotificationChannel({.Id = testChannel});
        service->ScheduleNotification({.Channel = testChannel,
                                       .Title = "Test local notification",
                                       .Body = "Hello, World!",
                                       .Payload = "If you see this message it means the LocalNotificationService works "
                                                  "fine. Enjoy it :)",
                                       .DeliveryTime = service->WallClockNow() + 1min});
    });
}
