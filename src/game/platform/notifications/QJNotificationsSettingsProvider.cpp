/*
 * Decides from the player's level, the clock and the last reminder whether another one is due,
 * with limits read afresh from the remote settings on each call.
 */
#include "QJNotificationsSettingsProvider.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

LocalNotificationsSettingsModel QJNotificationsSettingsProvider::Model() const {
    return settings.GetDataModelCopy<LocalNotificationsSettingsModel>();
}

bool QJNotificationsSettingsProvider::IsReminderDue() const {
    const auto model = Model();
    const PlayerBehaviour& behaviour = *player.Model<PlayerBehaviour>();
    // At exactly this level the answer is yes, whatever the cooldown says.
    if (player.ReachedLevel() == model.FirstNotificationReminderLevel) return true;
    // Despite its name the field holds the moment of the last reminder, so adding a duration gives
    // the end of the wait.
    const DateTime endOfCooldown =
        behaviour.TimeSinceNotificationReminder + model.FirstNotificationReminderCooldown.duration;
    return (behaviour.HasSeenFirstReminder && TimeUtils::GetDateTimeUtcNow() >= endOfCooldown)
           || IsRepeatedReminderDue();
}

bool QJNotificationsSettingsProvider::IsRepeatedReminderDue() const {
    const auto model = Model();
    const PlayerBehaviour& behaviour = *player.Model<PlayerBehaviour>();
    if (player.ReachedLevel() < model.FirstNotificationReminderLevel) return false;
    // Levels or time, either is enough: last seen at index 20 with a spacing of 10, it is due from
    // index 30, or earlier once the time is up.
    return player.Models.GetFurthestUnlockedLevelIndex()
               >= behaviour.LastLevelNotificationsReminderSeen + model.LevelSinceNotificationReminder
           || TimeUtils::GetDateTimeUtcNow()
                  >= behaviour.TimeSinceNotificationReminder + model.TimeSinceNotificationReminder.duration;
}

void QJNotificationsSettingsProvider::SetReminderSeen() {
    PlayerBehaviour& behaviour = *player.Model<PlayerBehaviour>();
    // Index and moment are set together, since both waits start anew from here.
    behaviour.LastLevelNotificationsReminderSeen = player.Models.GetFurthestUnlockedLevelIndex();
    behaviour.TimeSinceNotificationReminder = TimeUtils::GetDateTimeUtcNow();
    behaviour.HasSeenFirstReminder = true;
}
