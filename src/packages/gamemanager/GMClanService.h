#pragma once
#include "ClanModels.h"
#include "ClanQueries.h"
#include "GmTypes.h"
#include "ServiceBase.h"

// Everything about clans at the game server.  Nothing here throws or is kept: look at an answer's WasError.  Entries of
// a list that cannot be read are left out of it.
class GMClanService {
public:
    using Clan = DataResponse<ClanDataModel>;
    using Clans = DataResponse<std::vector<ClanDataModel>>;
    using Assignment = DataResponse<ClanAssignmentDataModel>;
    using Assignments = DataResponse<std::vector<ClanAssignmentDataModel>>;
    using Request = DataResponse<ClanRequestDataModel>;
    using Requests = DataResponse<std::vector<ClanRequestDataModel>>;

    GMClanService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator)
        : serviceBase(serviceBase),
          onlineAuthenticator(onlineAuthenticator) {}

    // ---- Clans ----
    Task<Clan> GetClan(std::string clanUuid);
    Task<Clans> GetRecommendedClans(RecommendedClansQuery query);
    Task<Clans> SearchClans(ClansSearchParameters parameters);
    Task<Clan> CreateClan(ClanPostModel clan);
    Task<Clan> UpdateClan(ClanPostModel clan, std::string clanUuid);

    // ---- Members ----
    Task<Assignment> GetMyClanAssignment();  // a 404, or one without a clan: the player has none
    Task<Assignments> GetClanAssignmentsForClan(std::string clanUuid);
    Task<Assignment> JoinClan(std::string clanUuid);
    Task<SimpleResponse> LeaveClan(std::string clanUuid);
    Task<SimpleResponse> PromotePlayerToOwner(std::string clanUuid, std::string assignmentUuid);
    Task<SimpleResponse> KickPlayer(std::string clanUuid, std::string assignmentUuid, bool isPermanent);

    // ---- Requests to join ----
    Task<Request> RequestToJoinClan(std::string clanUuid);
    Task<Request> GetClanRequest(std::string clanUuid, std::string requestUuid);
    Task<Requests> GetRequestsByClan(std::string clanUuid);
    Task<Assignment> AcceptClanRequest(std::string clanUuid, std::string requestUuid);
    Task<SimpleResponse> DeclineClanRequest(std::string clanUuid, std::string requestUuid);

    // ---- Requests for lives ----
    // The gift is what each helper's gift will carry.
    Task<DataResponse<ClanGiftRequestModel>> PostGiftRequest(std::string clanUuid, int maxContributors, Json gift);
    Task<DataResponse<std::vector<ClanGiftRequestModel>>> GetListOfGiftRequests(std::string clanUuid);
    Task<SimpleResponse> PutFulfilGiftRequest(std::string clanUuid, std::string giftRequestUuid);

private:
    RouteDefinition Route(RouteKeys key, MethodType method, const std::vector<std::string>& path,
                          const char* accepts = nullptr) const;
    template<class T> Task<DataResponse<T>> Ask(RouteDefinition route);
    template<class T> Task<DataResponse<std::vector<T>>> AskForList(RouteDefinition route, bool areWrapped = false);
    Task<SimpleResponse> Tell(RouteDefinition route) {
        return serviceBase->PerformOnline<SimpleResponse>(onlineAuthenticator, std::move(route));
    }

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
};
