#pragma once
#include "packages/ConsentManagement/ConsentManagementService.h"
#include "packages/gamemanager/GMConsentService.h"
#include "packages/gamemanager/PlayerConsentService.h"

class AgeGateService;
class WebPages;

// What the player has agreed to with the game itself.  Its partners are the matter of ConsentManagementService, but a
// player who is too young takes back both.
class GdprService : public Tracked {
public:
    struct Surroundings {
        GMConsentService& consents;
        PlayerConsentService& playerConsents;
        AgeGateService& ages;
        ConsentManagementService& partners;
        const WebPages& pages;
        std::function<std::string()> deviceId;  // by which analytics know it, so that they can forget the player, too
        std::string tosUri;
    };
    explicit GdprService(Surroundings surroundings);

    Task<bool> GetConsent(std::string category);  // asks the server too, where it can
    void SetConsent(const std::string& category, bool isGiven);
    Event<bool> OnTargetedAdsConsentSet;

    Task<bool> GetTermsAndPolicyConsent() { return GetConsent(ConsentCategory::TERMS_OF_SERVICE); }
    Task<bool> GetTargetedAdsConsentGiven() { return GetConsent(ConsentCategory::TARGETED_ADS); }
    Task<ConsentType> GetTargetedAdsConsentType() { return consents.Load(ConsentCategory::TARGETED_ADS); }
    void SetTargetedAdsConsent(bool isGiven) { SetConsent(ConsentCategory::TARGETED_ADS, isGiven); }
    // The ad network may use the player's data, but he has not said that its ads may suit him.
    bool MayAskAboutTargetedAds();

    std::string GetTosUrl() const { return playerConsents.GetTosUrl(deviceId()); }  // this player's own; or empty
    // In the browser.  Whether they could be opened.
    bool OpenTerms() { return OpenPage("#terms"); }
    bool OpenPrivacyPolicy() { return OpenPage("#privacy"); }

    Task<bool> StartGDPRDeletionRequest();  // whether the server has forgotten the player

private:
    void CheckToUnsetGdprStateForUnderageUser(int age);
    bool OpenPage(const char* part);
    void RememberTargetedAdsConsent(bool isGiven);

    GMConsentService& consents;
    PlayerConsentService& playerConsents;
    AgeGateService& ages;
    ConsentManagementService& partners;
    const WebPages& pages;
    const std::function<std::string()> deviceId;
    const std::string tosUri;
};
