#pragma once
#include "game/records/NotificationDataModels.h"
#include "game/save/models/player/SessionDataModel.h"
#include "packages/MobileNotificationService/LocalNotificationService.h"

class GlobalRemoteSettingsProvider;
class PlayerLivesController;

// Travels with a notification.  Analytics read it when the notification opens the game.
struct LocalNotificationPayload {
    std::string Context;
    std::string NotificationType = "local";
    void Describe(Fields& fields) {
        fields("Context", Context);
        fields("NotificationType", NotificationType);
    }
};

// Makes a notification of what the settings say.  The time is the game's, which may differ from the device's.
LocalNotification MakeNotification(const BaseNotificationDataModel& model, const std::string& context, DateTime time,
                                   const LocalNotificationService& service);

// "Your lives are full", in one of several ways.
class LivesLocalNotificationsBuilder : public INotificationBuilder {
public:
    LivesLocalNotificationsBuilder(const GlobalRemoteSettingsProvider& settings, const PlayerLivesController& lives,
                                   const LocalNotificationService& service)
        : settings(settings),
          lives(lives),
          service(service) {}
    std::vector<LocalNotification> BuildNotifications() override;

private:
    const GlobalRemoteSettingsProvider& settings;
    const PlayerLivesController& lives;
    const LocalNotificationService& service;
};

// Reminders for a player who stays away, counted from the beginning of his last session.
class RetentionLocalNotificationsBuilder : public INotificationBuilder {
public:
    RetentionLocalNotificationsBuilder(const GlobalRemoteSettingsProvider& settings,
                                       std::function<SessionData()> currentSession,
                                       const LocalNotificationService& service)
        : settings(settings),
          currentSession(std::move(currentSession)),
          service(service) {}
    std::vector<LocalNotification> BuildNotifications() override;

private:
    const GlobalRemoteSettingsProvider& settings;
    const std::function<SessionData()> currentSession;
    const LocalNotificationService& service;
};
