/*
 * Talks to a clan's chat over a single web socket. ConnectAsync makes the handler that the other
 * methods share through webSocketHandler, and requests leave as small JSON objects without waiting
 * for a reply. Texts that come in run through OnReceiveMessage and ChatFrame::Read, and end as one
 * history event or as a message event.
 */
#include "GMChatService.h"

#include "UrlEncoder.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.GameManager.Chat.GMChatService");

ChatFrame ChatFrame::Read(const std::string& text) {
    const Json frame = ParseJson(text);
    if (!frame.is_structured()) throw DataError("neither a message nor a history");
    ChatFrame read{.isHistory = frame.is_array()};
    for (const Json& message : read.isHistory ? frame : Json::array({frame})) {
        try {
            // The entry is added first and filled in place, so a failed read has to take it off
            // again. A lone message that cannot be read thus gives an empty frame and raises no
            // event.
            FromJson(message, read.messages.emplace_back());
        } catch (const DataError&) {
            read.messages.pop_back();
            debug.Error("[GMChatService] A chat message cannot be read");
        }
    }
    return read;
}

Task<bool> GMChatService::ConnectAsync(std::string clanId, int connectTimeoutMilliseconds) {
    // The token becomes part of the address below, so it has to be renewed before that is built.
    co_await gmAuth->TriggerReauthIfNecessary(AuthType::SessionAuth);
    // The last word of a lost connection is still to be heard: it may say why the player was sent away.
    while (webSocketHandler && webSocketHandler->State == SocketState::Open && !IsConnected()) co_await NextFrame();
    webSocketHandler = std::make_unique<WebsocketHandler>(
        sockets,
        fmt::format("{}/?channel={}&token={}", webSocketDomain, UrlEncode(clanId), UrlEncode(gmAuth->SessionToken)),
        connectTimeoutMilliseconds);
    // Added before connecting, so that an early text already finds its listener.
    webSocketHandler->OnReceiveMessage.Add(this, &GMChatService::OnReceiveMessage);
    co_return co_await webSocketHandler->ConnectAsync();
}

Task<bool> GMChatService::DisconnectAsync() {
    if (!webSocketHandler) co_return true;
    co_return co_await webSocketHandler->CloseAsync();
}

std::string GMChatService::ConnectionUrl() const {
    if (!webSocketHandler) return "";
    const std::string& address = webSocketHandler->ConnectionUri;
    // The token comes last in the address, so the cut keeps the channel. Without a match find
    // gives npos, and the address stays whole.
    return address.substr(0, address.find("&token="));
}

void GMChatService::Send(const Json& request) {
    if (webSocketHandler) webSocketHandler->Send(PrintJson(request));
}

void GMChatService::SendMessage(const std::string& text) {
    Send({{"message", "sendmessage"}, {"data", {{"message", text}}}});
}

void GMChatService::GetHistory() { Send({{"message", "requesthistory"}}); }

void GMChatService::GetConnectionCount() { Send({{"message", "countconnections"}}); }

void GMChatService::OnReceiveMessage() {
    std::string text;
    if (!webSocketHandler->TryDequeueString(text)) return;
    ChatFrame frame;
    try {
        frame = ChatFrame::Read(text);
    } catch (const DataError&) { return debug.Error("[GMChatService] Unknown Message of {} bytes", text.size()); }
    if (frame.isHistory) return OnMessageHistoryReceived.Raise(frame.messages);
    for (const GMChatMessage& message : frame.messages) OnMessageReceived.Raise(message);
}
