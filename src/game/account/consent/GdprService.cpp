/*
 * Loads and saves consents by category and keeps the answer on targeted ads in a local flag as
 * well. An announced age below 16 takes back the consent to partners and to targeted ads.
 */
#include "GdprService.h"

#include "ConsentPreferences.h"
#include "game/account/age/AgeGateService.h"
#include "game/account/web/WebPages.h"

GdprService::GdprService(Surroundings s)
    : consents(s.consents),
      playerConsents(s.playerConsents),
      ages(s.ages),
      partners(s.partners),
      pages(s.pages),
      deviceId(std::move(s.deviceId)),
      tosUri(std::move(s.tosUri)) {
    ages.OnAgeSet.Add(this, &GdprService::CheckToUnsetGdprStateForUnderageUser);
}

Task<bool> GdprService::GetConsent(std::string category) {
    // Anything but Given is a no, so Denied and an unanswered question look alike.
    // GetTargetedAdsConsentType keeps them apart.
    bool isGiven = co_await consents.Load(category) == ConsentType::Given;
    if (category == ConsentCategory::TARGETED_ADS) RememberTargetedAdsConsent(isGiven);
    co_return isGiven;
}

// For targeted ads the local flag and the saved consent come before the event, so that listeners
// find the new answer.
void GdprService::SetConsent(const std::string& category, bool isGiven) {
    if (category == ConsentCategory::TARGETED_ADS) RememberTargetedAdsConsent(isGiven);
    consents.Save(category, isGiven ? ConsentType::Given : ConsentType::Denied);
    if (category == ConsentCategory::TARGETED_ADS) OnTargetedAdsConsentSet.Raise(isGiven);
}

bool GdprService::MayAskAboutTargetedAds() {
    // An earlier Denied doesn't prevent asking; only Given does.
    return partners.IsConsentGiven("ironSource")
           && consents.LoadLocal(ConsentCategory::TARGETED_ADS) != ConsentType::Given;
}

void GdprService::RememberTargetedAdsConsent(bool isGiven) {
    if (isGiven != LocalSaveData::HasPlayerGivenVantrelAdTrackingConsent.Get())
        LocalSaveData::HasPlayerGivenVantrelAdTrackingConsent.Set(isGiven);
}

void GdprService::CheckToUnsetGdprStateForUnderageUser(int) {
    // At 15 both consents are taken back, at 16 nothing changes. AgeGateService raises its event
    // before saving.
    if (ages.HasReachedAgeOfConsent(GateType::GDPR_Over16)) return;
    partners.Reset();
    SetTargetedAdsConsent(false);
}

bool GdprService::OpenPage(const char* part) {
    const std::string personalAddress = GetTosUrl();
    // `part` is a fragment such as "#terms", appended to the player's own address or, where that
    // is empty, to the configured one.
    return pages.Open((personalAddress.empty() ? tosUri : personalAddress) + part);
}

Task<bool> GdprService::StartGDPRDeletionRequest() { return playerConsents.StartGDPRDeletionRequest(deviceId()); }
