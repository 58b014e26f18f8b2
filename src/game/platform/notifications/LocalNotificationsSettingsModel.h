/*
 * Holds the texts from which the builders make local notifications, and the levels and times for
 * reminders about the permission. The builders take both lists as they are, without checks of
 * their own, and so rely on OnPostDeserialisation having run after the fields were filled.
 */
#pragma once
#include "game/records/NotificationDataModels.h"
#include "game/records/TimeSpan.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// What the notifications say, and when the player is reminded to allow them.  Reading drops invalid ones.
struct LocalNotificationsSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.local-notifications-settings-model.v2";
    std::vector<TimeSpanNotificationDataModel> GenericRetentionNotifications;  // the earliest first
    // These are alternatives, not a series: each build picks one at random.
    std::vector<BaseNotificationDataModel> LivesRefillNotifications;
    int LevelSinceNotificationReminder = 0;
    TimeSpan TimeSinceNotificationReminder;
    int FirstNotificationReminderLevel = 0;
    TimeSpan FirstNotificationReminderCooldown;

    // Lists that are filled in some other way are neither filtered nor sorted until this is
    // called.
    void OnPostDeserialisation() override;
    void Describe(Fields& fields) override {
        fields("GenericRetentionNotifications", GenericRetentionNotifications);
        fields("LivesRefillNotifications", LivesRefillNotifications);
        fields("LevelSinceNotificationReminder", LevelSinceNotificationReminder);
        fields("TimeSinceNotificationReminder", TimeSinceNotificationReminder);
        fields("FirstNotificationReminderLevel", FirstNotificationReminderLevel);
        fields("FirstNotificationReminderCooldown", FirstNotificationReminderCooldown);
    }
};
