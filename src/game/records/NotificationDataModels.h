/*
 * Holds the content and timing of local notifications. The base model carries texts, icons and
 * channel, with the settings for quiet time and repetition nested in it, and
 * TimeSpanNotificationDataModel adds the delay before delivery.
 */
#pragma once
#include "TimeSpan.h"

struct QuietTimeNotificationSettings {
    bool IgnoreQuietTime = false, TryToPostpone = false;
    int QueuePriority = 0;  // the higher one wins where notifications compete

    void Describe(Fields& fields) {
        fields("IgnoreQuietTime", IgnoreQuietTime);
        fields("TryToPostpone", TryToPostpone);
        fields("QueuePriority", QueuePriority);
    }
};

struct RepeatingNotificationSettings {
    TimeSpan RepeatInterval;
    int RepetitionCount = 0;

    void Describe(Fields& fields) {
        fields("RepeatInterval", RepeatInterval);
        fields("RepetitionCount", RepetitionCount);
    }
};

// What a local notification says.
struct BaseNotificationDataModel {
    std::string Title, FallbackTitle, Body, FallbackBody;
    std::string SmallIcon, BigIcon, Channel;
    QuietTimeNotificationSettings QuietTimeSettings;
    RepeatingNotificationSettings RepetitionSettings;

    // The fallback texts don't stand in here: a model with only a FallbackTitle is not valid.
    // Icons aren't checked.
    bool IsValid() const { return !Title.empty() && !Body.empty() && !Channel.empty(); }
    void Describe(Fields& fields) {
        fields("Title", Title);
        fields("FallbackTitle", FallbackTitle);
        fields("Body", Body);
        fields("FallbackBody", FallbackBody);
        fields("SmallIcon", SmallIcon);
        fields("BigIcon", BigIcon);
        fields("Channel", Channel);
        fields("QuietTimeSettings", QuietTimeSettings);
        fields("RepetitionSettings", RepetitionSettings);
    }
};

// The member has the same name as its type, hence the leading colons in its declaration.
struct TimeSpanNotificationDataModel : BaseNotificationDataModel {
    ::TimeSpan TimeSpan;  // from scheduling to delivery
    void Describe(Fields& fields) {
        // Without this call, the fields of the base would be missing from the description.
        BaseNotificationDataModel::Describe(fields);
        fields("TimeSpan", TimeSpan);
    }
};
