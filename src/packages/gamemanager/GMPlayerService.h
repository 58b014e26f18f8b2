/*
 * Thin wrappers that turn player and device operations into routes of a shared ServiceBase. Login
 * data and associations are passed in by the caller, while the device's id and secret come from
 * the AuthData in the data store.
 */
#pragma once
#include "GmTypes.h"
#include "ServiceBase.h"

class DataStoreManager;

std::string UtcOffsetText();  // the device's: "+01:00"

class GMPlayerService {
public:
    explicit GMPlayerService(Ref<ServiceBase> serviceBase) : serviceBase(serviceBase) {}

    Task<ResponseLinks> Login(LoginRequestModel data);
    // Like GetPlayer, this names just a route key and passes no URL or body of its own.
    Task<ResponseLinks> PutNewSession() { return serviceBase->PerformManagedRoute(RouteKeys::PutNewSession); }
    Task<ResponseLinks> GetPlayer() { return serviceBase->PerformManagedRoute(RouteKeys::GetPlayer); }
    Task<SimpleResponse> AssociatePlayer(std::string currentPlayerId, std::string playerIdToAssociate);

private:
    Ref<ServiceBase> serviceBase;
};

// Tells the server where push notifications reach this device.
class GMPlayerDevicesService {
public:
    GMPlayerDevicesService(Ref<ServiceBase> gmService, Ref<IOnlineAuthenticator> onlineAuthenticator,
                           Ref<DataStoreManager> dataStoreManager)
        : gmService(gmService),
          onlineAuthenticator(onlineAuthenticator),
          dataStoreManager(dataStoreManager) {}

    void PutDeviceNotificationToken(const std::string& token);  // at once when online, else after the next connection

    // Holds the last token passed to PutDeviceNotificationToken, whether or not a request
    // followed; empty until the first call.
    std::string RemoteNotificationsToken;

private:
    Ref<ServiceBase> gmService;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
    Ref<DataStoreManager> dataStoreManager;
};
