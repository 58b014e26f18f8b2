/*
 * Holds the limits and intervals of the chat with their defaults, and wraps them in a settings
 * model with a key of its own.
 */
#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct ChatSettingsData {
    // SendingLimits refuses once the count is reached: with 10 the eleventh text within a minute,
    // with 3 the fourth equal one within an hour.
    int MaxMessagesPerMinute = 10, MaxSameMessagesPerHour = 3;
    int SocketSendQueuePollTimeMilliseconds = 100;  // for older builds: now a text leaves at once
    int ConnectTimeoutMilliSeconds = 5000;
    int ConnectionCountRefreshIntervalSeconds = 30;

    // The quoted names are independent of the members, so renaming a member must leave its text as
    // it is.
    void Describe(Fields& fields) {
        fields("MaxMessagesPerMinute", MaxMessagesPerMinute);
        fields("MaxSameMessagesPerHour", MaxSameMessagesPerHour);
        fields("SocketSendQueuePollTimeMilliseconds", SocketSendQueuePollTimeMilliseconds);
        fields("ConnectTimeoutMilliSeconds", ConnectTimeoutMilliSeconds);
        fields("ConnectionCountRefreshIntervalSeconds", ConnectionCountRefreshIntervalSeconds);
    }
};

struct ChatSettingsDataModel : GameSettingsDataModel {
    static constexpr auto key = "st.chat-settings-model.v1";
    ChatSettingsData Data;
    void Describe(Fields& fields) override { fields("Data", Data); }
};
