/*
 * Carries the notification settings over to the service and the platform, once at Init and again
 * at every update of the remote settings. The constructor only subscribes, so Init must be called
 * for the first values to arrive. Each run replaces the quiet times and the channels as a whole.
 */
#include "LocalNotificationServiceInitialiser.h"

#include "LocalNotificationServiceSettingsModel.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

LocalNotificationServiceInitialiser::LocalNotificationServiceInitialiser(LocalNotificationService& service,
                                                                         ILocalNotificationPlatform& platform,
                                                                         GlobalRemoteSettingsProvider& settings)
    : service(service),
      platform(platform),
      settings(settings) {
    // The parameter hides the member of the same name, which is const; the subscription goes
    // through the parameter.
    settings.OnRemoteSettingsUpdated.Add(this, &LocalNotificationServiceInitialiser::OnRemoteSettingsUpdated);
}

void LocalNotificationServiceInitialiser::OnRemoteSettingsUpdated() {
    const auto model = settings.GetDataModelCopy<LocalNotificationServiceSettingsModel>();
    service.Enable = model.Enable;
    service.MinTimeBetweenNotifications = model.MinTimeBetweenNotifications.duration;
    service.MinTimeFromAppBackground = model.MinTimeFromAppBackground.duration;
    service.PrintDebug = model.DebugPrints;

    // Without this, every update would add the buckets once more: two updates with three buckets
    // would leave six.
    service.QuietTimeBuckets.clear();
    // Buckets without a name are skipped, but a disabled one is passed on with its switch. The
    // days become plain numbers, from Sunday as 0 to Saturday as 6.
    for (const QuietTimeBucketSettingsModel& bucket : model.QuietTimeBuckets)
        if (bucket.IsValid())
            service.QuietTimeBuckets.push_back({.StartDayOfWeek = int(bucket.StartDayOfWeek),
                                                .EndDayOfWeek = int(bucket.EndDayOfWeek),
                                                .StartTimeOfDay = bucket.StartTimeOfDay.duration,
                                                .EndTimeOfDay = bucket.EndTimeOfDay.duration,
                                                .PostponementQueueMaxSize = bucket.PostponementQueueMaxSize,
                                                .PostponementCooldownInSeconds = bucket.PostponementCooldownInSeconds,
                                                .Name = bucket.Name,
                                                .Enable = bucket.Enable});

    // Clears the platform's channels before the new ones are added, so one that the settings have
    // dropped doesn't stay behind.
    platform.RemoveAllNotificationChannels();
    // Silence follows from the order of the styles: None (0) and NoSound (2) are silent, Default
    // (3) and Popup (4) are not.
    for (const NotificationChannelSettingsModel& channel : model.NotificationChannels)
        if (channel.IsValid())
            platform.AddNotificationChannel(
                {.Id = channel.Id, .IsSilent = channel.Style <= NotificationStyle::NoSound});
}
