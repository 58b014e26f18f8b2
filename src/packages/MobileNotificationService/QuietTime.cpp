/*
 * Moves local notifications out of quiet hours in two steps. The filter removes those that a
 * bucket matches, unless they ignore quiet time, and groups the postponable ones by bucket; the
 * second step trims each group and appends it with new delivery times. The groups are keyed by
 * pointers into the caller's buckets, so that vector must stay alive and unchanged between the two
 * calls.
 */
#include "QuietTime.h"

static constexpr Duration day = 24h;

static Duration TimeOfDay(DateTime time) { return Duration(time.ticks) % day; }

static int WeekdayOf(DateTime time) {
    return int((Duration(time.ticks) / day + 1) % 7);
}  // the year 1 began on a Monday

// Both ends count. A start after the end means a span that wraps: from 22h to 6h, 23h passes the
// first test and 2h the second, while 12h fails both.
static bool IsWithin(auto value, auto start, auto end) {
    return start <= end ? value >= start && value <= end : value >= start || value <= end;
}

bool QuietTimeBucketSettings::DoesTimeMatchQuietTime(DateTime time) const {
    constexpr Duration tick(1);  // the end itself is no longer quiet
    // Equal times mean no quiet time; without that test, 8h to 8h less a tick would wrap and cover
    // the whole day.
    return Enable && StartTimeOfDay != EndTimeOfDay && IsWithin(WeekdayOf(time), StartDayOfWeek, EndDayOfWeek)
           && IsWithin(TimeOfDay(time), StartTimeOfDay, EndTimeOfDay - tick);
}

DateTime QuietTimeBucketSettings::EndAfter(DateTime time) const {
    const DateTime end = time - TimeOfDay(time) + EndTimeOfDay;
    // With an end at 6h, 23h already has that day's 6h behind it and gets the next day's, while 2h
    // gets the 6h of its own day.
    return TimeOfDay(time) <= EndTimeOfDay ? end : end + day;
}

// The last one wins.  Null if it is not quiet then.
static const QuietTimeBucketSettings* FindBucket(const LocalNotification& notification,
                                                 const std::vector<QuietTimeBucketSettings>& buckets) {
    for (const auto& bucket : buckets | std::views::reverse)
        if (bucket.DoesTimeMatchQuietTime(notification.DeliveryTime)) return &bucket;
    return nullptr;
}

NotificationsInQuietTime FilterNotificationsDuringQuietTime(std::vector<LocalNotification>& notifications,
                                                            const std::vector<QuietTimeBucketSettings>& buckets,
                                                            const NotificationTrace& trace) {
    NotificationsInQuietTime postponed;
    std::erase_if(notifications, [&](const LocalNotification& notification) {
        const QuietTimeBucketSettings* bucket = FindBucket(notification, buckets);
        if (!bucket) return false;
        trace(notification.IgnoreQuietTime ? "QUIET TIME. IGNORE"
              : notification.TryToPostpone ? "QUIET TIME. WILL POSTPONE"
                                           : "QUIET TIME. WON'T POSTPONE",
              notification);
        if (notification.IgnoreQuietTime) return false;
        if (notification.TryToPostpone) postponed[bucket].push_back(notification);
        return true;
    });
    return postponed;
}

void PostponeNotificationsInQuietTime(std::vector<LocalNotification>& notifications, NotificationsInQuietTime postponed,
                                      const NotificationTrace& trace) {
    for (auto& [bucket, queue] : postponed) {
        std::ranges::stable_sort(queue, std::greater(), &LocalNotification::QueuePriority);
        // A negative size would turn into a huge unsigned one, so it counts as 0.
        const auto room = std::size_t(std::max(0, bucket->PostponementQueueMaxSize));
        for (const LocalNotification& notification : queue | std::views::drop(room))
            trace("REMOVED - TOO MANY POSTPONED", notification);
        queue.resize(std::min(queue.size(), room));
        Duration wait{};
        for (LocalNotification& notification : queue) {
            // The wait adds up along the queue: with a cooldown of 60 and a shared end, they come
            // at the end, 60 seconds after it, then 120.
            notification.DeliveryTime = bucket->EndAfter(notification.DeliveryTime) + wait;
            wait += std::chrono::seconds(bucket->PostponementCooldownInSeconds);
            trace("POSTPONED", notification);
            notifications.push_back(std::move(notification));
        }
    }
}
