#pragma once
#include "LocalNotification.h"

// Notifications on a Linux desktop.  It has no scheduler, so they wait here, and none come after the game has ended.
class DesktopNotificationPlatform : public ILocalNotificationPlatform {
public:
    explicit DesktopNotificationPlatform(std::string applicationName);
    ~DesktopNotificationPlatform() override;

    void AddNotificationChannel(NotificationChannel channel) override;
    void RemoveAllNotificationChannels() override { channels.clear(); }
    void ScheduleNotification(LocalNotification notification) override { scheduled.push_back(std::move(notification)); }
    void CancelAllScheduledNotifications() override { scheduled.clear(); }
    void DismissAllDisplayedNotifications() override;
    void HandleUpdate(DateTime wallClock) override;
    void Show(const LocalNotification& notification);

private:
    struct Desktop;
    Task<> TellDesktop(Task<> before, std::function<void(Desktop&)> tell);

    std::vector<NotificationChannel> channels;
    std::vector<LocalNotification> scheduled;
    const std::shared_ptr<Desktop> desktop;
    Task<> lastCall;  // to the desktop, which may be slow to answer
};
