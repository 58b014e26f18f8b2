#include "NotificationCheats.h"

#include "packages/DebugMenuSystem/DebugRows.h"
#include "packages/MobileNotificationService/LocalNotificationService.h"

void AddTestNotificationButton(DebugRows& rows) {
    rows.AddButton("Schedule test notification in 1 min", [] {
        auto service = ServiceManager::Get<LocalNotificationService>();
        service->ScheduleNotification({.Channel = "game_normal_channel",
                                       .Title = "Test local notification",
                                       .Body = "If you see this, notifications work.",
                                       .DeliveryTime = service->WallClockNow() + 1min});
    });
}
