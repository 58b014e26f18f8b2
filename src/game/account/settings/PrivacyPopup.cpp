/*
 * Leads the player to the terms, the policy, the choices about partners and the deletion of his
 * data. Whether the choices are offered is settled once, in Setup.
 */
#include "PrivacyPopup.h"

#include "engine/Screen.h"
#include "game/account/age/AgeGateService.h"
#include "game/account/consent/GdprService.h"
#include "game/account/leaving/ConfirmDeleteDataPopup.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "packages/ConsentManagement/ConsentManagementService.h"

void PrivacyPopup::Setup() {
    auto partners = ServiceManager::Get<ConsentManagementService>();
    // Both must hold: a player below the age of consent does not get the button even where consent
    // is required.
    manageConsent->SetActive(partners->ConsentRequired()
                             && Project().AgeGateService->HasReachedAgeOfConsent(GateType::GDPR_Over16));
}

void PrivacyPopup::OnTermsPressed() { Project().GdprService->OpenTerms(); }
void PrivacyPopup::OnPolicyPressed() { Project().GdprService->OpenPrivacyPolicy(); }
void PrivacyPopup::OnManageConsentPressed() {
    if (!IsClosing()) (void)ServiceManager::Get<ConsentManagementService>()->ShowPreferences();
}

void PrivacyPopup::OnDeletePressed() {
    // OpenInPlaceOfCurrent replaces whichever popup is current. If another one is in front of
    // this, the press is dropped, or that one would be replaced.
    if (IsClosing() || manager->CurrentPopup() != this) return;
    // With false the popup starts at its prompt, so nothing is deleted by this press alone.
    manager->OpenInPlaceOfCurrent<ConfirmDeleteDataPopup>(/*isInDeletionScene=*/false);
}

void PrivacyPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("manageConsent", manageConsent).Required();
    fields.Operation("OnTermsPressed", &PrivacyPopup::OnTermsPressed).Required();
    fields.Operation("OnPolicyPressed", &PrivacyPopup::OnPolicyPressed).Required();
    fields.Operation("OnManageConsentPressed", &PrivacyPopup::OnManageConsentPressed).Required();
    fields.Operation("OnDeletePressed", &PrivacyPopup::OnDeletePressed).Required();
}
