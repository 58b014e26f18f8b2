#pragma once
#include "EventStateCategory.h"

class EventSavedData;

// The number of items that a piece of news is about; 0 for other news.  It is stored with the name of its kind.
struct NotificationAmount {
    int value = 0;
    Json ToJson() const;
    static NotificationAmount FromJson(const Json& json);
};

// A piece of news of an event.
struct Notification {
    // The types that every event has.  Others are named after the items that were collected.
    static constexpr auto EventLoading = "event-loading", EventAnnouncing = "event-announcing",
                          EventStarted = "event-started", EventEnding = "event-ended", GoalComplete = "goal-complete",
                          RewardClaimable = "reward-claimable", RewardClaimed = "reward-claimed";
    static const char* GetTypeFromEventStateCategory(EventStateCategory category);  // empty for Terminated

    std::string Id, Type;
    NotificationAmount Amount = {};
    bool MergeOnAdd = false;           // adds its amount to that of a pending one
    bool RemoveConsumedOnAdd = false;  // comes again although it was consumed
    void Describe(Fields& fields);
};

// What has happened in an event since the game last looked.  News stays until it is consumed, over restarts and on all
// devices, and the same news never comes twice.  All types share one space of ids.
class InboxModule {
public:
    explicit InboxModule(std::function<EventSavedData&()> savedData) : savedData(std::move(savedData)) {}

    void AddNotification(Notification notification);
    std::vector<Notification> GetPendingNotifications() const;
    std::vector<Notification> GetConsumedNotifications() const;
    bool HasPendingNotifications() const;
    bool HasPendingNotificationsOfType(const std::string& type) const;

    void ConsumeNotification(const std::string& id);
    void ConsumeAllNotificationsOfType(const std::string& type);
    void ConsumeAllNotifications();
    void ForgetConsumedNotification(const std::string& id);  // for testers: it may come again

private:
    struct SavedDataNotificationInbox& Saved() const;
    const std::function<EventSavedData&()> savedData;
};
