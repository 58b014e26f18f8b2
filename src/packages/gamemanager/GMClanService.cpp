/*
 * Turns each clan operation into one HTTP call with a typed answer. A method builds its
 * RouteDefinition with Route, adds a query, a body or expected errors where it needs them, and
 * hands it to Ask for one record, to AskForList for several, or to Tell when only the outcome
 * counts. All three end in ServiceBase::PerformOnline with the same authenticator.
 */
#include "GMClanService.h"

// All but the last go out as Accept headers; the last and giftRequestType also name the type of a
// body that is sent. The versions are not in step: the list of assignments and the gift requests
// are at v2, the other records at v1.
static constexpr auto clanType = "application/vnd.vantrel.clans.clan.v1+json",
                      clanListType = "application/vnd.vantrel.clans.clan-list.v1+json",
                      assignmentType = "application/vnd.vantrel.clans.clan-assignment.v1+json",
                      assignmentListType = "application/vnd.vantrel.clans.clan-assignment-list.v2+json",
                      requestType = "application/vnd.vantrel.clans.clan-request.v1+json",
                      requestListType = "application/vnd.vantrel.clans.clan-request-list.v1+json",
                      giftRequestType = "application/vnd.vantrel.clans.clan-gift-request.v2+json",
                      giftRequestListType = "application/vnd.vantrel.clans.clan-gift-request-list.v2+json",
                      postedClanType = "application/vnd.api+json";

namespace {
// The server puts its payload under "data", and this envelope takes it off. T is the record itself
// in Ask, but raw Json in AskForList, which reads the entries one by one.
template<class T> struct ClansAnswer : BaseResponse {
    T data{};
    void Describe(Fields& fields) { fields("data", data); }
};
}

// The route is taken by value, so it lives in the coroutine and outlasts the arguments of the
// method that built it.
template<class T> Task<DataResponse<T>> GMClanService::Ask(RouteDefinition route) {
    auto answer = co_await serviceBase->PerformOnline<ClansAnswer<T>>(onlineAuthenticator, std::move(route));
    // Only data is moved out, so the status and the error of the answer are still whole when they
    // are passed on.
    co_return DataResponse<T>(std::move(answer.data), answer);
}

// Asks for raw Json instead of a vector of T, because one bad entry would otherwise spoil the
// reading of the whole list.
template<class T> Task<DataResponse<std::vector<T>>> GMClanService::AskForList(RouteDefinition route, bool areWrapped) {
    auto answer = co_await serviceBase->PerformOnline<ClansAnswer<Json>>(onlineAuthenticator, std::move(route));
    std::vector<T> entries;
    // An error may come without an array. An empty one then takes its place, so the loop does not
    // run and the caller gets an empty list together with the answer's error.
    if (!answer.data.is_array()) answer.data = Json::array();
    for (const Json& entry : answer.data) {
        try {
            T read;
            // A wrapped entry looks like {"data": {...}} and is opened first; without "data" it is
            // read as null. For an entry that is no object value() throws, which costs only that
            // entry, as the catch takes every std::exception.
            FromJson(areWrapped ? entry.value("data", Json()) : entry, read);
            entries.push_back(std::move(read));
        } catch (const std::exception& error) {
            Log(LogLevel::Info, fmt::format("An entry of {} is left out: {}", route.Url, error.what()));
        }
    }
    co_return DataResponse<std::vector<T>>(std::move(entries), answer);
}

// Ids come from the server, and some of them from other players' messages.  Hyphens are harmless, and the names of
// routes hold some.
RouteDefinition GMClanService::Route(RouteKeys key, MethodType method, const std::vector<std::string>& path,
                                     const char* accepts) const {
    RouteDefinition route = {
        .Key = key, .Method = method, .Url = serviceBase->HttpDomain() + "/clans", .Auth = AuthType::SessionAuth};
    // Each part is encoded by itself, so a slash within an id cannot open a further segment. With
    // {"7f-2a", "join"} the hyphen becomes %2D and is turned back, and the address ends in
    // /clans/7f-2a/join. An empty path leaves /clans itself.
    for (const std::string& part : path) route.Url += "/" + Replaced(UrlEncode(part), "%2D", "-");
    // The calls that go through Tell give no type, as they read no record from the answer.
    if (accepts) route.AcceptHeader = {accepts};
    return route;
}

// ---- Clans ----

Task<GMClanService::Clan> GMClanService::GetClan(std::string clanUuid) {
    return Ask<ClanDataModel>(Route(RouteKeys::GetClan, MethodType::GET, {clanUuid}, clanType));
}

Task<GMClanService::Clans> GMClanService::GetRecommendedClans(RecommendedClansQuery query) {
    RouteDefinition route = Route(RouteKeys::GetRecommendedClans, MethodType::GET, {"recommend"}, clanListType);
    // The query is added after Route has run, which would encode the question mark as part of a
    // segment.
    route.Url += "?" + query.BuildQueryString();
    // Clans in a list each sit in a "data" of their own. The other lists of this service come bare
    // and leave areWrapped false.
    return AskForList<ClanDataModel>(std::move(route), /*areWrapped=*/true);
}

Task<GMClanService::Clans> GMClanService::SearchClans(ClansSearchParameters parameters) {
    RouteDefinition route = Route(RouteKeys::GetClans, MethodType::GET, {}, clanListType);
    route.Url += "?" + parameters.BuildQueryString();
    return AskForList<ClanDataModel>(std::move(route), /*areWrapped=*/true);
}

// Shared by creating and updating, which differ only in method and path. The body is sent under
// another content type than the one accepted for the answer.
static RouteDefinition WithClanBody(RouteDefinition route, const ClanPostModel& clan) {
    route.OutboundContentType = postedClanType;
    route.Body = PrintJson(ToJson(clan));
    return route;
}

Task<GMClanService::Clan> GMClanService::CreateClan(ClanPostModel clan) {
    return Ask<ClanDataModel>(WithClanBody(Route(RouteKeys::PostCreateClan, MethodType::POST, {}, clanType), clan));
}

Task<GMClanService::Clan> GMClanService::UpdateClan(ClanPostModel clan, std::string clanUuid) {
    return Ask<ClanDataModel>(WithClanBody(Route(RouteKeys::PatchClan, MethodType::PATCH, {clanUuid}, clanType), clan));
}

// ---- Members ----

Task<GMClanService::Assignment> GMClanService::GetMyClanAssignment() {
    RouteDefinition route = Route(RouteKeys::GetClanAssignmentByPlayer, MethodType::GET,
                                  {"assignments", onlineAuthenticator->Id()}, assignmentType);
    // Having no clan is an ordinary state, so its 404 is listed as expected.
    route.ExpectedErrors = {404};
    return Ask<ClanAssignmentDataModel>(std::move(route));
}

Task<GMClanService::Assignments> GMClanService::GetClanAssignmentsForClan(std::string clanUuid) {
    RouteDefinition route =
        Route(RouteKeys::GetClanAssignmentsByClan, MethodType::GET, {clanUuid, "assignments"}, assignmentListType);
    route.ExpectedErrors = {404};
    return AskForList<ClanAssignmentDataModel>(std::move(route));
}

Task<GMClanService::Assignment> GMClanService::JoinClan(std::string clanUuid) {
    return Ask<ClanAssignmentDataModel>(
        Route(RouteKeys::PostJoinClan, MethodType::POST, {clanUuid, "join"}, assignmentType));
}

Task<SimpleResponse> GMClanService::LeaveClan(std::string clanUuid) {
    return Tell(Route(RouteKeys::DeleteLeaveClan, MethodType::DELETE, {clanUuid, "leave"}));
}

Task<SimpleResponse> GMClanService::PromotePlayerToOwner(std::string clanUuid, std::string assignmentUuid) {
    return Tell(Route(RouteKeys::PatchPromoteClanPlayer, MethodType::PATCH,
                      {clanUuid, "assignments", assignmentUuid, "promote"}));
}

Task<SimpleResponse> GMClanService::KickPlayer(std::string clanUuid, std::string assignmentUuid, bool isPermanent) {
    RouteDefinition route =
        Route(RouteKeys::DeletePlayerFromClan, MethodType::DELETE, {clanUuid, "assignments", assignmentUuid, "kick"});
    // The flag is written out in both cases, so that neither kind of kick rests on a default of
    // the server.
    route.Url += isPermanent ? "?permanent=true" : "?permanent=false";
    return Tell(std::move(route));
}

// ---- Requests to join ----

Task<GMClanService::Request> GMClanService::RequestToJoinClan(std::string clanUuid) {
    return Ask<ClanRequestDataModel>(
        Route(RouteKeys::PostRequestJoinClan, MethodType::POST, {clanUuid, "request-to-join"}, requestType));
}

Task<GMClanService::Request> GMClanService::GetClanRequest(std::string clanUuid, std::string requestUuid) {
    RouteDefinition route =
        Route(RouteKeys::GetClanRequest, MethodType::GET, {clanUuid, "requests", requestUuid}, requestType);
    route.ExpectedErrors = {404};
    return Ask<ClanRequestDataModel>(std::move(route));
}

Task<GMClanService::Requests> GMClanService::GetRequestsByClan(std::string clanUuid) {
    return AskForList<ClanRequestDataModel>(
        Route(RouteKeys::GetRequestsByClan, MethodType::GET, {clanUuid, "requests"}, requestListType));
}

Task<GMClanService::Assignment> GMClanService::AcceptClanRequest(std::string clanUuid, std::string requestUuid) {
    // Accepting answers with the new membership, so an assignment is read here and not a request.
    // Declining yields no record and goes through Tell.
    return Ask<ClanAssignmentDataModel>(Route(RouteKeys::PostAcceptClanRequest, MethodType::POST,
                                              {clanUuid, "requests", requestUuid, "accept"}, assignmentType));
}

Task<SimpleResponse> GMClanService::DeclineClanRequest(std::string clanUuid, std::string requestUuid) {
    return Tell(
        Route(RouteKeys::PostDeclineClanRequest, MethodType::POST, {clanUuid, "requests", requestUuid, "decline"}));
}

// ---- Requests for lives ----

Task<DataResponse<ClanGiftRequestModel>> GMClanService::PostGiftRequest(std::string clanUuid, int maxContributors,
                                                                        Json gift) {
    RouteDefinition route =
        Route(RouteKeys::PostGiftRequest, MethodType::POST, {clanUuid, "gift-requests"}, giftRequestType);
    route.OutboundContentType = giftRequestType;
    // For three contributors this prints {"data": {"attributes": {"max_contributors": 3,
    // "gift_data": ...}}}. A braced list becomes an object only while each of its elements is a
    // pair that starts with a string; otherwise it turns into an array.
    route.Body = PrintJson(
        {{"data", {{"attributes", {{"max_contributors", maxContributors}, {"gift_data", std::move(gift)}}}}}});
    return Ask<ClanGiftRequestModel>(std::move(route));
}

Task<DataResponse<std::vector<ClanGiftRequestModel>>> GMClanService::GetListOfGiftRequests(std::string clanUuid) {
    return AskForList<ClanGiftRequestModel>(
        Route(RouteKeys::GetListOfGiftRequests, MethodType::GET, {clanUuid, "gift-requests"}, giftRequestListType));
}

Task<SimpleResponse> GMClanService::PutFulfilGiftRequest(std::string clanUuid, std::string giftRequestUuid) {
    // No body is sent and no contributor is named: the address holds just the clan and the
    // request.
    return Tell(Route(RouteKeys::PutFulfilGiftRequest, MethodType::PUT,
                      {clanUuid, "gift-requests", giftRequestUuid, "contributors"}));
}
