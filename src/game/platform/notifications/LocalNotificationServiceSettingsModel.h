/*
 * Describes the settings that LocalNotificationServiceInitialiser applies: the switches, the
 * minimum times, the quiet times and the channels. Reading them filters nothing; the two nested
 * types only offer IsValid, and the initialiser leaves out the entries that fail it.
 */
#pragma once
#include "game/records/TimeSpan.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// The order matters, as the days are handed to the service as numbers that count from Sunday.
ENUM(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday);
// The values must keep rising from silent to loud, because the initialiser compares them with
// NoSound.
ENUM(NotificationStyle, None = 0, NoSound = 2, Default = 3, Popup = 4);
ENUM(LockScreenPrivacyMode, Secret = -1, Private = -1000, Public = 1);

// A time in which notifications are held back.
struct QuietTimeBucketSettingsModel {
    // Start and end both begin as Sunday, so a bucket that sets no days starts and ends on the
    // same one.
    DayOfWeek StartDayOfWeek = DayOfWeek::Sunday, EndDayOfWeek = DayOfWeek::Sunday;
    TimeSpan StartTimeOfDay, EndTimeOfDay;
    int PostponementQueueMaxSize = 0, PostponementCooldownInSeconds = 0;
    std::string Name;
    bool Enable = false;

    // Only the name is required. Days, times and queue sizes are not checked, so a bucket with
    // equal start and end passes too.
    bool IsValid() const { return !Name.empty(); }
    void Describe(Fields& fields) {
        fields("StartDayOfWeek", StartDayOfWeek);
        fields("EndDayOfWeek", EndDayOfWeek);
        fields("StartTimeOfDay", StartTimeOfDay);
        fields("EndTimeOfDay", EndTimeOfDay);
        fields("PostponementQueueMaxSize", PostponementQueueMaxSize);
        fields("PostponementCooldownInSeconds", PostponementCooldownInSeconds);
        fields("Name", Name);
        fields("Enable", Enable);
    }
};

// One channel to which notifications can belong. Its Id is what reaches the platform as the
// channel's identity; the texts are keys and not yet localised.
struct NotificationChannelSettingsModel {
    std::string Id;
    std::string Name, Description;  // text keys
    bool ShowsBadge = false, ShowLights = false, Vibrates = false, HighPriority = false;
    // None is below NoSound, so a channel that keeps this default is silent.
    NotificationStyle Style = NotificationStyle::None;
    LockScreenPrivacyMode LockScreenPrivacy = LockScreenPrivacyMode::Secret;

    // A channel can do without a name or description, but not without an Id.
    bool IsValid() const { return !Id.empty(); }
    void Describe(Fields& fields) {
        fields("Id", Id);
        fields("Name", Name);
        fields("Description", Description);
        fields("ShowsBadge", ShowsBadge);
        fields("ShowLights", ShowLights);
        fields("Vibrates", Vibrates);
        fields("HighPriority", HighPriority);
        fields("Style", Style);
        fields("LockScreenPrivacy", LockScreenPrivacy);
    }
};

struct LocalNotificationServiceSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.local-notification-service-settings-model.v2";
    TimeSpan MinTimeFromAppBackground, MinTimeBetweenNotifications;
    // Notifications stay off until the settings switch them on.
    bool Enable = false, DebugPrints = false;
    // Both lists may still contain invalid entries, so whoever reads them has to call IsValid.
    std::vector<QuietTimeBucketSettingsModel> QuietTimeBuckets;
    std::vector<NotificationChannelSettingsModel> NotificationChannels;

    // The names on the left are those of the data and must not change along with a member.
    void Describe(Fields& fields) override {
        fields("MinTimeFromAppBackground", MinTimeFromAppBackground);
        fields("MinTimeBetweenNotifications", MinTimeBetweenNotifications);
        fields("Enable", Enable);
        fields("DebugPrints", DebugPrints);
        fields("QuietTimeBuckets", QuietTimeBuckets);
        fields("NotificationChannels", NotificationChannels);
    }
};
