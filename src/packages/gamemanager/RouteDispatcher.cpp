/*
 * Sends a route's request, repeats it where that may help, and reports the outcome to the
 * connectivity service. PerformRoute builds the request and sees to the session, then TrySend
 * loops until a response is final. An exception on the way is reported as a call without a
 * response and rethrown as GMAPIException.
 */
#include "RouteDispatcher.h"

#include "GMCAuthenticator.h"
#include "packages/CommunicationServices/Http/Url.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.GameManager.GameManagerService");

static constexpr int maxTries = 3;
static constexpr double secondsForTries = 20;  // after which no further one begins

// Expected statuses win over the rest: a 404 is repeated unless the route lists it. Other 4xx
// statuses except 408 are final.
static bool RequiresRetry(int status, const RouteDefinition& route) {
    return !route.ExpectsError(status) && (status > 499 || status == 0 || status == 404 || status == 408);
}

Task<HttpResponse> RouteDispatcher::TrySend(HttpRequestBuilder request, RouteDefinition route,
                                            Ref<GMCAuthenticator> auth) {
    bool hasReauthed = false;
    double delay = 0.5;
    const double end = MainLoop::Current().realTime + secondsForTries;
    for (int tries = 1;; ++tries) {
        HttpRequest built = request.Build();  // anew, since it may be signed differently now
        HttpResponse response = co_await requestProvider->SendRequest(built);
        int status = response.ResultCode;
        bool needsSession = status == 401 && !hasReauthed;
        // A 401 has its own path through needsSession, so a second one is returned instead of
        // being repeated.
        const bool mayRetry = status != 401 && RequiresRetry(status, route) && MainLoop::Current().realTime < end;
        if (tries == maxTries || !(needsSession || mayRetry)) co_return response;
        if (needsSession) {
            if (route.Auth != AuthType::NewSession) (void)co_await auth->TriggerReAuth();  // it would wait for itself
            hasReauthed = true;
        } else if (status > 499)
            debug.Warn("Received response {}, will retry: \n{}", status, built.ToText());
        co_await RealSeconds(delay);
        // With three tries the waits are 0.5 and then 1 second; the third try returns before any
        // wait.
        delay *= 2;
    }
}

Task<HttpResponse> RouteDispatcher::PerformRoute(RouteDefinition route) {
    // The builder gets pointers to this object's middleware, so the same one must serve for
    // building, renewing and sending.
    Ref<GMCAuthenticator> auth = gmAuth;
    HttpRequestBuilder request = route.CreateHttpRequestBuilder(*auth);
    std::string failure;
    try {
        co_await auth->TriggerReauthIfNecessary(route.Auth);
        HttpResponse response = co_await TrySend(request, route, auth);
        connectivityService->ProcessResponse(request, &response, 0);
        co_return response;
    } catch (const std::exception& error) { failure = error.what(); }
    connectivityService->ProcessResponse(request, nullptr, 0);
    throw GMAPIException(failure, Url(route.Url).host);
}
