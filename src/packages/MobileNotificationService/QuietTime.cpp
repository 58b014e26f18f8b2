#include "QuietTime.h"

static constexpr Duration day = 24h;

static Duration TimeOfDay(DateTime time) { return Duration(time.ticks) % day; }

static int WeekdayOf(DateTime time) {
    return int((Duration(time.ticks) / day + 1) % 7);
}  // the year 1 began on a Monday

static bool IsWithin(auto value, auto start, auto end) {
    return start <= end ? value >= start && value <= end : value >= start || value <= end;
}

bool QuietTimeBucketSettings::DoesTimeMatchQuietTime(DateTime time) const {
    constexpr Duration tick(1);  // the end itself is no longer quiet
    return Enable && StartTimeOfDay != EndTimeOfDay && IsWithin(WeekdayOf(time), StartDayOfWeek, EndDayOfWeek)
           && IsWithin(TimeOfDay(time), StartTimeOfDay, EndTimeOfDay - tick);
}

DateTime QuietTimeBucketSettings::EndAfter(DateTime time) const {
    const DateTime end = time - TimeOfDay(time) + EndTimeOfDay;
    return TimeOfDay(time) <= EndTimeOfDay ? end : end + day;
}

// The last one wins.  Null if the notification may come as it is.
static const QuietTimeBucketSettings* FindBucket(const LocalNotification& notification,
                                                 const std::vector<QuietTimeBucketSettings>& buckets) {
    if (notification.IgnoreQuietTime) return nullptr;
    for (const auto& bucket : buckets | std::views::reverse)
        if (bucket.DoesTimeMatchQuietTime(notification.DeliveryTime)) return &bucket;
    return nullptr;
}

void KeepOutOfQuietTime(std::vector<LocalNotification>& notifications,
                        const std::vector<QuietTimeBucketSettings>& buckets) {
    std::map<const QuietTimeBucketSettings*, std::vector<LocalNotification>> postponed;
    std::erase_if(notifications, [&](const LocalNotification& notification) {
        const QuietTimeBucketSettings* bucket = FindBucket(notification, buckets);
        if (bucket && notification.TryToPostpone) postponed[bucket].push_back(notification);
        return bucket != nullptr;
    });
    for (auto& [bucket, queue] : postponed) {
        std::ranges::stable_sort(queue, std::greater(), &LocalNotification::QueuePriority);
        queue.resize(std::min(queue.size(), std::size_t(std::max(0, bucket->PostponementQueueMaxSize))));
        Duration wait{};
        for (LocalNotification& notification : queue) {
            notification.DeliveryTime = bucket->EndAfter(notification.DeliveryTime) + wait;
            wait += std::chrono::seconds(bucket->PostponementCooldownInSeconds);
            notifications.push_back(std::move(notification));
        }
    }
}
