#pragma once
#include "LocalNotification.h"

// Hours in which notifications are held back, on certain days of the week: from 0, a Sunday, to 6.  A span may run over
// the end of the week, and over midnight.
struct QuietTimeBucketSettings {
    int StartDayOfWeek = 0, EndDayOfWeek = 0;
    Duration StartTimeOfDay{}, EndTimeOfDay{};
    int PostponementQueueMaxSize = 0;  // the others are dropped
    int PostponementCooldownInSeconds = 0;
    std::string Name;
    bool Enable = false;

    bool DoesTimeMatchQuietTime(DateTime time) const;
    DateTime EndAfter(DateTime time) const;  // which lies in it
};

// Hears what becomes of a notification, and why.
using NotificationTrace = std::function<void(const char* fate, const LocalNotification&)>;

using NotificationsInQuietTime = std::map<const QuietTimeBucketSettings*, std::vector<LocalNotification>>;

// Takes out what would come in quiet hours, and returns what of it may be postponed.
NotificationsInQuietTime FilterNotificationsDuringQuietTime(std::vector<LocalNotification>& notifications,
                                                            const std::vector<QuietTimeBucketSettings>& buckets,
                                                            const NotificationTrace& trace);
// Puts those back at the end of their hours, the most urgent first.
void PostponeNotificationsInQuietTime(std::vector<LocalNotification>& notifications, NotificationsInQuietTime postponed,
                                      const NotificationTrace& trace);
