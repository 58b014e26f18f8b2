#include "GettableData.h"

namespace {
struct GetPlayerSecretModel : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.player-summary.secret.v1+json";
    std::string secret;
    void Describe(Fields& fields) { fields("secret", secret).Secret(); }
};

struct ConsentModel : BaseResponse {
    static constexpr auto AcceptHeader = "application/vnd.vantrel.player-summary.consent.v1+json";
    std::string consent_url;
    void Describe(Fields& fields) { fields("consent_url", consent_url); }
};
}

Task<> GettableData::Refresh() {
    if (!data.empty()) co_return;
    const std::string playerId = onlineAuthenticator->Id();
    std::string content = co_await GetContent();
    if (playerId == onlineAuthenticator->Id()) data = std::move(content);
}

Task<std::string> GmSecretService::GetContent() { co_return (co_await Get<GetPlayerSecretModel>("/secret")).secret; }

Task<std::string> GmConsentUrlService::GetContent() { co_return (co_await Get<ConsentModel>("/consent")).consent_url; }
