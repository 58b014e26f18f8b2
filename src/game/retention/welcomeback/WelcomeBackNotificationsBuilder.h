#pragma once
#include "WelcomeBackGiftController.h"
#include "game/platform/notifications/NotificationBuilders.h"

// "A gift is waiting": some days after the player has left.
class WelcomeBackNotificationsBuilder : public INotificationBuilder {
public:
    WelcomeBackNotificationsBuilder(const WelcomeBackGiftController& gifts, const LocalNotificationService& service)
        : gifts(gifts),
          service(service) {}
    std::vector<LocalNotification> BuildNotifications() override {
        std::vector<LocalNotification> reminders;
        if (gifts.QualifiesForGifts())
            for (const TimeSpanNotificationDataModel& model : gifts.Settings().Notifications)
                reminders.push_back(MakeNotification(
                    model, "welcomeBackGift", TimeUtils::GetDateTimeUtcNow() + model.TimeSpan.duration, service));
        return reminders;
    }

private:
    const WelcomeBackGiftController& gifts;
    const LocalNotificationService& service;
};
