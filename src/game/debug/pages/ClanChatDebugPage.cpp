/*
 * Shows the clan chat's messages and drives its connection, drawing either the list or a single
 * message. OnPageOpened draws both views, and the chosen field decides between them. A change in
 * the cache only sets isOutdated, which Update turns into a Refresh, so a burst of messages costs
 * one redraw and no rows are rebuilt inside the chat's callback. Connecting, refreshing profiles
 * and reporting are coroutines that hold the page by reference and test it after the wait.
 */
#include "game/framework/Refs.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/social/SocialServices.h"
#include "game/social/chat/ClanLifeRequests.h"
#include "game/social/clans/ClanController.h"
#include "game/social/profile/OthersProfile.h"
#include "packages/ChatService/ChatService.h"
#include "packages/CustomerSupport/AbuseReports.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/gamemanager/GameManagerService.h"

// The chat as the server sends it, without the page around it: all of its messages, or one of them with all that is
// known of it.
class ClanChatDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        chat = ServiceManager::Get<ChatService>();
        if (!chat) return void(AddLabel("There is no chat."));
        // The exchange takes the message out and leaves chosen empty, so the details are drawn
        // once and the next Refresh returns to the list. The link "All messages" relies on this.
        if (const std::optional<ChatMessage> message = std::exchange(chosen, {})) return ShowDetails(*message);
        chat->OnMessageCacheChanged.Add(this, &ClanChatDebugPage::OnMessagesChanged);
        ShowConnection();
        ShowLives();
        ShowMessages();
    }
    void OnPageClosed() override {
        // Undoes the Add made on opening. chat is null if the service was missing then.
        if (chat) chat->OnMessageCacheChanged.Remove(this, &ClanChatDebugPage::OnMessagesChanged);
        // A redraw still due is dropped, as the next opening draws everything anew.
        isOutdated = false;
    }

    // What the tester is typing stays.
    void Update(float) override {
        // While the field has focus the flag stays set, so the redraw is put off and not lost.
        // message is empty until ShowConnection has added the field.
        if (isOutdated && !(message && message->entry->IsFocused())) Refresh();
    }
    void OnMessagesChanged() { isOutdated = true; }

    // ---- The chat ----

    void ShowConnection() {
        AddLiveLabel([this] {
            return chat->IsConnected()
                       ? fmt::format("{}\n{} players connected", chat->ConnectionUrl(), chat->ConnectedPlayerCount)
                       : "Not connected";
        });
        AddButton("Connect", [this] { (void)Connect(this); });
        AddButton("Disconnect", [this] { chat->Disconnect(); });
        AddButton("Get history", [this] { chat->RequestHistory(); });
        AddButton("Get connection count", [this] { chat->RequestConnectionCount(); });
        AddButton("Refresh profiles", [this] { (void)RefreshProfiles(this); });
        message = AddTextField("A message", [this](const std::string& text) { Send(text); });
        AddLiveLabel([this] { return result; });
    }

    static Task<> Connect(Ref<ClanChatDebugPage> self) {
        // The page is alive when its button starts this, but may be gone when the answer comes,
        // hence the test after the wait. Success empties the result and so removes an earlier
        // error.
        const bool isConnected = co_await self->chat->ConnectAsync(SocialServices::Current().clans->CurrentClanId());
        if (self) self->result = isConnected ? "" : "Unable to connect!";
    }

    static Task<> RefreshProfiles(Ref<ClanChatDebugPage> self) {
        co_await SocialServices::Current().clans->RefreshCurrentClan();
        // The rows take their names from the clan's members, so they must be drawn again once
        // those are fetched.
        if (self) self->isOutdated = true;
    }

    void Send(const std::string& text) {
        const SentMessageResult sent = chat->SendMessage(text);
        // The two limits have words of their own, and any other result is shown by its printed
        // name.
        result =
            sent == SentMessageResult::LimitPerHourFailure
                ? "The same message was repeated in the last hour too many times.Please use a different message or "
                  "wait for up to an hour."
            : sent == SentMessageResult::LimitPerMinuteFailure
                ? "Message limit per minute reached! Please try again later."
                : fmt::format("{}", sent);
    }

    void ShowLives() {
        AddHeading("Lives");
        // Puts the last request at time 0, so long ago that a wait counted from it is over.
        AddButton("Ask again now", [] { Project().Player->Model<PlayerBehaviour>()->LastGiftRequestUtc = 0; });
        AddButton("Fetch requests", [] { (void)ServiceManager::Get<ClanLifeRequests>()->GetListOfGiftRequest(); });
    }

    void ShowMessages() {
        AddHeading("Messages, the newest first");
        AddToggle("As the word filter leaves them", isFiltered, [this](bool isOn) {
            isFiltered = isOn;
            isOutdated = true;
        });
        // Each row keeps a copy of its message, since the cache may change before the row is
        // tapped.
        for (const ChatMessage& each : std::views::reverse(chat->CachedMessages()))
            AddLink(ShortForm(each), [this, each] { Choose(each); });
    }

    std::string ShortForm(const ChatMessage& each) const {
        const std::string name = Nickname(each.PlayerId);
        // The filter switch bears on players' messages only. A type without a case here is shown
        // with its type and its unfiltered text.
        switch (each.MessageType) {
        case ChatMessageType::Player:
            return fmt::format("{} : {}{}{}", name, isFiltered ? each.FilteredMessage : each.Message,
                               each.Flagged ? " (flagged)" : "", each.Hidden ? " (hidden)" : "");
        case ChatMessageType::AdminClanPlayerJoined: return name + " joined the clan.";
        case ChatMessageType::AdminClanPlayerLeft: return name + " left the clan.";
        case ChatMessageType::AdminClanPlayerKicked: return name + " was kicked from the clan.";
        default: return fmt::format("{} : {}", each.MessageType, each.Message);
        }
    }

    std::string Nickname(const std::string& playerId) const {
        // The name is sought among the clan's present members, then in the chat's own profile for
        // someone who isn't one of them. With neither, the bare id is shown.
        const ClanMember* member = FindClanMember(SocialServices::Current().clans->CurrentClanMembers(), playerId);
        if (member) return member->Profile.displayName;
        const Json profile = chat->GetPlayerProfile(playerId);
        return profile.is_null() ? playerId : ReadOthersProfile(profile, playerId).displayName;
    }

    // ---- One message ----

    void Choose(const ChatMessage& each) {
        // Copied before Refresh, because the redraw reads it and may remove the row that held the
        // message.
        chosen = each;
        Refresh();
    }

    void ShowDetails(const ChatMessage& each) {
        AddLink("All messages", [this] { Refresh(); });
        AddLabel(fmt::format("Message: {};\nFiltered Message: {};\nTime sent: {};\nPlayer id: {};\nMessage type: {};\n"
                             "Message id: {};\nFlagged: {};\nHidden: {}.",
                             each.Message, each.FilteredMessage, each.TimeSent, each.PlayerId, each.MessageType,
                             each.MessageId, TrueOrFalse(each.Flagged), TrueOrFalse(each.Hidden)));
        // Reporting is offered for messages written by other players, and not for notices of
        // joining or leaving or for the tester's own words.
        const bool isOfOther = each.PlayerId != ServiceManager::Get<GameManagerService>()->Id();
        if (each.MessageType == ChatMessageType::Player && isOfOther)
            AddButton("Report", [this, each] { (void)Report(this, each); });
    }

    // The message is taken by value, so the coroutine has its own copy however long the answer
    // takes.
    static Task<> Report(Ref<ClanChatDebugPage> self, ChatMessage each) {
        const ReportResult answer = co_await ServiceManager::Get<AbuseReports>()->ReportClanChatMessageAsync(
            each.MessageId, SocialServices::Current().clans->CurrentClanId(), each.PlayerId,
            {each.Message, each.FilteredMessage}, each.Flagged);
        // The answer is added below the details without a Refresh, which would lead back to the
        // list.
        if (self) self->AddLabel(fmt::format("Report: {}", answer));
    }

    Ref<ChatService> chat;
    Ref<DebugTextField> message;
    std::string result;
    bool isFiltered = true, isOutdated = false;
    std::optional<ChatMessage> chosen;
};
DEBUG_PAGE(ClanChatDebugPage);
