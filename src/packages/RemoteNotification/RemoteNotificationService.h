#pragma once
#include "packages/services/ServiceManager.h"

class GMPlayerDevicesService;

// Whether the system lets the game post notifications, and whether it may still be asked to.
ENUM(PermissionStatus, NotRequested, Allowed, Denied, DeniedForGood, RequestPending, BlockedForApp);

// The push notification that has opened the game.
struct RemoteNotificationAttribution {
    std::string PackageId, PackageName, NotificationId, NotificationName;
    bool IsValid() const {
        return !PackageId.empty() && !PackageName.empty() && !NotificationId.empty() && !NotificationName.empty();
    }
};

// A store's push messages.  These are a desktop's: there are none, and nobody has to permit notifications.
class RemoteNotificationProvider : public Tracked {
public:
    Event<std::string> tokenReceived;
    virtual RemoteNotificationAttribution GetRemoteAttributionData() const { return {}; }
    virtual PermissionStatus PermissionToPost() const { return PermissionStatus::Allowed; }
    virtual Task<> RequestPermissionForNotifications() { co_return; }  // ends with the player's answer
};

// Tells the game's server where push messages reach this device, and answers for the permission of all notifications.
class RemoteNotificationService : public IService {
public:
    RemoteNotificationService(GMPlayerDevicesService& devices, RemoteNotificationProvider& provider);

    Event<std::string> OnDeviceTokenChanged;
    std::string DeviceToken;
    RemoteNotificationAttribution GetRemoteNotificationAttributionData() const {
        return provider.GetRemoteAttributionData();
    }
    bool HasNotificationPermission() const { return provider.PermissionToPost() == PermissionStatus::Allowed; }
    bool CanRequestNotificationPermission() const;  // the system would still show its dialog
    Task<> RequestPermissionForNotifications() { return provider.RequestPermissionForNotifications(); }

private:
    void OnTokenReceived(const std::string& token);

    GMPlayerDevicesService& devices;
    RemoteNotificationProvider& provider;
};
