#include "GmRemoteTestingConnector.h"

#include "GameManagerService.h"
#include "packages/BuildManager/Build.h"

// The server's names for the stores.
static std::string PlatformOf(StoreVendor store) {
    switch (store) {
    case StoreVendor::Undefined: return "undefinedplatform";
    case StoreVendor::Apple: return "ios";
    case StoreVendor::GooglePlay: return "android";
    case StoreVendor::Amazon: return "amazon";
    case StoreVendor::BrowserXRB: return "browserxrb";
    case StoreVendor::BrowserGeneric: return "browser";
    }
    return "";
}

GmRemoteTestingConnector::GmRemoteTestingConnector(Ref<GMCAuthenticator> gmAuth, std::string webSocketDomain,
                                                   const GMConfig& config, Ref<DovrinWebSocketProvider> sockets)
    : gmAuth(gmAuth),
      address(fmt::format("{}/rct?game_code={}", webSocketDomain, UrlEncode(config.GameCode))),
      sockets(sockets) {}

Task<bool> GmRemoteTestingConnector::ConnectAsync(int attempts, int connectRetryTimeInMilliseconds) {
    for (int attempt = 0; attempt < attempts; ++attempt) {
        if (attempt > 0) co_await RealSeconds(connectRetryTimeInMilliseconds / 1000.0);
        co_await gmAuth->TriggerReauthIfNecessary(AuthType::SessionAuth);
        if (webSocketHandler) webSocketHandler->OnDisconnect.Remove(this, &GmRemoteTestingConnector::OnSocketClosed);
        webSocketHandler = std::make_unique<WebsocketHandler>(
            sockets, fmt::format("{}&token={}&platform={}", address, UrlEncode(gmAuth->SessionToken),
                                 PlatformOf(Build::Data().StoreVendor)));
        webSocketHandler->OnReceiveMessage.Add(this, &GmRemoteTestingConnector::OnReceiveMessage);
        webSocketHandler->OnDisconnect.Add(this, &GmRemoteTestingConnector::OnSocketClosed);
        if (co_await webSocketHandler->ConnectAsync()) co_return true;
    }
    co_return false;
}

Task<bool> GmRemoteTestingConnector::DisconnectAsync() {
    if (!webSocketHandler) co_return true;
    co_return co_await webSocketHandler->CloseAsync();
}

void GmRemoteTestingConnector::OnReceiveMessage() {
    if (std::string text; webSocketHandler->TryDequeueString(text)) OnMessageReceived.Raise(text);
}
