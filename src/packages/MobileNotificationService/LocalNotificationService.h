#pragma once
#include "QuietTime.h"
#include "packages/services/ServiceManager.h"

// Calls the player back while he is away.  When the game loses the focus, its builders say what there will be to tell;
// what comes in quiet hours, too early or too close to another is sorted out, and the rest is scheduled.  When the
// player is back, all is cancelled and taken off the screen.
class LocalNotificationService : public IService {
public:
    explicit LocalNotificationService(ILocalNotificationPlatform& platform,
                                      std::function<DateTime()> wallClock = DateTime::WallClockNow);

    void AddFactory(INotificationBuilder& builder) { builders.push_back(&builder); }
    void OnApplicationFocus(bool hasFocus);
    void AddNotificationChannel(NotificationChannel channel) { platform.AddNotificationChannel(std::move(channel)); }
    void ScheduleNotification(LocalNotification notification) {  // past all rules
        platform.ScheduleNotification(std::move(notification));
    }
    std::string GetStartupNotificationPayload() const { return platform.GetStartupNotificationPayload(); }
    DateTime WallClockNow() const { return wallClock(); }
    void HandleUpdate(float) override { platform.HandleUpdate(wallClock()); }

    // ---- Settings.  Nothing is scheduled unless both the makers and the player want it ----
    bool Enable = false;
    std::function<bool()> isWanted = [] { return true; };
    bool IsEnabled() const { return Enable && isWanted(); }
    Duration MinTimeFromAppBackground{}, MinTimeBetweenNotifications{};
    std::vector<QuietTimeBucketSettings> QuietTimeBuckets;
    bool PrintDebug = false;  // the log tells what becomes of each notification

    std::vector<LocalNotification> Plan();  // what would be scheduled now, in order of delivery

private:
    std::vector<LocalNotification> Gather();
    void CleanUpNotificationList(std::vector<LocalNotification>& notifications) const;
    void TraceStep(const char* step) const;
    void Trace(const char* fate, const LocalNotification& notification) const;
    void TraceTooClose(const LocalNotification& removed, const LocalNotification& kept) const;

    ILocalNotificationPlatform& platform;
    const std::function<DateTime()> wallClock;
    std::vector<Ref<INotificationBuilder>> builders;
};
