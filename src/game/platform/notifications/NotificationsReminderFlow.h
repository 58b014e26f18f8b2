#pragma once
#include "QJNotificationsSettingsProvider.h"
#include "game/framework/Flow.h"
#include "packages/MobileNotificationService/LocalNotificationService.h"
#include "packages/RemoteNotification/RemoteNotificationService.h"

class NotificationsInfoPopup;

struct NotificationServices {
    LocalNotificationService& local;
    RemoteNotificationService& remote;
    QJNotificationsSettingsProvider& reminders;
};

// What the popup about notifications does.  However it closes, the reminder counts as seen.
class NotificationsInfoPopupPresenter : public Tracked {
public:
    NotificationsInfoPopupPresenter(const NotificationServices& services, NotificationsInfoPopup& view,
                                    std::string context);

private:
    Task<> OnAcceptPressed();
    void OnPopupClosed();

    const NotificationServices services;
    NotificationsInfoPopup& view;
    const std::string context;
};

// The step of the home screen that reminds players who have no notifications.
class NotificationsReminderFlow : public Flow {
public:
    explicit NotificationsReminderFlow(const NotificationServices& services) : services(services) {}
    std::string GetFlowName() const override { return "NotificationsReminderFlow"; }
    Routine Run() override;

private:
    const NotificationServices services;
};
