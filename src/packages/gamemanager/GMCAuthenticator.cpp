/*
 * Adds the session's credentials to requests. Each middleware first checks that its secrets are
 * there, then leaves the header to Sign, which decides by the host. Renewal is delegated to the
 * callback given at construction.
 */
#include "GMCAuthenticator.h"

#include "base/Base64.h"
#include "packages/CommunicationServices/Http/Url.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.GameManager.GameManagerService");

void GMCAuthenticator::NewSessionMiddleware::PrepareRequest(HttpRequest& request) {
    if (owner.SessionId.empty() || owner.SessionSecret.empty())
        throw MiddlewareException("Attempting to perform new session auth with no sessionId or sessionSecret");
    owner.Sign(request, "Basic " + ToBase64(owner.SessionId + ":" + owner.SessionSecret));
}

void GMCAuthenticator::SessionAuthMiddleware::PrepareRequest(HttpRequest& request) {
    if (owner.SessionToken.empty())
        throw MiddlewareException("Attempting to perform authenticated request with no SessionToken");
    owner.Sign(request, "Bearer " + owner.SessionToken);
}

// Records of the server and of events name addresses too, and not all of them are ours.
bool GMCAuthenticator::IsHostOfTheGame(const std::string& address) const {
    try {
        const Url url(address);
        // Both are needed: a plain http address on the game's own domain does not qualify.
        return url.scheme == "https" && url.IsWithin(surroundings.baseDomain);
    } catch (const UrlError&) { return false; }
}

void GMCAuthenticator::Sign(HttpRequest& request, const std::string& credentials) const {
    if (IsHostOfTheGame(request.Url)) {
        request.Headers["Authorization"] = credentials;
        request.Headers["X-Game-Code"] = surroundings.gameCode;
    } else {
        // Removes a header that was already on the request, so that it does not reach a foreign
        // host.
        request.Headers.erase("Authorization");
        debug.Warn("{} is no host of the game: it gets no credentials", Url(request.Url).WithoutQuery());
    }
}

Task<ResponseType> GMCAuthenticator::TriggerReAuth() {
    // Without a callback nothing can be renewed, which is reported like a failed connection.
    if (!reauth) co_return ResponseType::NetworkError;
    co_return co_await reauth();
}

Task<> GMCAuthenticator::TriggerReauthIfNecessary(AuthType authType) {
    // With 30 seconds of margin, a session that ends in 20 is renewed and one that ends in 40 is
    // not. The result is dropped, so a failed renewal does not by itself stop the caller.
    if (authType == AuthType::SessionAuth && SessionExpiry < surroundings.timeService->UtcNowWithoutOffsets() + 30s)
        (void)co_await TriggerReAuth();
}
