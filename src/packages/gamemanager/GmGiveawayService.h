#pragma once
#include "ServiceBase.h"

ENUM(GiveawayRegisteredStatus, None, NotRegistered, Registered, ServerNotReachable);
ENUM(GiveawayStatus, None, Success, AlreadyRegistered, InvalidEmail, ServerNotReachable, EmailAlreadyRegistered);
ENUM(GiveawaySetTicketsStatus, None, NotRegistered, Success, ServerNotReachable);

struct GiveawayState {
    GiveawayRegisteredStatus Status = GiveawayRegisteredStatus::None;
    int Tickets = 0;
};

struct RegisterGiveawayRequest {
    std::string name, email;
    bool marketingUsageConsent = false;
    void Describe(Fields& fields) {
        fields("name", name);
        fields("email", email);
        fields("marketingUsageConsent", marketingUsageConsent);
    }
};

// Who has entered a prize draw, and with how many tickets.  Each address comes with an event.  None means that the
// server said something else; nothing here throws.
class IGiveawayAdapter : public Tracked {
public:
    virtual Task<GiveawayStatus> Register(RegisterGiveawayRequest request, std::string url) = 0;
    virtual Task<GiveawayState> GetRegistrationState(std::string url) = 0;
    virtual Task<GiveawaySetTicketsStatus> SetTickets(int tickets, std::string url) = 0;
};

class GmGiveawayService : public IGiveawayAdapter {
public:
    GmGiveawayService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator,
                      const GMCAuthenticator& hosts)
        : serviceBase(serviceBase),
          onlineAuthenticator(onlineAuthenticator),
          hosts(hosts) {}

    Task<GiveawayStatus> Register(RegisterGiveawayRequest request, std::string url) override;
    Task<GiveawayState> GetRegistrationState(std::string url) override;
    Task<GiveawaySetTicketsStatus> SetTickets(int tickets, std::string url) override;

private:
    template<class T> Task<T> Call(RouteDefinition route);

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
    const GMCAuthenticator& hosts;
};
