/*
 * Turns a start payload and the attribution of a push into analytics properties, where a valid
 * push wins over the payload.
 */
#include "StartNotification.h"

#include "NotificationBuilders.h"

Json StartNotificationProperties(const std::string& payload, const RemoteNotificationAttribution& push) {
    LocalNotificationPayload local = {.Context = "", .NotificationType = ""};
    try {
        // Reading may fail after one field is filled, so the catch resets both and no half-read
        // payload is reported.
        if (!payload.empty()) FromJson(ParseJson(payload), local);
    } catch (const DataError&) { local = {.Context = "", .NotificationType = ""}; }
    const bool isPush = push.IsValid();
    return {{"notif_context", isPush ? "push" : local.Context},
            {"notif_type", isPush ? "push" : local.NotificationType},
            {"package_name", push.PackageName},
            {"package_id", push.PackageId},
            {"notification_name", push.NotificationName},
            {"notification_id", push.NotificationId}};
}
