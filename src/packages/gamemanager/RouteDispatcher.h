#pragma once
#include "Routes.h"
#include "packages/CommunicationServices/Http/KavonHttpRequestProvider.h"

class ConnectivityService;

// Where calls of the game server become traffic.  A call is tried three times, and once with a new session; whatever
// the server says in the end is the answer.  Only what keeps a call from being made throws.
class RouteDispatcher {
public:
    RouteDispatcher(Ref<GMCAuthenticator> gmAuth, Ref<ConnectivityService> connectivityService,
                    Ref<IHttpRequestProvider> requestProvider)
        : gmAuth(gmAuth),
          connectivityService(connectivityService),
          requestProvider(requestProvider) {}

    Task<HttpResponse> PerformRoute(RouteDefinition route);  // throws GMAPIException

private:
    Task<HttpResponse> TrySend(HttpRequestBuilder request, RouteDefinition route, Ref<GMCAuthenticator> auth);

    Ref<GMCAuthenticator> gmAuth;
    Ref<ConnectivityService> connectivityService;
    Ref<IHttpRequestProvider> requestProvider;
};
