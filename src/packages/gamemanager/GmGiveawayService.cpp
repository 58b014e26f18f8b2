#include "GmGiveawayService.h"

#include "GMCAuthenticator.h"
#include "packages/serialisation/Serialisation.h"

namespace {
struct GiveawayIsRegisteredResponse : BaseResponse {
    int tickets = 0;
    void Describe(Fields& fields) { fields("tickets", tickets); }
};
}

// An event may name any address.  Strangers get nothing.
template<class T> Task<T> GmGiveawayService::Call(RouteDefinition route) {
    if (!hosts.IsHostOfTheGame(route.Url)) co_return BuildErrorResponse<T>(0, "no host of the game");
    route.Auth = AuthType::SessionAuth;
    route.AcceptHeader = {"application/vnd.vantrel.giveaways.registration.v1+json"};
    if (!route.Body.empty()) route.OutboundContentType = "application/vnd.api+json";
    route.HasPrivateBody = true;
    co_return co_await serviceBase->PerformOnline<T>(onlineAuthenticator, std::move(route));
}

static bool IsUnreachable(const BaseResponse& answer) { return answer.StatusCode == 0 || answer.StatusCode == 401; }

Task<GiveawayStatus> GmGiveawayService::Register(RegisterGiveawayRequest request, std::string url) {
    using enum GiveawayStatus;
    const auto answer = co_await Call<BaseResponseWithErrors>(
        {.Method = MethodType::POST, .Url = std::move(url), .ExpectedErrors = {422, 502}, .Body = Serialize(request)});
    if (IsUnreachable(answer)) co_return ServerNotReachable;
    if (answer.StatusCode == 204) co_return Success;
    const auto* error = answer.GetFirstError();
    if (answer.StatusCode != 422 || !error) co_return None;
    switch (error->clientCode) {
    case 2001: co_return AlreadyRegistered;
    case 2002: co_return InvalidEmail;
    case 2003: co_return EmailAlreadyRegistered;
    default: co_return None;
    }
}

Task<GiveawayState> GmGiveawayService::GetRegistrationState(std::string url) {
    using enum GiveawayRegisteredStatus;
    const auto answer =
        co_await Call<GiveawayIsRegisteredResponse>({.Url = std::move(url), .ExpectedErrors = {404, 502}});
    if (IsUnreachable(answer)) co_return GiveawayState{ServerNotReachable};
    if (answer.StatusCode == 404) co_return GiveawayState{NotRegistered};
    const bool isIn = answer.StatusCode == 200 || answer.StatusCode == 204;
    co_return GiveawayState{isIn ? Registered : None, answer.tickets};
}

Task<GiveawaySetTicketsStatus> GmGiveawayService::SetTickets(int tickets, std::string url) {
    using enum GiveawaySetTicketsStatus;
    const auto answer = co_await Call<SimpleResponse>({.Method = MethodType::POST,
                                                       .Url = std::move(url),
                                                       .ExpectedErrors = {404, 502},
                                                       .Body = PrintJson({{"tickets", tickets}})});
    if (IsUnreachable(answer)) co_return ServerNotReachable;
    if (answer.StatusCode == 404) co_return NotRegistered;
    co_return answer.StatusCode == 204 ? Success : None;
}
