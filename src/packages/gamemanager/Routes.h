#pragma once
#include "packages/CommunicationServices/Http/HttpRequestBuilder.h"

class GMCAuthenticator;

ENUM(MethodType, GET, POST, PUT, DELETE, HEAD, PATCH);
ENUM(AuthType, NoAuth, NewSession, SessionAuth);  // none; what renews a session; the session's token

// The calls by their names, as log lines have them.  Unused is for a route that serves one call.
ENUM(RouteKeys, Login, PutNewSession, GetPlayer, GetInventory, GetInventoryVersion, PatchInventory,
     GetInventoryDefinitions, GetConsent, GetConsentList, GetPlayerSecret, GetSocialLinks, PutTargetedSalesConsent,
     PutTermsOfServiceConsent, PutTargetedAdsConsent, PutPushNotificationsConsent, GetStoreList, GetStoreItem,
     PostLoginAsSocialPlayer, DeleteUnlinkSocial, PutLinkOrUpdateSocialNetwork, GetPlayerState, PutPlayerState,
     GetPlayerProfile, PutPlayerProfile, DeletePlayerProfile, GetPlayerScores, PutPlayerScores, GetLeaderboards,
     GetLeaderboardMetadata, PostPlayerToLeaderboard, GetLeaderboardRanks, GetLeaderboardRanksAroundMe,
     GetFlushingLeaderboard, GetClientSettings, PostCreateClan, GetClan, PatchClan, GetClans, GetRecommendedClans,
     PostJoinClan, PostRequestJoinClan, GetClanAssignment, GetClanAssignmentByPlayer, GetClanAssignmentsByClan,
     PatchPromoteClanPlayer, DeletePlayerFromClan, DeleteLeaveClan, GetClanRequest, GetClanRequestsByPlayer,
     GetRequestsByClan, PostAcceptClanRequest, PostDeclineClanRequest, GetClanLeaderboards,
     PostClansFlushingLeaderboard, GetClanRanks, GetClanRanksAroundMe, GetAllContent, GetEventContent, GetEventRewards,
     GetEventReward, GetEventGoals, GetEventGoal, GetEventTiers, GetEventTier, GetEventPlayerData, PutEventTerminated,
     GetOTAContent, GetLeague, GetLeagueMyTeam, PutLeagueRegistration, GetDLCManifestList, GetDLCManifest,
     GetGiftAssignments, PostCreateGiftAssignments, DeleteGiftAssignment, PutDevices, GetBannedWords,
     PostReportResource, PostGiftRequest, GetListOfGiftRequests, PutFulfilGiftRequest, PostRegisterClanToLeaderboard,
     GetClansLeaderboardRanks, GetPromoCodeDetails, PutClaimPromoCode, Unused);

// One call to the game server:
//   {.Method = MethodType::PUT, .Url = routes.HttpDomain() + "/devices/" + id, .Auth = AuthType::SessionAuth}
struct RouteDefinition {
    RouteKeys Key = RouteKeys::Unused;
    MethodType Method = MethodType::GET;
    std::string Url;  // absolute: a link of the server, or its domain and a path
    AuthType Auth = AuthType::NoAuth;
    std::vector<std::string> AcceptHeader;  // the media types that the answer may have
    std::vector<int> ExpectedErrors;        // statuses that are ordinary answers of this call: never tried again
    std::string OutboundContentType;        // the media type of the body
    std::string Body;
    HttpHeaders Headers;
    unsigned TimeoutSeconds = 5, LongestSeconds = 0;  // as in HttpRequest
    bool HasPrivateBody = false;                      // no log shows it

    bool ExpectsError(int errorCode) const {
        return std::ranges::find(ExpectedErrors, errorCode) != ExpectedErrors.end();
    }
    HttpRequestBuilder CreateHttpRequestBuilder(GMCAuthenticator& gmAuth) const;  // throws UrlError
};

class Routes {
public:
    explicit Routes(std::string baseDomain);
    std::string HttpDomain() const { return "https://api." + baseDomain; }
    std::string WebSocketDomain() const { return "wss://ws." + baseDomain; }

    void Add(RouteDefinition route) { routes[route.Key] = std::move(route); }  // in place of the one before
    const RouteDefinition* Get(RouteKeys key) const;

private:
    std::string baseDomain;
    std::map<RouteKeys, RouteDefinition> routes;
};
