/*
 * Keeps the chat connected to the player's current clan and merges its messages with the requests
 * for lives into one log. Update drives the connection and waits longer after each failed attempt.
 * Changes in the chat, the lives or the clan end in ChatUpdatedEvent, and ActiveItems builds the
 * log anew whenever it is asked. The switch for the chat and the ids of reported messages live in
 * PlayerBehaviour, not here.
 */
#include "ChatController.h"

#include "ClanLifeRequests.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/time/TimeUtils.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/social/clans/ClanController.h"
#include "game/social/profile/OthersProfile.h"

static constexpr float longestPause = 30;

ChatController::ChatController(Surroundings surroundings) : s(std::move(surroundings)) {
    s.chat.OnMessageCacheChanged.Add(this, &ChatController::OnChatChanged);
    s.lives.UpdateChatRequestCompleteEvent.Add(this, [this] { ChatUpdatedEvent.RaiseGuarded("the chat's log"); });
    s.clans.OnLeftClanEvent.Add(this, &ChatController::OnLeftClan);
}

bool ChatController::IsSwitchedOn() const { return s.player.Model<PlayerBehaviour>()->ClanChatActive(); }

// Switching off hides players' messages in ActiveItems, but the connection, system messages and
// requests for lives go on.
void ChatController::SwitchOn(bool isOn) {
    Ref<PlayerBehaviour> behaviour = s.player.Model<PlayerBehaviour>();
    behaviour->SetClanChatActive(isOn);
    Fire(ChatOptionChangedSignal{isOn});
    behaviour->ClanChatActiveTimeStamp = TimeUtils::GetUtcNow();
}

// ---- The connection ----

bool ChatController::IsOnline() const {
    // A connection to another clan doesn't count. Until the history is there this is false,
    // although Update already sees a connection and makes no new attempt.
    return s.chat.IsConnected() && s.chat.ClanId() == s.clans.CurrentClanId() && s.chat.HasHistory();
}

void ChatController::Update(float seconds) {
    const bool isConnected = s.chat.IsConnected() && s.chat.ClanId() == s.clans.CurrentClanId();
    // Resetting while connected means that a lost connection is tried again at the next Update,
    // without a pause left over from earlier failures.
    if (isConnected) EndPause();
    if (isConnected || !attempt.IsEnded()) return;
    // Time runs only between attempts, not during one. It also runs on below zero without a clan
    // or a login, so the attempt starts as soon as both are there.
    secondsUntilAttempt -= seconds;
    if (secondsUntilAttempt <= 0 && s.clans.CurrentClan() && s.login.AuthenticatedAndOnline()) Connect();
}

// After EndPause, failed attempts are followed by pauses of 1, 2, 4, 8, 16 and then 30 seconds,
// where longestPause holds them.
void ChatController::Connect() {
    attempt = s.chat.ConnectAsync(s.clans.CurrentClanId());
    secondsUntilAttempt = secondsBetweenAttempts;
    secondsBetweenAttempts = std::min(2 * secondsBetweenAttempts, longestPause);
}

void ChatController::EndPause() { secondsUntilAttempt = 0, secondsBetweenAttempts = 1; }

// Drops the old clan's connection and clears the pause, so a new clan is tried without delay.
void ChatController::OnLeftClan() {
    s.chat.Disconnect();
    EndPause();
    ChatUpdatedEvent.RaiseGuarded("the chat's log");
}

void ChatController::OnChatChanged() {
    // Before the history has come, the cache may lack reported messages, and their reports would
    // be forgotten as old.
    if (s.chat.HasHistory()) ForgetReportsOfOldMessages();
    FollowMembers();
    ChatUpdatedEvent.RaiseGuarded("the chat's log");
}

// Whoever joins or leaves is seen there before the next look at the clan.
void ChatController::FollowMembers() {
    std::string latest;
    for (const ChatMessage& message : s.chat.CachedMessages())
        if (message.IsAboutMembers()) latest = message.MessageId;
    // The exchange stores the new id while comparing the old one, so further chat changes with the
    // same latest notice don't ask for the clan again.
    if (std::exchange(latestNotice, latest) != latest) (void)s.clans.RefreshCurrentClan();
}

// ---- The log ----

std::optional<ServerPlayerProfile> ChatController::FindAuthor(const std::string& playerId) const {
    // The chat's own copy of a profile comes last; it can still name an author who is no longer
    // among the members.
    if (playerId == s.login.Id()) return s.ownProfile();
    if (const ClanMember* member = FindClanMember(s.clans.CurrentClanMembers(), playerId)) return member->Profile;
    const Json profile = s.chat.GetPlayerProfile(playerId);
    return profile.is_null() ? std::nullopt : std::optional(ReadOthersProfile(profile, playerId));
}

std::vector<ChatEntry> ChatController::ActiveItems() const {
    std::vector<ChatEntry> log;
    auto add = [&](const std::string& playerId, ChatEntry entry) {
        const std::optional<ServerPlayerProfile> author = FindAuthor(playerId);
        if (!author) return;  // without a name and a face nobody knows who speaks
        entry.author = *author;
        entry.isOwn = playerId == s.login.Id();
        entry.isAuthorMember = FindClanMember(s.clans.CurrentClanMembers(), playerId) != nullptr;
        log.push_back(std::move(entry));
    };
    const std::vector<ChatMessage>& messages = s.chat.CachedMessages();
    // A negative setting would turn into a huge unsigned number, so it becomes 0. The min below
    // keeps last() within the messages: a limit of 50 with 20 messages takes 20. The limit applies
    // before the filters and leaves out requests, so the log can be shorter or longer than it.
    const std::size_t most = std::max(s.clans.Settings().chatMaxItems, 0);
    for (const ChatMessage& message : std::span(messages).last(std::min(most, messages.size()))) {
        const ChatEntryType type =
            message.MessageType == ChatMessageType::Player ? ChatEntryType::eChat : ChatEntryType::eSystem;
        if (IsSwitchedOn() || type == ChatEntryType::eSystem)
            add(message.PlayerId,
                {.type = type, .id = message.MessageId, .timeStamp = message.TimeSent, .message = message});
    }
    for (const ClanGiftRequestModel& request : s.lives.Requests()) {
        const std::string& member = request.attributes.playerId;
        // The id is built from the member, not from the request, so another member's next request
        // keeps the same id. The "lives:" prefix sets it apart from message ids.
        const std::string line = member == s.login.Id() ? s.lives.OwnLine() : member;
        add(member, {.type = ChatEntryType::eGiftRequest,
                     .id = "lives:" + line,
                     .timeStamp = request.attributes.createdAt,
                     .request = request});
    }
    // With equal times the order of adding stays, which puts messages before requests.
    std::ranges::stable_sort(log, {}, &ChatEntry::timeStamp);
    return log;
}

// The player's own report wins over the Hidden flag, so he sees the text for reported messages
// even if the message is hidden as well.
std::string ChatController::TextOf(const ChatEntry& entry) const {
    if (s.player.Model<PlayerBehaviour>()->ReportedMessages.contains(entry.id))
        return LocalisationUtils::GetLocalisedTextFromKey("Info[Clans_ReportedMessageOverride]");
    return entry.message.Hidden ? LocalisationUtils::GetLocalisedTextFromKey("Info[Clans_HiddenMessage]")
                                : entry.message.FilteredMessage;
}

void ChatController::ReportMessage(const std::string& messageId) {
    s.player.Model<PlayerBehaviour>()->ReportedMessages.insert(messageId);
    ChatUpdatedEvent.RaiseGuarded("the chat's log");
}

// Drops the ids that have left the message cache, so the saved set doesn't grow without end.
void ChatController::ForgetReportsOfOldMessages() {
    std::erase_if(s.player.Model<PlayerBehaviour>()->ReportedMessages, [&](const std::string& id) {
        return std::ranges::find(s.chat.CachedMessages(), id, &ChatMessage::MessageId) == s.chat.CachedMessages().end();
    });
}

SentMessageResult ChatController::SendMessage(const std::string& message) {
    const SentMessageResult result = s.chat.SendMessage(message);
    const bool isSent = result == SentMessageResult::Success;
    // Without a connection nothing is signalled; any other failure counts as blocked by the spam
    // filter.
    if (result != SentMessageResult::NotConnected)
        Fire(ClanChatMessageSentSignal{.SentSuccessfully = isSent, .BlockedBySpamFilter = !isSent});
    return result;
}

// Takes milliseconds and works on in seconds. The largest unit that fits wins, so the checks must
// go from months down to days; anything younger shows the time of sending rather than an age.
std::string TextOfAge(std::uint64_t timeStamp) {
    using namespace TimeUtils;
    const std::int64_t sent = std::int64_t(timeStamp / 1000), age = GetUtcNow() - sent;
    auto in = [](std::int64_t number, const char* unitKey, const char* oneKey) {
        // The text for exactly one month or week is complete in itself; other numbers are put
        // before the unit.
        if (number == 1 && oneKey) return LocalisationUtils::GetLocalisedTextFromKey(oneKey);
        return std::to_string(number) + LocalisationUtils::GetLocalisedTextFromKey(unitKey);
    };
    if (age >= kMonthInSeconds) return in(GetMonthsSinceDate(sent), "Info[Time_MonthShorter]", "Info[Time_OneMonth]");
    if (age >= kWeekinSeconds) return in(GetWeeksSinceDate(sent), "Info[Time_WeekShorter]", "Info[Time_OneWeek]");
    // Unlike the checks above, this one leaves out the limit itself: at exactly one day the clock
    // time still shows.
    if (age > kDayInSeconds) return in(GetDaysSinceDate(sent), "Info[Time_DayShorter]", nullptr);
    // Shifting by the offset first lets the hour wrap past midnight: 23:00 UTC is 82800, plus 7200
    // makes 90000, which is hour 25 and shows as 01:00.
    const std::int64_t local = sent + GetLocalOffsetToUtc();
    return fmt::format("{:02}:{:02}", local / kHourInSeconds % 24, local / kMinuteInSeconds % 60);
}
