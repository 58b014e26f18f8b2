/*
 * Turns the settings' texts into notifications that are ready to be scheduled. Each builder reads
 * the settings anew whenever it is asked, works out the times in the game's clock, and leaves the
 * localising and the change of clock to MakeNotification. An empty list means that there is
 * nothing to announce.
 */
#include "NotificationBuilders.h"

#include "LocalNotificationsSettingsModel.h"
#include "base/RandomNumberProvider.h"
#include "game/economy/lives/PlayerLivesController.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/time/TimeUtils.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

LocalNotification MakeNotification(const BaseNotificationDataModel& model, const std::string& context, DateTime time,
                                   const LocalNotificationService& service) {
    using LocalisationUtils::GetLocalisedTextFromKey;
    // The delivery time keeps its distance from now but moves to the device's clock. If the game
    // says 12:00 and the device 12:05, a notification for 13:00 is delivered at 13:05 on the
    // device.
    return {.Channel = model.Channel,
            .Title = GetLocalisedTextFromKey(model.Title),
            .Body = GetLocalisedTextFromKey(model.Body),
            .Icon = model.SmallIcon,
            .Payload = ToJson(LocalNotificationPayload{context}).dump(),
            .DeliveryTime = service.WallClockNow() + (time - TimeUtils::GetDateTimeUtcNow()),
            .RepeatInterval = model.RepetitionSettings.RepeatInterval.duration,
            .RepetitionCount = model.RepetitionSettings.RepetitionCount,
            .IgnoreQuietTime = model.QuietTimeSettings.IgnoreQuietTime,
            .TryToPostpone = model.QuietTimeSettings.TryToPostpone,
            .QueuePriority = model.QuietTimeSettings.QueuePriority};
}

std::vector<LocalNotification> LivesLocalNotificationsBuilder::BuildNotifications() {
    const auto texts = settings.GetDataModelCopy<LocalNotificationsSettingsModel>().LivesRefillNotifications;
    const std::optional<DateTime> refill = lives.TryGetTimeOfLivesRefill();
    // An empty list must leave here, as there would be no index to draw from it.
    if (texts.empty() || !refill) return {};
    const int chosen = RandomNumberProvider().Next(int(texts.size()));
    return {MakeNotification(texts[chosen], "lives", *refill, service)};
}

std::vector<LocalNotification> RetentionLocalNotificationsBuilder::BuildNotifications() {
    std::vector<LocalNotification> reminders;
    const SessionData session = currentSession();
    if (session.SessionNumber == 0) return reminders;  // there is no save yet
    // The range is a member of the temporary copy, which therefore lives until the loop ends.
    // Times that have passed are left out: for a session begun at 10:00 with spans of one and 24
    // hours, a build at 12:00 gives only the second.
    for (const TimeSpanNotificationDataModel& model :
         settings.GetDataModelCopy<LocalNotificationsSettingsModel>().GenericRetentionNotifications)
        if (DateTime time = session.StartTime + model.TimeSpan.duration; time > TimeUtils::GetDateTimeUtcNow())
            reminders.push_back(MakeNotification(model, "retention", time, service));
    // Still the earliest first, as the settings were sorted by time span.
    return reminders;
}
