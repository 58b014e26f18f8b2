#pragma once
#include "base/Base.h"

// A notification that is being prepared.
struct LocalNotification {
    static constexpr auto normalChannel = "game_normal_channel";  // for whatever has none of its own
    std::string Channel, Title, Body;
    std::string Icon;           // a name that the desktop knows, or empty
    std::string Payload;        // what analytics learn when it brings the player back
    DateTime DeliveryTime;      // by the clock on the device's wall, as quiet hours are
    Duration RepeatInterval{};  // 0: it comes once
    int RepetitionCount = 0;    // after the first time
    bool IgnoreQuietTime = false;
    bool TryToPostpone = false;  // to the end of the quiet hours, instead of dropping it
    int QueuePriority = 0;       // the higher one stays where two come too close
};

// A kind of notification, with its manners.
struct NotificationChannel {
    std::string Id;
    bool IsSilent = false;
};

class INotificationBuilder : public Tracked {
public:
    virtual std::vector<LocalNotification> BuildNotifications() = 0;
};

// What the device does with notifications.
class ILocalNotificationPlatform : public Tracked {
public:
    virtual void AddNotificationChannel(NotificationChannel channel) = 0;
    virtual void RemoveAllNotificationChannels() = 0;
    virtual void ScheduleNotification(LocalNotification notification) = 0;
    virtual void CancelAllScheduledNotifications() = 0;
    virtual void DismissAllDisplayedNotifications() = 0;
    virtual std::string GetStartupNotificationPayload() const { return ""; }  // of the one that opened the game
    virtual void HandleUpdate(DateTime /*wallClock*/) {}                      // each frame
};
