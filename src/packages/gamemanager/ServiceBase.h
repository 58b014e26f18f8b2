#pragma once
#include "DataStore.h"
#include "GmTypes.h"
#include "Routes.h"

class RouteDispatcher;

// Calls to the game server with typed results.  None of them throws: whatever goes wrong is an answer with its error
// flag set.  Bodies are read beside the main thread.
class ServiceBase {
public:
    ServiceBase(Ref<RouteDispatcher> routeDispatcher, Ref<Routes> routes, Ref<DataStore> dataStore)
        : routeDispatcher(routeDispatcher),
          routes(routes),
          dataStore(dataStore) {}

    std::string HttpDomain() const { return routes->HttpDomain(); }

    // The call stored under a key.  Its answer is kept in the store.
    Task<ResponseLinks> PerformManagedRoute(RouteKeys routeKey, std::string outboundContentType = "",
                                            std::string body = "", HttpHeaders requestHeaders = {});

    template<std::derived_from<BaseResponse> T> Task<T> PerformManagedRoute(RouteDefinition route) {
        Answer answer = co_await Perform(std::move(route));
        if (answer.WasError) co_return BuildErrorResponse<T>(answer.StatusCode, answer.ErrorMessage);
        auto [response, isRead] = co_await RunOnWorker([body = std::move(answer.Body)] {
            T response;
            bool isRead = Read(body, &response, fieldType<T>);
            return std::pair(std::move(response), isRead);
        });
        if (!isRead) co_return BuildErrorResponse<T>(0, unreadable);
        static_cast<BaseResponse&>(response) = answer;
        co_return std::move(response);
    }

    // Offline it makes no call, and answers with an error.
    template<std::derived_from<BaseResponse> T>
    Task<T> PerformOnline(Ref<IOnlineAuthenticator> authenticator, RouteDefinition route) {
        if (!authenticator->AuthenticatedAndOnline())
            co_return BuildErrorResponse<T>(0, "Client is offline, impossible to perform the request!");
        co_return co_await PerformManagedRoute<T>(std::move(route));
    }

    // Offline it makes no call, and gives nothing.
    template<std::derived_from<BaseResponse> T>
    Task<std::optional<T>> PerformIfOnline(Ref<IOnlineAuthenticator> authenticator, RouteDefinition route) {
        if (!authenticator->AuthenticatedAndOnline()) co_return std::nullopt;
        co_return co_await PerformManagedRoute<T>(std::move(route));
    }

private:
    struct Answer : BaseResponse {
        std::string Body;
    };
    static constexpr auto unreadable =
        "An error occurred parsing the provided JSON. Look at the console for more details";

    Task<Answer> Perform(RouteDefinition route);
    static bool Read(const std::string& body, void* record, const FieldType& type);  // complains to the log

    Ref<RouteDispatcher> routeDispatcher;
    Ref<Routes> routes;
    Ref<DataStore> dataStore;
};
