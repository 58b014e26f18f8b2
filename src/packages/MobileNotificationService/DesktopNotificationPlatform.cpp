/*
 * Holds scheduled notifications until their time has come and then shows them through libnotify.
 * HandleUpdate finds the due ones, Show looks up their channel, and TellDesktop passes the work to
 * a worker thread. Each call waits for the one before it, so the list of displayed notifications
 * needs no lock and a dismissal can't overtake an earlier Show.
 */
#include "DesktopNotificationPlatform.h"

#include <libnotify/notify.h>

// The calls come one after the other, on worker threads.
struct DesktopNotificationPlatform::Desktop {
    const std::string applicationName;
    std::vector<NotifyNotification*> displayed;

    void Show(const LocalNotification& notification, bool isSilent) {
        // Done at the first notification, and thus on the worker as well.
        if (!notify_is_initted()) notify_init(applicationName.c_str());
        NotifyNotification* shown =
            notify_notification_new(notification.Title.c_str(), notification.Body.c_str(), notification.Icon.c_str());
        notify_notification_set_hint(shown, "suppress-sound", g_variant_new_boolean(isSilent));
        GError* error = nullptr;
        // The reference is kept, as CloseAll needs it to close the notification and then gives it
        // up. After a failure it is given up below, together with the error.
        if (notify_notification_show(shown, &error)) return displayed.push_back(shown);
        LogOnce(LogLevel::Warn, fmt::format("This desktop shows no notifications: {}", error->message));
        g_error_free(error);
        g_object_unref(shown);
    }

    void CloseAll() {
        // The exchange empties the list first, so no released pointer stays in it.
        for (NotifyNotification* shown : std::exchange(displayed, {})) {
            notify_notification_close(shown, nullptr);  // the player may have closed it already
            g_object_unref(shown);
        }
    }
};

DesktopNotificationPlatform::DesktopNotificationPlatform(std::string applicationName)
    : desktop(std::make_shared<Desktop>(std::move(applicationName))) {}

DesktopNotificationPlatform::~DesktopNotificationPlatform() = default;

Task<> DesktopNotificationPlatform::TellDesktop(Task<> before, std::function<void(Desktop&)> tell) {
    if (!before.IsEnded()) co_await before;
    // The work holds its own share of the Desktop, which therefore lives until the work is done.
    co_await RunOnWorker([tell, desktop = desktop] { tell(*desktop); });
}

void DesktopNotificationPlatform::AddNotificationChannel(NotificationChannel channel) {
    // Registering an Id again replaces the older channel, so a search by Id has one answer.
    std::erase_if(channels, [&](const NotificationChannel& known) { return known.Id == channel.Id; });
    channels.push_back(std::move(channel));
}

void DesktopNotificationPlatform::Show(const LocalNotification& notification) {
    auto channel = std::ranges::find(channels, notification.Channel, &NotificationChannel::Id);
    if (channel == channels.end())
        Log(LogLevel::Warn, fmt::format("The channel '{}' has not been registered yet!", notification.Channel));
    // An unknown channel costs a warning, but the notification is still shown, with sound.
    const bool isSilent = channel != channels.end() && channel->IsSilent;
    // The lambda takes copies, since it may run after the caller's notification is gone. The
    // channels are read here, before the worker starts.
    lastCall = TellDesktop(lastCall, [=](Desktop& desktop) { desktop.Show(notification, isSilent); });
}

void DesktopNotificationPlatform::DismissAllDisplayedNotifications() {
    lastCall = TellDesktop(lastCall, &Desktop::CloseAll);
}

void DesktopNotificationPlatform::HandleUpdate(DateTime wallClock) {
    auto isDue = [&](const LocalNotification& each) { return each.DeliveryTime <= wallClock; };
    for (const LocalNotification& notification : scheduled)
        if (isDue(notification)) Show(notification);
    // The same test with the same time removes just those that were shown above.
    std::erase_if(scheduled, isDue);
}
