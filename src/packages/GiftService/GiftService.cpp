/*
 * Carries gifts as JSON in the server's gift assignments. SendGift wraps a payload with its
 * sender, GetInbox unwraps what the server holds, and AcceptGifts deletes assignments by the ids
 * that Unwrapped stored in the entries. GetInbox and AcceptGifts note the player before they wait
 * and drop the results if it has changed by then.
 */
#include "GiftService.h"

static constexpr auto platform = "facebook", nameOfPlatform = "Facebook";  // the server wants one, whoever plays

namespace {
struct WrappedGift {
    struct Player {
        std::string name;
        void Describe(Fields& fields) { fields("name", name); }
    };
    std::string Type;
    std::optional<Player> Sender;
    Json Payload;

    void Describe(Fields& fields) {
        fields("Type", Type);
        fields("Sender", Sender);
        fields("Payload", Payload);
    }
};
}

Json GiftService::Wrapped(const std::string& senderId, const std::string& senderName, const Json& payload) {
    return {{"Type", "Gift"},
            {"Sender", {{"platform", nameOfPlatform}, {"id", senderId}, {"name", senderName}}},
            {"Payload", payload}};
}

// A DataError counts as "no gift", so one unreadable assignment doesn't cost the rest of the
// inbox.
std::optional<InboxEntry> GiftService::Unwrapped(const GiftAssignmentDataModel& gift) try {
    WrappedGift wrapped;
    FromJson(gift.giftData, wrapped, {.anyCase = true});
    if (wrapped.Type != "Gift" || !wrapped.Sender) return std::nullopt;
    // The sender's id comes from the server's record, not from the Sender block, which the sending
    // side filled in.
    return InboxEntry{.Payload = wrapped.Payload,
                      .senderName = wrapped.Sender->name,
                      .senderPlayerId = gift.senderId,
                      .customProfileData = PrintJson(gift.senderProfile),
                      .GmGiftAssignmentIds = {gift.id}};
} catch (const DataError&) { return std::nullopt; }

Task<std::vector<InboxEntry>> GiftService::GetInbox() {
    const std::string player = playerId();
    const auto answer = co_await server->GetGiftAssignments();
    std::vector<InboxEntry> entries;
    if (answer.WasError || player != playerId()) co_return entries;
    for (const GiftAssignmentDataModel& gift : answer.Data)
        if (auto entry = Unwrapped(gift)) entries.push_back(std::move(*entry));
    co_return entries;
}

Task<std::vector<bool>> GiftService::AcceptGifts(std::vector<InboxEntry> entries) {
    const std::string player = playerId();
    // Every request is made before the first answer is awaited; awaiting them in the same order
    // keeps each result at its entry's index.
    std::vector<Task<SimpleResponse>> removals;
    for (const InboxEntry& entry : entries)
        removals.push_back(server->DeleteGiftAssignment(entry.GmGiftAssignmentIds.at(0)));
    std::vector<bool> areRemoved;
    for (const Task<SimpleResponse>& removal : removals) areRemoved.push_back(!(co_await removal).WasError);
    // The deletions have been requested all the same; only their results are dropped.
    if (player != playerId()) areRemoved.clear();
    co_return areRemoved;
}

Task<bool> GiftService::SendGift(std::string senderName, Json payload, std::string recipient) {
    const Json gift = Wrapped(playerId(), senderName, payload);
    co_return !(co_await server->CreateGiftAssignments(platform, {recipient}, gift)).WasError;
}
