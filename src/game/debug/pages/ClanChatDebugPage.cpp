#include "game/framework/Refs.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/social/SocialServices.h"
#include "game/social/chat/ClanLifeRequests.h"
#include "packages/ChatService/ChatService.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// The chat as the server sends it, without the page around it.
class ClanChatDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        chat = ServiceManager::Get<ChatService>();
        if (!chat) return void(AddLabel("There is no chat."));
        AddLiveLabel([this] {
            return chat->IsConnected()
                       ? fmt::format("{}\n{} players connected", chat->ConnectionUrl(), chat->ConnectedPlayerCount)
                       : "Not connected";
        });
        AddButton("Connect", [this] { (void)chat->ConnectAsync(SocialServices::Current().clans->CurrentClanId()); });
        AddButton("Disconnect", [this] { chat->Disconnect(); });
        AddTextField("A message",
                     [this](const std::string& text) { result = fmt::format("{}", chat->SendMessage(text)); });
        AddLiveLabel([this] { return result; });

        AddHeading("Lives");
        AddButton("Ask again now", [] { Project().Player->Model<PlayerBehaviour>()->LastGiftRequestUtc = 0; });
        AddButton("Fetch requests", [] { (void)ServiceManager::Get<ClanLifeRequests>()->GetListOfGiftRequest(); });

        AddHeading("The last messages");
        AddLiveLabel([this] { return LastMessages(); });
    }

    std::string LastMessages() const {
        constexpr std::size_t shown = 12;
        std::string text;
        for (const ChatMessage& message :
             std::span(chat->CachedMessages()).last(std::min(shown, chat->CachedMessages().size())))
            text += fmt::format("{} {}: {}{}{}\n", message.MessageType, message.PlayerId, message.FilteredMessage,
                                message.Flagged ? " (flagged)" : "", message.Hidden ? " (hidden)" : "");
        return text;
    }

    Ref<ChatService> chat;
    std::string result;
};
DEBUG_PAGE(ClanChatDebugPage);
