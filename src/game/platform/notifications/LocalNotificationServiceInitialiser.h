#pragma once
#include "packages/MobileNotificationService/LocalNotificationService.h"

class GlobalRemoteSettingsProvider;

// Keeps the switches, the channels and the quiet hours of the notifications equal to the settings.
class LocalNotificationServiceInitialiser : public Tracked {
public:
    LocalNotificationServiceInitialiser(LocalNotificationService& service, ILocalNotificationPlatform& platform,
                                        GlobalRemoteSettingsProvider& settings);
    void Init() { OnRemoteSettingsUpdated(); }

private:
    void OnRemoteSettingsUpdated();

    LocalNotificationService& service;
    ILocalNotificationPlatform& platform;
    const GlobalRemoteSettingsProvider& settings;
};
