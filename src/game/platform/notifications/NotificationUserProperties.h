/*
 * Gives analytics the property notif_allowed, which is asked of the remote service at every call
 * and so follows a change of the permission.
 */
#pragma once
#include "game/framework/signals/IUserPropertyProvider.h"
#include "packages/RemoteNotification/RemoteNotificationService.h"

// What analytics know of the permission for notifications.
struct NotificationUserProperties : IUserPropertyProvider {
    explicit NotificationUserProperties(const RemoteNotificationService& remote) : remote(remote) {}
    Json GetUserProperties() const override { return {{"notif_allowed", remote.HasNotificationPermission()}}; }
    // Only a reference, so the service must outlive this provider.
    const RemoteNotificationService& remote;
};
