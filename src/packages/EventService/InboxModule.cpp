/*
 * Keeps an event's news in two saved maps, pending and consumed, by notification id. Adding puts
 * news among the pending unless its id was consumed, consuming moves it across, and forgetting a
 * consumed id lets it come again. The saved record is fetched anew in each call and not kept,
 * because a load or merge may replace it in between.
 */
#include "InboxModule.h"

#include "EventsPlayerState.h"

struct SavedDataNotificationInbox : EventRecord {
    static constexpr auto Name = "NotificationInbox";
    std::map<std::string, Notification> PendingNotifications, ConsumedNotifications;  // an id is in one of them at most
    void List(RecordMembers& members) override {
        members.GrowsUntil("ConsumedNotifications", "PendingNotifications", PendingNotifications);
        members.Grows("ConsumedNotifications", ConsumedNotifications);
    }
};

// ---- One piece of news ----

static constexpr auto kindOfAmounts = "IntegerNotificationPayload";

Json NotificationAmount::ToJson() const {
    // No amount is stored as null, which FromJson reads back as 0.
    if (value == 0) return nullptr;
    return {{"Type", kindOfAmounts}, {"Payload", {{"Integer", value}}}};
}

NotificationAmount NotificationAmount::FromJson(const Json& json) {
    // Another kind, a missing part or a number that isn't whole gives 0 instead of an error. Each
    // key is checked before it is read, as [] on constant JSON must not meet a missing one.
    if (!json.is_object() || !json.contains("Type") || json["Type"] != kindOfAmounts) return {};
    const Json payload = json.contains("Payload") ? json["Payload"] : Json();
    const bool hasNumber = payload.is_object() && payload.contains("Integer") && payload["Integer"].is_number_integer();
    return {hasNumber ? payload["Integer"].get<int>() : 0};
}

const char* Notification::GetTypeFromEventStateCategory(EventStateCategory category) {
    // Indexed by the category's number, so the order has to match the enum: Active is 2 and gives
    // EventStarted. A new category needs its entry here.
    static constexpr const char* types[] = {EventLoading, EventAnnouncing, EventStarted, EventEnding, ""};
    return types[int(category)];
}

void Notification::Describe(Fields& fields) {
    fields("Id", Id).Required();
    fields("Type", Type).Required();
    fields("RemoveConsumedOnAdd", RemoveConsumedOnAdd);
    fields("MergeOnAdd", MergeOnAdd);
    // The stored name differs from the member's; existing saves are read by it.
    fields("PayloadContainer", Amount);
}

// ---- The inbox ----

SavedDataNotificationInbox& InboxModule::Saved() const {
    return savedData().GetSavedDataOfType<SavedDataNotificationInbox>();
}

void InboxModule::AddNotification(Notification notification) {
    if (notification.Id.empty() || notification.Type.empty()) return;
    SavedDataNotificationInbox& saved = Saved();
    const bool isConsumed = saved.ConsumedNotifications.contains(notification.Id);
    if (isConsumed && !notification.RemoveConsumedOnAdd) return;
    // Reached for a consumed id only if the news may come again; removing it here keeps the id out
    // of both maps at once.
    saved.ConsumedNotifications.erase(notification.Id);

    // If the id is pending already, the old notification stays and the new one is not stored.
    auto [pending, isNew] = saved.PendingNotifications.try_emplace(notification.Id, notification);
    int& amount = pending->second.Amount.value;
    // With MergeOnAdd, 3 pending and 2 new make 5; without it the 3 stays. The sum is formed in 64
    // bits and capped, so 2147483000 + 1000 gives 2147483647 and doesn't overflow.
    if (!isNew && notification.MergeOnAdd)
        amount = int(std::min<std::int64_t>(std::int64_t(amount) + notification.Amount.value, INT_MAX));
}

static std::vector<Notification> ValuesOf(const std::map<std::string, Notification>& notifications) {
    std::vector<Notification> values;
    for (auto& [id, notification] : notifications) values.push_back(notification);
    return values;
}
std::vector<Notification> InboxModule::GetPendingNotifications() const {
    return ValuesOf(Saved().PendingNotifications);
}
std::vector<Notification> InboxModule::GetConsumedNotifications() const {
    return ValuesOf(Saved().ConsumedNotifications);
}

bool InboxModule::HasPendingNotifications() const { return !Saved().PendingNotifications.empty(); }
bool InboxModule::HasPendingNotificationsOfType(const std::string& type) const {
    return std::ranges::any_of(Saved().PendingNotifications,
                               [&](const auto& pending) { return pending.second.Type == type; });
}

void InboxModule::ConsumeNotification(const std::string& id) {
    SavedDataNotificationInbox& saved = Saved();
    // An id that isn't pending gives an empty node, and nothing happens.
    if (auto consumed = saved.PendingNotifications.extract(id)) saved.ConsumedNotifications.insert(std::move(consumed));
}
void InboxModule::ConsumeAllNotificationsOfType(const std::string& type) {
    // Walks copies, since consuming takes entries out of the map.
    for (const Notification& pending : GetPendingNotifications())
        if (pending.Type == type) ConsumeNotification(pending.Id);
}
void InboxModule::ConsumeAllNotifications() {
    SavedDataNotificationInbox& saved = Saved();
    // The exchange empties the pending map first, so an id that merge leaves behind because it was
    // consumed already goes with the temporary.
    saved.ConsumedNotifications.merge(std::exchange(saved.PendingNotifications, {}));
}
void InboxModule::ForgetConsumedNotification(const std::string& id) { Saved().ConsumedNotifications.erase(id); }
