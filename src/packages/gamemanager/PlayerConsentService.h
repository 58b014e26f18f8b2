#pragma once
#include "GMCAuthenticator.h"
#include "GettableData.h"

// Leads the player to the terms and the privacy policy, and asks the server to forget him.  Both carry a token that
// only this player's server can read.
class PlayerConsentService {
public:
    struct Surroundings {
        Ref<ServiceBase> serviceBase;
        Ref<IOnlineAuthenticator> onlineAuthenticator;
        const GMCAuthenticator& gmAuth;
        const GettableData& secret;
        const GettableData& consentUrl;
        std::string gameCode;
        std::string tokenVector;  // which the server knows too
    };
    explicit PlayerConsentService(Surroundings surroundings) : surroundings(std::move(surroundings)) {}

    std::string GetTosUrl(const std::string& deviceId);         // empty when offline, or when the server gave none
    Task<bool> StartGDPRDeletionRequest(std::string deviceId);  // whether the server has forgotten the player
    std::string BuildEncryptedData(const std::string& deviceId);

private:
    bool CanBuildToken() {
        return surroundings.onlineAuthenticator->AuthenticatedAndOnline() && !surroundings.secret.Data().empty();
    }
    const Surroundings surroundings;
};
