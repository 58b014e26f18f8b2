/*
 * Plans notifications when the game loses the focus and clears them when it gets it back. Plan
 * gathers what the builders offer, takes out or moves what falls in quiet hours, then drops what
 * comes too early or too close to another. The platform receives the remaining list in order of
 * delivery. With PrintDebug on, the log follows a notification through these steps.
 */
#include "LocalNotificationService.h"

#include "packages/CoreDebugLayer/DebugManager.h"

#include <fmt/chrono.h>

static const IDebug debug = DebugManager::GetDebug("Vantrel.MobileNotificationService.LocalNotificationService");

LocalNotificationService::LocalNotificationService(ILocalNotificationPlatform& platform,
                                                   std::function<DateTime()> wallClock)
    : platform(platform),
      wallClock(std::move(wallClock)) {}

void LocalNotificationService::OnApplicationFocus(bool hasFocus) {
    // Clearing doesn't ask IsEnabled, so what was scheduled before a player switched notifications
    // off goes away too.
    if (hasFocus) {
        platform.DismissAllDisplayedNotifications();
        platform.CancelAllScheduledNotifications();
    } else if (IsEnabled()) {
        std::vector<LocalNotification> notifications = Plan();
        TraceStep("Scheduling notifications");
        for (LocalNotification& notification : notifications) {
            // Logged before the move, after which its texts can't be relied on.
            Trace("Notification", notification);
            platform.ScheduleNotification(std::move(notification));
        }
    }
}

std::vector<LocalNotification> LocalNotificationService::Plan() {
    TraceStep("Gathering all notifications from notification builders");
    std::vector<LocalNotification> notifications = Gather();
    for (const LocalNotification& notification : notifications) Trace("Notification", notification);
    TraceStep("Filtering notifications inside quiet time buckets");
    // Lets the quiet-time functions write to this service's log. It holds a bare pointer to the
    // service, so it must not outlive it.
    const NotificationTrace trace = std::bind_front(&LocalNotificationService::Trace, this);
    auto postponed = FilterNotificationsDuringQuietTime(notifications, QuietTimeBuckets, trace);
    TraceStep("Trying to postpone notifications inside quiet time buckets");
    PostponeNotificationsInQuietTime(notifications, std::move(postponed), trace);
    TraceStep("Cleaning up frequent notifications");
    // This has to come last: postponing can change delivery times, and the limits and the order
    // must hold for the final ones.
    CleanUpNotificationList(notifications);
    return notifications;
}

// ---- The log ----

static std::string TimeAndPriority(const LocalNotification& notification) {
    // gmtime adds no time zone. Delivery times already follow the wall clock, and a second shift
    // would falsify the log.
    return fmt::format("{:%A %d/%m/%Y %H:%M:%S} - Priority {}", fmt::gmtime(notification.DeliveryTime.ToEpochSeconds()),
                       notification.QueuePriority);
}

void LocalNotificationService::TraceStep(const char* step) const {
    if (PrintDebug) debug.Info("###### {}", step);
}

void LocalNotificationService::Trace(const char* fate, const LocalNotification& notification) const {
    if (PrintDebug) debug.Info("{}: {} - {}", fate, notification.Title, TimeAndPriority(notification));
}

void LocalNotificationService::TraceTooClose(const LocalNotification& removed, const LocalNotification& kept) const {
    if (PrintDebug) debug.Info("REMOVED {} - TOO CLOSE TO {}: {}", removed.Title, kept.Title, TimeAndPriority(removed));
}

// ---- The rules ----

static constexpr int mostRepetitions = 100;  // whatever the settings say

std::vector<LocalNotification> LocalNotificationService::Gather() {
    std::vector<LocalNotification> all;
    auto add = [&](LocalNotification notification) {
        // The count excludes the first delivery: a RepetitionCount of 2 with an interval of a day
        // gives three entries, a day apart. The cap allows 101 at most.
        for (int left = std::min(notification.RepetitionCount, mostRepetitions); left >= 0; --left) {
            all.push_back(notification);
            // Without a positive interval the copies would not move forward in time, so one entry
            // is enough whatever the count.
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
    // A negative setting counts as zero, so nothing is planned for a time already past.
    const DateTime earliest = wallClock() + std::max(Duration{}, MinTimeFromAppBackground);
    std::erase_if(notifications, [&](const LocalNotification& each) {
        if (each.DeliveryTime >= earliest) return false;
        Trace("REMOVED - TOO EARLY", each);
        return true;
    });
    // The loop below compares neighbours and relies on this order. Being stable, the sort leaves
    // entries with the same time in the order in which they came.
    std::ranges::stable_sort(notifications, {}, &LocalNotification::DeliveryTime);
    for (const LocalNotification& notification : notifications) Trace("Notification", notification);
    std::vector<LocalNotification> kept;
    for (LocalNotification& next : notifications) {
        // The gap is measured from the last one kept, not from the last one seen. A gap equal to
        // the minimum is wide enough.
        const bool isClose =
            !kept.empty() && next.DeliveryTime - kept.back().DeliveryTime < MinTimeBetweenNotifications;
        if (!isClose) {
            kept.push_back(std::move(next));
            continue;
        }
        // After the swap next holds the loser, which the trace below reports. The winner is the
        // later of the two, so its distance to the one kept before it can't shrink. With a minimum
        // of 10 minutes and deliveries at 0, 5 and 12, a more important second one replaces the
        // first; the third is then 7 minutes away and must beat it in priority to stay.
        if (next.QueuePriority > kept.back().QueuePriority) std::swap(next, kept.back());
        TraceTooClose(next, kept.back());
    }
    notifications = std::move(kept);
}
