/*
 * Fetches one block of settings as raw Json, which the template Get in the header turns into the
 * caller's record. The outcome of each answered call is also raised through OnGet.
 */
#include "GMClientSettingsService.h"

#include "UrlEncoder.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.GameManager.GameManagerService");

namespace {
struct ClientSettingsModel : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.settings.setting.v1+json";
    Json data;
    void Describe(Fields& fields) { fields("data", data); }
};
}

Task<Json> GMClientSettingsService::GetData(std::string settingsId, std::optional<int> version) {
    RouteDefinition route{.Key = RouteKeys::GetClientSettings,
                          .Url = serviceBase->HttpDomain() + "/client-settings/" + UrlEncode(settingsId),
                          .Auth = AuthType::SessionAuth,
                          .AcceptHeader = {ClientSettingsModel::AcceptHeader},
                          .ExpectedErrors = {404, 422}};
    if (version) route.Url += fmt::format("?version={}", *version);
    // The route is passed on without a move, because ExpectsError is asked of it afterwards.
    auto answer = co_await serviceBase->PerformIfOnline<ClientSettingsModel>(onlineAuthenticator, route);
    if (!answer) co_return nullptr;
    // Raised for successes too, but not when offline. A 404 gives (true, true), a 500 gives (true,
    // false).
    OnGet.Raise(answer->WasError, route.ExpectsError(answer->StatusCode));
    if (answer->WasError) debug.Error(MaskSecrets(answer->ErrorMessage));
    co_return answer->data;
}
