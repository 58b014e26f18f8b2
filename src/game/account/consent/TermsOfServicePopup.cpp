/*
 * Shows a new player the terms and, on acceptance, records the consent and reports how often the
 * documents were opened from here. Setup has to come before a press, because the handlers use the
 * service it stores.
 */
#include "TermsOfServicePopup.h"

#include "GdprService.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"

void TermsOfServicePopup::Setup(Ref<GdprService> gdpr, const std::string& downloadSize) {
    this->gdpr = gdpr;
    // With an empty size the whole label is hidden, so the text set next is not seen.
    downloadSizeText->Object().SetActive(!downloadSize.empty());
    downloadSizeText->Localise({downloadSize});
}

void TermsOfServicePopup::InitWithSpoofData() { Setup(Project().GdprService, "5 MB"); }

// The count grows by what the service returns, so a call that returns zero or false adds nothing.
// Terms and policy share the one count.
void TermsOfServicePopup::OnTermsPress() { timesTermsWereOpened += gdpr->OpenTerms(); }
void TermsOfServicePopup::OnPolicyPress() { timesTermsWereOpened += gdpr->OpenPrivacyPolicy(); }

void TermsOfServicePopup::OnAccept() {
    if (IsClosing()) return;
    gdpr->SetConsent(ConsentCategory::TERMS_OF_SERVICE, true);  // if this throws, the button can be pressed again
    Fire(GDPRAcceptedSignal{.TimesTermsWereOpen = timesTermsWereOpened});
    OnCloseButtonPressed();
}

void TermsOfServicePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("downloadSizeText", downloadSizeText).Required();
    fields.Operation("OnTermsPress", &TermsOfServicePopup::OnTermsPress).Required();
    fields.Operation("OnPolicyPress", &TermsOfServicePopup::OnPolicyPress).Required();
    fields.Operation("OnAccept", &TermsOfServicePopup::OnAccept).Required();
}
