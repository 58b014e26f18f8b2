/*
 * Passes each push token from the provider on to the device service and then to subscribers, and
 * derives from the provider's status whether asking for permission makes sense.
 */
#include "RemoteNotificationService.h"

#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/gamemanager/GMPlayerService.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.RemoteNotification.RemoteNotificationService");

RemoteNotificationService::RemoteNotificationService(GMPlayerDevicesService& devices,
                                                     RemoteNotificationProvider& provider)
    : devices(devices),
      provider(provider) {
    provider.tokenReceived.Add(this, &RemoteNotificationService::OnTokenReceived);
}

void RemoteNotificationService::OnTokenReceived(const std::string& token) {
    debug.Info("[RemoteNotificationService] Remote notifications token received");  // which is secret
    // Stored before the event, so that a listener who reads the field finds the new token.
    DeviceToken = token;
    devices.PutDeviceNotificationToken(token);
    OnDeviceTokenChanged.Raise(token);
}

bool RemoteNotificationService::CanRequestNotificationPermission() const {
    using enum PermissionStatus;
    const PermissionStatus status = provider.PermissionToPost();
    // That leaves NotRequested, Denied and BlockedForApp.
    return status != Allowed && status != DeniedForGood && status != RequestPending;
}
