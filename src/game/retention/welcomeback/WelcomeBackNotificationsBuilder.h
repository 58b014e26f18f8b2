/*
 * Turns the notifications in the gift settings into local reminders, provided that the gift
 * controller says the player qualifies. Otherwise the list is empty. The controller and the
 * service are held by reference and must outlive the builder.
 */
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
        if (!gifts.QualifiesForGifts()) return reminders;
        for (const TimeSpanNotificationDataModel& model : gifts.Settings().Notifications) {
            // The delay counts from the moment of building: a span of 48 hours built at 10:00 UTC
            // falls due at 10:00 UTC two days later.
            const DateTime time = TimeUtils::GetDateTimeUtcNow() + model.TimeSpan.duration;
            reminders.push_back(MakeNotification(model, "welcomeBackGift", time, service));
            reminders.back().Channel = LocalNotification::normalChannel;  // whatever the settings say
        }
        return reminders;
    }

private:
    const WelcomeBackGiftController& gifts;
    const LocalNotificationService& service;
};
