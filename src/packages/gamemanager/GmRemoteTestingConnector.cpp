#include "GmRemoteTestingConnector.h"

#include "GameManagerService.h"

GmRemoteTestingConnector::GmRemoteTestingConnector(Ref<GMCAuthenticator> gmAuth, std::string webSocketDomain,
                                                   const GMConfig& config, Ref<DovrinWebSocketProvider> sockets)
    : gmAuth(gmAuth),
      address(fmt::format("{}/rct?game_code={}", webSocketDomain, UrlEncode(config.GameCode))),
      platform(VendorToPlatformString(config.Vendor)),
      sockets(sockets) {}

Task<bool> GmRemoteTestingConnector::ConnectAsync(int attempts, int connectRetryTimeInMilliseconds) {
    for (int attempt = 0; attempt < attempts; ++attempt) {
        if (attempt > 0) co_await RealSeconds(connectRetryTimeInMilliseconds / 1000.0);
        co_await gmAuth->TriggerReauthIfNecessary(AuthType::SessionAuth);
        if (webSocketHandler) webSocketHandler->OnDisconnect.Remove(this, &GmRemoteTestingConnector::OnSocketClosed);
        webSocketHandler = std::make_unique<WebsocketHandler>(
            sockets, fmt::format("{}&token={}&platform={}", address, UrlEncode(gmAuth->SessionToken), platform));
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
