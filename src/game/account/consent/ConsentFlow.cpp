/*
 * Asks about the terms, the age and the partners in this order, waiting for each popup to close
 * before going on. IsNeeded tells whether anything is unsettled, HasQuestions whether Run could
 * ask something at this moment.
 */
#include "ConsentFlow.h"

#include "TermsOfServicePopup.h"
#include "engine/Screen.h"
#include "game/account/age/AgeGatePopupView.h"
#include "game/account/age/AgeGateService.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"

Task<bool> ConsentFlow::IsNeeded() {
    // Counts the partners even when they can't be asked. At 15, with the terms accepted and
    // consent still required, this says that the flow is needed, while HasQuestions says no.
    bool isSettled = co_await surroundings.gdpr.GetTermsAndPolicyConsent() && !surroundings.partners.ConsentRequired()
                     && surroundings.ages.HasUserProvidedAge();
    co_return !isSettled;
}

Task<bool> ConsentFlow::HasQuestions() {
    co_return !co_await surroundings.gdpr.GetTermsAndPolicyConsent() || !surroundings.ages.HasUserProvidedAge()
        || (MayAskForPartners() && surroundings.partners.ShouldConsentBeCollected());
}

Task<> ConsentFlow::Run() {
    if (!co_await surroundings.gdpr.GetTermsAndPolicyConsent()) co_await AskForTerms();
    Fire(GdprPopupShownSignal{});
    // Must come before the partners: MayAskForPartners lets a player without an age pass.
    if (!surroundings.ages.HasUserProvidedAge()) co_await AskForAge();
    if (!MayAskForPartners()) co_return;
    co_await surroundings.partners.ShowNoticeIfNeededAsync();
    Fire(GenericEventSignal{"user_consent_popup_shown"});
}

Task<> ConsentFlow::AskForTerms() {
    auto popup =
        CurrentScene().PopupManager->Open<TermsOfServicePopup>(&surroundings.gdpr, surroundings.downloadSize());
    co_await popup->WhenClosed();
}

Task<> ConsentFlow::AskForAge() {
    auto popup = LoadScreen<AgeGatePopupView>(AgeGatePopupView::k_popupPath);
    // Connected before the popup opens. The popup raises the age before it starts to close, so the
    // answer doesn't depend on the popup afterwards.
    popup->AgeGiven.Add(&surroundings.ages, &AgeGateService::SetAge);
    CurrentScene().PopupManager->Open(popup);
    co_await popup->WhenClosed();
}

bool ConsentFlow::MayAskForPartners() const {
    return surroundings.connectivity.ConnectionStatus()
           && surroundings.ages.HasReachedAgeOfConsent(GateType::GDPR_Over16);
}
