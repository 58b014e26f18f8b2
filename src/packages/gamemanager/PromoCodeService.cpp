/*
 * Turns the game server's answers about promo codes into a PromoCodeStatus. Both calls first pass
 * ReasonNotToCall, then build their address from the code and go through the service base. A
 * status comes from the HTTP result or, where the server gives one, from its own number for the
 * case. The details call also carries timing and payload, the latter only for some statuses.
 */
#include "PromoCodeService.h"

namespace {
struct PromoClaimability {
    int claimableStatus = 0;
    void Describe(Fields& fields) { fields("claimableStatus", claimableStatus); }
};

struct PromoCodeModel {
    Json payload;
    PromoCodeTiming timing;
    void Describe(Fields& fields) {
        fields("payload", payload);
        fields("startTime", timing.Start);
        fields("endTime", timing.End);
    }
};

struct PromoCodeDetailsResponse : BaseResponse {
    std::optional<PromoClaimability> claimable;
    std::optional<PromoCodeModel> promoCode;

    void Describe(Fields& fields) {
        fields("claimable", claimable);
        fields("promoCode", promoCode);
    }
};

// Serves both calls: the claim passes the first error's number, the details their claimableStatus.
// Two numbers share one result, so 1002 and 1004 both give InvalidPromoCode, and an unlisted
// number gives Undefined.
PromoCodeStatus FromGmErrorClientCode(int clientCode) {
    switch (clientCode) {
    case 1001: return PromoCodeStatus::UnclaimableAlreadyClaimed;
    case 1002:
    case 1004: return PromoCodeStatus::InvalidPromoCode;
    case 1003: return PromoCodeStatus::UnclaimableNoRemainingUses;
    case 1005: return PromoCodeStatus::UnclaimableExpired;
    default: return PromoCodeStatus::Undefined;
    }
}

// A 401 counts as unreachable, just as no answer (0) does. Success has no status of its own here:
// 200 gives Undefined, which callers replace when they know more.
PromoCodeStatus PromoStatusOfHttp(int statusCode) {
    if (statusCode == 0 || statusCode == 401) return PromoCodeStatus::ServerNotReachable;
    return statusCode == 404 ? PromoCodeStatus::InvalidPromoCode : PromoCodeStatus::Undefined;
}

// Undefined is included so that a details answer without a claimable part still shows its payload.
bool ShowsPayload(PromoCodeStatus status) {
    using enum PromoCodeStatus;
    return status == Claimable || status == UnclaimableAlreadyClaimed || status == Undefined;
}
}

bool PromoCodeService::IsValid(std::string_view thePromoCode) {
    constexpr std::string_view allowed = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_";
    // AddressOf puts the code into the path without escaping it, so the allowed characters must
    // stay ones that a URL path takes literally. The empty test is needed because a search in an
    // empty text finds no forbidden character either.
    return !thePromoCode.empty() && thePromoCode.size() <= 36
           && thePromoCode.find_first_not_of(allowed) == std::string_view::npos;
}

std::optional<PromoCodeStatus> PromoCodeService::ReasonNotToCall(const std::string& thePromoCode) {
    // Connectivity is asked first, so a malformed code gives ServerNotReachable while offline and
    // InvalidPromoCode only when online.
    if (!authenticator->AuthenticatedAndOnline()) return PromoCodeStatus::ServerNotReachable;
    if (!IsValid(thePromoCode)) return PromoCodeStatus::InvalidPromoCode;
    return std::nullopt;
}

std::string PromoCodeService::AddressOf(const std::string& thePromoCode) const {
    return serviceBase->HttpDomain() + "/promo-codes/code-id/" + thePromoCode;
}

Task<PromoCodeStatus> PromoCodeService::ClaimPromoCode(std::string thePromoCode) {
    if (auto reason = ReasonNotToCall(thePromoCode)) co_return *reason;
    // Listing 404 keeps the dispatcher from trying again, since it would otherwise repeat a call
    // with that status.
    auto answer =
        co_await serviceBase->PerformManagedRoute<BaseResponseWithErrors>({.Key = RouteKeys::PutClaimPromoCode,
                                                                           .Method = MethodType::PUT,
                                                                           .Url = AddressOf(thePromoCode) + "/claim",
                                                                           .Auth = AuthType::SessionAuth,
                                                                           .ExpectedErrors = {404, 422}});
    if (answer.StatusCode == 204) co_return PromoCodeStatus::Claimed;
    // A 422 whose body holds no readable error list falls through and ends as Undefined.
    if (auto* error = answer.GetFirstError(); error && answer.StatusCode == 422)
        co_return FromGmErrorClientCode(error->clientCode);
    co_return PromoStatusOfHttp(answer.StatusCode);
}

Task<PromoCodeData> PromoCodeService::GetPromoCodeDetails(std::string thePromoCode) {
    if (auto reason = ReasonNotToCall(thePromoCode)) co_return PromoCodeData{*reason};
    auto answer = co_await serviceBase->PerformManagedRoute<PromoCodeDetailsResponse>(
        {.Key = RouteKeys::GetPromoCodeDetails,
         .Url = AddressOf(thePromoCode),
         .Auth = AuthType::SessionAuth,
         .AcceptHeader = {"application/vnd.vantrel.promo-codes.promo-code.v1+json"},
         .ExpectedErrors = {404}});
    // This holds when the answer has no claimable part: a 404 gives InvalidPromoCode, and a body
    // that could not be read arrives with status 0 and gives ServerNotReachable.
    PromoCodeData data{PromoStatusOfHttp(answer.StatusCode)};
    if (answer.claimable) {
        const int code = answer.claimable->claimableStatus;
        // Zero has to be caught here, as the mapping would make it Undefined; 1003, for example,
        // becomes UnclaimableNoRemainingUses.
        data.Status = code == 0 ? PromoCodeStatus::Claimable : FromGmErrorClientCode(code);
    }
    if (answer.promoCode) {
        data.Timing = answer.promoCode->timing;
        // Needs the final status, so it comes after the claimable part. With 1005 the caller gets
        // the timing but a null payload.
        if (ShowsPayload(data.Status)) data.Payload = answer.promoCode->payload;
    }
    co_return data;
}
