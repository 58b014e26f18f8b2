/*
 * Turns a content version into the server's manifest for it with two requests: the first looks up
 * a manifest id by version name, the second fetches that manifest, narrowed by the filter. An
 * offline client or an empty version is refused before any request, and a lookup without a single
 * exact match is refused between the two. Each refusal is an error answer with code 0 and a
 * reason, so nothing is thrown for it.
 */
#include "GMGameDLCService.h"

#include "UrlEncoder.h"

Task<GameDLCManifestResponse> GMGameDLCService::GetDLCManifestDataAsync(std::string contentVersion,
                                                                        GameDLCFilter filter) {
    auto refuse = [](const std::string& reason) { return BuildErrorResponse<GameDLCManifestResponse>(0, reason); };
    if (!onlineAuthenticator->AuthenticatedAndOnline())
        co_return refuse("Client is offline, impossible to perform the request!");
    if (contentVersion.empty())
        co_return refuse("Content version is null or empty! impossible to perform the request!");
    const std::string id = co_await FindManifestId(contentVersion);
    if (id.empty()) co_return refuse("Impossible to find a suitable manifest for game version: " + contentVersion);
    co_return co_await GetDLCManifest(id, filter);
}

// Only the value is encoded, so a key must already be fit for a URL: "language" with "a&b" gives
// filter[language]=a%26b.
static std::string FilterText(const std::string& key, const std::string& value) {
    return fmt::format("filter[{}]={}", key, UrlEncode(value));
}

Task<std::string> GMGameDLCService::FindManifestId(std::string contentVersion) {
    auto answer = co_await gmService->PerformOnline<GameDLCManifestListResponse>(
        onlineAuthenticator,
        {.Key = RouteKeys::GetDLCManifestList,
         .Url = gmService->HttpDomain() + "/dlc/versions?" + FilterText("version_name", contentVersion),
         .Auth = AuthType::SessionAuth,
         .AcceptHeader = {GameDLCManifestListResponse::AcceptHeader}});
    const auto& manifests = answer.versionedManifests;
    // The name is compared as well as the count, so a lone entry with another name gives no id,
    // just as two entries do.
    co_return manifests.size() == 1 && manifests[0].versionName == contentVersion ? manifests[0].uuid : "";
}

Task<GameDLCManifestResponse> GMGameDLCService::GetDLCManifest(const std::string& id, const GameDLCFilter& filter) {
    std::string query;
    // Empty members are left out, and the first one present gets the "?": with no platform,
    // language "en" and quality "hd" the query is ?filter[language]=en&filter[content-scale]=hd.
    for (auto& [key, value] : {std::pair("device_type", filter.platform), std::pair("language", filter.language),
                               std::pair("content-scale", filter.assetQuality)})
        if (!value.empty()) query += (query.empty() ? "?" : "&") + FilterText(key, value);
    return gmService->PerformOnline<GameDLCManifestResponse>(
        onlineAuthenticator, {.Key = RouteKeys::GetDLCManifest,
                              .Url = gmService->HttpDomain() + "/dlc/versions/" + UrlEncode(id) + query,
                              .Auth = AuthType::SessionAuth,
                              .AcceptHeader = {GameDLCManifestResponse::AcceptHeader}});
}
