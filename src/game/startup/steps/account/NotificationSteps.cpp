// Notifications of this device, and the permission for them.
#include "game/account/AccountServices.h"
#include "game/analytics/AnalyticsService.h"
#include "game/analytics/SessionTracker.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/framework/application/AppLifecycle.h"
#include "game/framework/signals/IUserPropertyProvider.h"
#include "game/menu/HomeServices.h"
#include "game/platform/notifications/LocalNotificationServiceInitialiser.h"
#include "game/platform/notifications/NotificationBuilders.h"
#include "game/platform/notifications/NotificationPreference.h"
#include "game/platform/notifications/NotificationUserProperties.h"
#include "game/platform/notifications/NotificationsReminderFlow.h"
#include "game/platform/notifications/StartNotification.h"
#include "game/startup/routine/Startup.h"
#include "packages/MobileNotificationService/DesktopNotificationPlatform.h"
#include "packages/TimeService/ITimeProvider.h"
#include "packages/gamemanager/GameManagerService.h"

STARTUP_STEP(IntegrateRemoteNotificationsService) {
    startup.MakeService<RemoteNotificationService>(startup.Get<GameManagerService>().PlayerDevicesService,
                                                   startup.Make<RemoteNotificationProvider>());
}

STARTUP_STEP(IntegrateLocalNotifications) {
    // The real time is the default; a clock given in the setup takes its place. The lambda holds
    // its own Ref to that clock, because the name ends with the if.
    std::function<DateTime()> wallClock = DateTime::WallClockNow;
    if (Ref<ITimeProvider> clock = startup.setup.clock) wallClock = [clock] { return clock->UtcNow(); };
    auto& service =
        startup.MakeService<LocalNotificationService>(startup.Make<DesktopNotificationPlatform>("Brevlin"), wallClock);
    // The stored value says that notifications are off, hence the negation. It is read at each
    // question, so a change in the settings counts at once.
    service.isWanted = [] { return !LocalSaveData::NotificationsOff.Get(); };
    AppLifecycle::GetInstance().OnApplicationFocusStateChanged.Add(&service,
                                                                   &LocalNotificationService::OnApplicationFocus);
    auto& analytics = startup.Get<AnalyticsService>();
    analytics.AddUserPropertyProvider(
        startup.Make<NotificationUserProperties>(startup.Get<RemoteNotificationService>()));
    // Both payloads are fetched only when analytics asks for them, so what arrives after this step
    // is still included.
    analytics.sources.startNotification = [&startup] {
        return StartNotificationProperties(
            startup.Get<LocalNotificationService>().GetStartupNotificationPayload(),
            startup.Get<RemoteNotificationService>().GetRemoteNotificationAttributionData());
    };
}

STARTUP_STEP(CreateLocalNotificationServiceInitialiser) {
    auto& service = startup.Get<LocalNotificationService>();
    auto& settings = *Project().GlobalRemoteSettingsProvider;
    // The lives controller is handed over at once and must exist by now. The session tracker of
    // the second builder is looked up at each call and may be made later.
    service.AddFactory(
        startup.Make<LivesLocalNotificationsBuilder>(settings, startup.Get<PlayerLivesController>(), service));
    service.AddFactory(startup.Make<RetentionLocalNotificationsBuilder>(
        settings, [&startup] { return startup.Get<SessionTracker>().Current(); }, service));
    // Made last, after both factories have been added; its work begins only with Init in the next
    // step.
    startup.Make<LocalNotificationServiceInitialiser>(service, startup.Get<DesktopNotificationPlatform>(), settings);
}

// Needs the initialiser from the step before and the AccountServices made in CreateGdprService.
STARTUP_STEP(InitLocalNotifications) {
    startup.Get<LocalNotificationServiceInitialiser>().Init();
    // The switch shows the opposite of the stored value: turning it on stores false, turning it
    // off stores true. Unlike the vibration switch, it gives no third function that tells whether
    // the device can do it.
    AccountServices::Current().settingsSwitches["notifications"] = {
        [] { return !LocalSaveData::NotificationsOff.Get(); },
        [](bool isOn) { LocalSaveData::SetNotificationsOff(!isOn); }};
}

STARTUP_STEP(AddQJNotificationsSettingsProvider) {
    auto& reminders =
        startup.Make<QJNotificationsSettingsProvider>(*Project().GlobalRemoteSettingsProvider, *Project().Player);
    // Each run of the home flow gets a new reminder flow, and the services are looked up at that
    // moment. The lambda refers to startup and to the provider above, so both must live as long as
    // this entry.
    HomeServices::Current().steps.Add(HomeFlowTypes::eNotificationsReminderFlow, [&](IHomeScreenContext&) {
        return std::make_shared<NotificationsReminderFlow>(NotificationServices{
            startup.Get<LocalNotificationService>(), startup.Get<RemoteNotificationService>(), reminders});
    });
}
