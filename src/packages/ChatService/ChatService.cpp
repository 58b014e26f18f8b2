/*
 * Keeps one clan's chat in a cache that is sorted by time, fed by single messages and whole
 * histories from the server. Both go through Take, which filters what players wrote, and Insert,
 * which keeps each id once; counts and notices of moderation branch off before that. Texts sent
 * here wait in `unanswered` until the server returns them. ConnectAsync moves the rest to `lost`,
 * and the next history strikes out those it contains before the others are sent again.
 */
#include "ChatService.h"

#include "packages/profanityfilterservice/ProfanityFilterService.h"

#include <charconv>

ChatService::ChatService(Surroundings surroundings) : s(std::move(surroundings)) {
    s.server->OnMessageReceived.Add(this, &ChatService::OnMessageReceived);
    s.server->OnMessageHistoryReceived.Add(this, &ChatService::OnHistoryReceived);
}

// ---- The connection ----

void ChatService::Forget() {
    ConnectedPlayerCount = 0;
    connectionCompleted = false;
    messages.clear();
    playerProfiles.clear();
    earlyStatuses.clear();
    unanswered.clear();
    lost.clear();
    sent = confirmed = {};
}

Task<bool> ChatService::ConnectAsync(std::string clan) {
    if (clan != clanId) Forget();  // else the chat stays on the screen until the history brings what was missed
    clanId = clan;
    // Appended behind texts that are still lost from an earlier attempt, so that the oldest goes
    // out first. The exchange empties `unanswered`, so a second call adds nothing twice.
    std::ranges::move(std::exchange(unanswered, {}), std::back_inserter(lost));
    settings = s.settings();
    const bool isConnected = co_await s.server->ConnectAsync(clan, settings.ConnectTimeoutMilliSeconds);
    // During the wait a Disconnect or a call for another clan may have changed clanId. This call
    // must then ask for nothing.
    if (!isConnected || clanId != clan) co_return false;
    connectionCompleted = false;
    s.server->GetHistory();
    s.server->GetConnectionCount();
    co_return true;
}

void ChatService::Disconnect() {
    // Both receivers ignore what comes while clanId is empty, so messages that arrive during the
    // closing cannot fill the cache again.
    clanId.clear();
    Forget();
    (void)s.server->DisconnectAsync();
}

void ChatService::HandleUpdate(float elapsedSeconds) {
    // Starts from 0 with each connection. With an interval of 30, the first update beyond 30
    // seconds asks the server.
    connectionRefreshTimer = IsConnected() ? connectionRefreshTimer + elapsedSeconds : 0;
    if (connectionRefreshTimer <= float(settings.ConnectionCountRefreshIntervalSeconds)) return;
    connectionRefreshTimer = 0;
    if (!connectionCompleted) s.server->GetHistory();  // else nobody could write until the next connection
    s.server->GetConnectionCount();
}

// ---- Sending ----

SentMessageResult ChatService::SendMessage(const std::string& text) {
    if (!IsConnected()) return SentMessageResult::NotConnected;
    const DateTime now = s.time->UtcNow();
    // A text that came back stands in both lists, so each is held against the limit by itself. Ten
    // texts sent and returned count as 10, not as 20.
    for (const SendingLimits* texts : {&sent, &confirmed})
        if (texts->IsPerMinuteReached(settings, now)) return SentMessageResult::LimitPerMinuteFailure;
    for (const SendingLimits* texts : {&sent, &confirmed})
        if (texts->IsSameTextReached(settings, now, text)) return SentMessageResult::LimitPerHourFailure;
    s.server->SendMessage(text);
    sent.Add(now, text);
    unanswered.push_back(text);
    return SentMessageResult::Success;
}

void ChatService::RequestHistory() {
    if (IsConnected()) s.server->GetHistory();
}

void ChatService::RequestConnectionCount() {
    if (IsConnected()) s.server->GetConnectionCount();
}

// ---- Receiving ----

void ChatService::OnMessageReceived(const GMChatMessage& received) {
    if (clanId.empty()) return;
    const ChatMessage message(received);
    // A count changes no message, so it leaves before the event is raised.
    if (message.MessageType == ChatMessageType::AdminConnectionCount) return TakeCount(message);
    message.IsAboutMessage() ? TakeStatus(message) : Take(message);
    if (connectionCompleted) OnMessageCacheChanged.RaiseGuarded("the chat");
}

void ChatService::OnHistoryReceived(const std::vector<GMChatMessage>& history) {
    if (clanId.empty()) return;
    // The history brings the player's own texts again, and Confirm adds each of them. Without this
    // reset a repeated history would count them twice.
    confirmed = {};
    for (const GMChatMessage& received : history) Take(ChatMessage(received));
    // Only after the loop, in which Take still applies them. From here on TakeStatus drops a
    // notice whose message is unknown.
    earlyStatuses.clear();
    connectionCompleted = true;
    // These do not return to `unanswered`, so a text is repeated once at most.
    for (const std::string& text : std::exchange(lost, {})) s.server->SendMessage(text);  // what the history lacks
    OnMessageCacheChanged.RaiseGuarded("the chat");
}

void ChatService::TakeCount(const ChatMessage& count) {
    int number = 0;
    const char* end = count.Message.data() + count.Message.size();
    // The whole text must be a number: "12x" stops before the end and leaves the old count, as
    // "-1" does.
    if (std::from_chars(count.Message.data(), end, number).ptr != end || number < 0) return;
    ConnectedPlayerCount = number;
}

void ChatService::TakeStatus(const ChatMessage& status) {
    const Json id = status.Body("message_id");
    if (!id.is_string()) return;
    if (ChatMessage* message = Find(id.get<std::string>()))
        message->ChangeStatus(status.MessageType);
    else if (!connectionCompleted)
        earlyStatuses[id.get<std::string>()].push_back(status);
}

void ChatService::Take(ChatMessage message) {
    if (message.MessageId.empty()) return;
    if (message.IsAboutMembers()) {
        playerProfiles[message.PlayerId] = message.Body("profile");
    } else if (message.MessageType == ChatMessageType::Player) {
        message.FilteredMessage = s.filter->ReplaceAll(FilterMode::Chat, message.Message);
        // Must come before Insert: Confirm recognises a repeated message by finding its id in the
        // cache.
        if (message.PlayerId == s.playerId()) Confirm(message);
        if (auto statuses = earlyStatuses.find(message.MessageId); statuses != earlyStatuses.end())
            for (const ChatMessage& status : statuses->second)
                if (status.TimeSent > message.TimeSent) message.ChangeStatus(status.MessageType);
    } else {
        return;
    }
    Insert(std::move(message));
}

void ChatService::Confirm(const ChatMessage& own) {
    confirmed.Add(DateTime::FromEpochMilliseconds(own.TimeSent), own.Message);
    // Without this, an old "hi" in a repeated history would strike out a new "hi" that is still
    // unanswered.
    if (Find(own.MessageId)) return;  // an older one, which the history repeats
    // One returned message settles one text, and a lost one first, since it is older. It is
    // compared with the unfiltered text, as that is what was sent.
    for (std::vector<std::string>* texts : {&lost, &unanswered})
        if (auto text = std::ranges::find(*texts, own.Message); text != texts->end()) return void(texts->erase(text));
}

void ChatService::Insert(ChatMessage message) {
    if (ChatMessage* known = Find(message.MessageId)) {  // again, perhaps with another status
        known->Flagged = message.Flagged;
        known->Hidden = message.Hidden;
        return;
    }
    // Behind those of the same time, so they stay in the order of arrival. The search needs
    // `messages` sorted, which holds because this is the one place that inserts.
    auto later = std::ranges::upper_bound(messages, message.TimeSent, {}, &ChatMessage::TimeSent);
    messages.insert(later, std::move(message));
    // The 151st message pushes out the oldest, which may be the one just inserted.
    if (messages.size() > CacheMaxCapacity) messages.erase(messages.begin());
}

// The pointer leads into the vector, so it must not be kept beyond the next insertion or removal.
ChatMessage* ChatService::Find(const std::string& messageId) {
    auto found = std::ranges::find(messages, messageId, &ChatMessage::MessageId);
    return found == messages.end() ? nullptr : &*found;
}

Json ChatService::GetPlayerProfile(const std::string& playerId) const {
    auto profile = playerProfiles.find(playerId);
    return profile == playerProfiles.end() ? Json() : profile->second;
}
