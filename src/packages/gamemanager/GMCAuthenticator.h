#pragma once
#include "GmTypes.h"
#include "Routes.h"
#include "packages/TimeService/TimeService.h"

struct MiddlewareException : std::runtime_error {
    using runtime_error::runtime_error;
};

// Holds the credentials of the session and signs requests with them, for the game's own hosts only.
class GMCAuthenticator {
    struct Middleware : IHttpMiddleware {
        GMCAuthenticator& owner;
        explicit Middleware(GMCAuthenticator& owner) : owner(owner) {}
    };
    struct NewSessionMiddleware : Middleware {
        using Middleware::Middleware;
        std::string Name() const override { return "Vantrel.GameManager.GMCAuthenticator+NewSessionMiddleware"; }
        void PrepareRequest(HttpRequest& request) override;
    };
    struct SessionAuthMiddleware : Middleware {
        using Middleware::Middleware;
        std::string Name() const override { return "Vantrel.GameManager.GMCAuthenticator+SessionAuthMiddleware"; }
        void PrepareRequest(HttpRequest& request) override;
    };

public:
    struct Surroundings {
        std::string gameCode;
        std::string baseDomain;  // of the game's own hosts
        Ref<ITimeProvider> timeService;
    };
    GMCAuthenticator(Surroundings surroundings, std::function<Task<ResponseType>()> reauth)
        : surroundings(std::move(surroundings)),
          reauth(std::move(reauth)) {}

    const std::string& BaseDomain() const { return surroundings.baseDomain; }
    Task<ResponseType> TriggerReAuth();
    Task<>
    TriggerReauthIfNecessary(AuthType authType);  // before a call that a session about to expire would not survive

    std::string SessionId, SessionSecret;  // renew the session
    std::string SessionToken;
    DateTime SessionExpiry;
    ResponseType LastAuthResult = ResponseType::Success;
    NewSessionMiddleware NewSessionAuth{*this};
    SessionAuthMiddleware SessionAuth{*this};

    // Only such hosts get the player's session, and what he has typed about himself.
    bool IsHostOfTheGame(const std::string& address) const;

private:
    void Sign(HttpRequest& request, const std::string& credentials) const;

    const Surroundings surroundings;
    const std::function<Task<ResponseType>()> reauth;
};
