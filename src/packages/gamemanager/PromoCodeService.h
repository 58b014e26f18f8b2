#pragma once
#include "ServiceBase.h"

ENUM(PromoCodeStatus, Undefined, Claimed, UnclaimableAlreadyClaimed, ServerNotReachable, InvalidPromoCode,
     UnclaimableNoRemainingUses, UnclaimableExpired, Claimable);

struct PromoCodeTiming {
    DateTime Start;
    std::optional<DateTime> End;
    bool IsUnending() const { return !End; }
};

struct PromoCodeData {
    PromoCodeStatus Status = PromoCodeStatus::Undefined;
    Json Payload = nullptr;  // null also for a code that has expired or is used up
    std::optional<PromoCodeTiming> Timing = std::nullopt;
};

// Looks up and claims promo codes on the game server.  A claim only answers with a status: it grants nothing.  Offline,
// or with a malformed code, no call is made.
class PromoCodeService {
public:
    PromoCodeService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> authenticator)
        : serviceBase(serviceBase),
          authenticator(authenticator) {}

    Task<PromoCodeStatus> ClaimPromoCode(std::string thePromoCode);
    Task<PromoCodeData> GetPromoCodeDetails(std::string thePromoCode);

    static bool IsValid(std::string_view thePromoCode);  // up to 36 ASCII letters, digits and underscores

private:
    std::optional<PromoCodeStatus> ReasonNotToCall(const std::string& thePromoCode);
    std::string AddressOf(const std::string& thePromoCode) const;

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> authenticator;
};
