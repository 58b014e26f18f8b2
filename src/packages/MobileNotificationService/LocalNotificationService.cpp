#include "LocalNotificationService.h"

#include "packages/CoreDebugLayer/DebugManager.h"

#include <fmt/chrono.h>

static const IDebug debug = DebugManager::GetDebug("Vantrel.MobileNotificationService.LocalNotificationService");

LocalNotificationService::LocalNotificationService(ILocalNotificationPlatform& platform,
                                                   std::function<DateTime()> wallClock)
    : platform(platform),
      wallClock(std::move(wallClock)) {}

void LocalNotificationService::OnApplicationFocus(bool hasFocus) {
    if (hasFocus) {
        platform.DismissAllDisplayedNotifications();
        platform.CancelAllScheduledNotifications();
    } else if (IsEnabled()) {
        for (LocalNotification& notification : Plan()) platform.ScheduleNotification(std::move(notification));
    }
}

std::vector<LocalNotification> LocalNotificationService::Plan() {
    std::vector<LocalNotification> notifications = Gather();
    KeepOutOfQuietTime(notifications, QuietTimeBuckets);
    CleanUpNotificationList(notifications);
    if (PrintDebug)
        for (const LocalNotification& notification : notifications)
            debug.Info("Notification: {} - {:%A %d/%m/%Y %H:%M:%S} - Priority {}", notification.Title,
                       fmt::gmtime(notification.DeliveryTime.ToEpochSeconds()), notification.QueuePriority);
    return notifications;
}

static constexpr int mostRepetitions = 100;  // whatever the settings say

std::vector<LocalNotification> LocalNotificationService::Gather() {
    std::vector<LocalNotification> all;
    auto add = [&](LocalNotification notification) {
        for (int left = std::min(notification.RepetitionCount, mostRepetitions); left >= 0; --left) {
            all.push_back(notification);
            if (notification.RepeatInterval <= Duration{}) return;
            notification.DeliveryTime = notification.DeliveryTime + notification.RepeatInterval;
        }
    };
    for (auto& builder : builders)
        if (builder)
            Guard("a builder of notifications", [&] { std::ranges::for_each(builder->BuildNotifications(), add); });
    return all;
}

// Of two that come too close, the more important one stays; else the earlier.
void LocalNotificationService::CleanUpNotificationList(std::vector<LocalNotification>& notifications) const {
    const DateTime earliest = wallClock() + std::max(Duration{}, MinTimeFromAppBackground);
    std::erase_if(notifications, [&](const LocalNotification& each) { return each.DeliveryTime < earliest; });
    std::ranges::stable_sort(notifications, {}, &LocalNotification::DeliveryTime);
    std::vector<LocalNotification> kept;
    for (LocalNotification& next : notifications) {
        const bool isClose =
            !kept.empty() && next.DeliveryTime - kept.back().DeliveryTime < MinTimeBetweenNotifications;
        if (!isClose)
            kept.push_back(std::move(next));
        else if (next.QueuePriority > kept.back().QueuePriority)
            kept.back() = std::move(next);
    }
    notifications = std::move(kept);
}
