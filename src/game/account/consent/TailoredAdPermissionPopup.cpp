/*
 * Asks once, before an ad, whether ads may be tailored. AskIfDue opens the popup and waits until
 * it is gone, while LoadAnswer fetches the earlier answer and only then shows the continue button.
 * Accepting saves the choice, reports it and closes. The result tells whether to go on to the ad,
 * not whether tailoring was allowed.
 */
#include "TailoredAdPermissionPopup.h"

#include "GdprService.h"
#include "engine/Screen.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"

Task<bool> TailoredAdPermissionPopup::AskIfDue(std::string context) {
    const bool wasAsked = Project().Player->Model<PlayerBehaviour>()->NumAdsConsentPopupShown > 0;
    // True also when there is nothing to ask, so that the caller goes on. The count rises only
    // after the answer has loaded, so a popup that vanished earlier doesn't count as asked.
    if (wasAsked || !Project().GdprService->MayAskAboutTargetedAds()) co_return true;
    auto popup = LoadScreen<TailoredAdPermissionPopup>(PopupPath);
    popup->Setup(context);
    // Shared with the popup, which no longer exists when the loop below ends.
    const std::shared_ptr<bool> agreedToWatchAd = popup->agreedToWatchAd;
    CurrentScene().PopupManager->OpenAbove(popup);
    while (popup) co_await NextFrame();
    co_return *agreedToWatchAd;
}

void TailoredAdPermissionPopup::Setup(std::string context) {
    this->context = std::move(context);
    (void)LoadAnswer();
}

Task<> TailoredAdPermissionPopup::LoadAnswer() {
    // The popup may be destroyed during the wait, and `this` can't tell; the reference becomes
    // empty.
    const Ref<TailoredAdPermissionPopup> self = this;
    continueButton->SetActive(false);
    ConsentType answer = co_await Project().GdprService->GetTargetedAdsConsentType();
    if (!self) co_return;  // the player was faster
    // Noted before OnAcceptPressed can overwrite the consent, because the signal reports the
    // previous state.
    if (answer == ConsentType::Given) initialState = "True";
    if (answer == ConsentType::Denied) initialState = "False";
    auto behaviour = Project().Player->Model<PlayerBehaviour>();
    // Counted before the continue button appears, so the signal includes this showing: the count
    // goes from 0 to 1 and TimesShown is 1.
    ++behaviour->NumAdsConsentPopupShown;
    ++behaviour->NumAttemptsAdsGDPR;
    loading->SetActive(false);
    continueButton->SetActive(true);
}

void TailoredAdPermissionPopup::OnAcceptPressed() {
    if (IsClosing()) return;
    auto behaviour = Project().Player->Model<PlayerBehaviour>();
    *agreedToWatchAd = true;
    // The check box may be off: the player still goes on to the ad, and the consent is saved as
    // denied.
    Project().GdprService->SetTargetedAdsConsent(tailoredAdsCheck->isOn);
    Fire(GDPRAdvertShownSignal{.Context = context,
                               .Type = "OldGDPR",
                               .TimesShown = behaviour->NumAdsConsentPopupShown,
                               .NumAttemptsGDPR = behaviour->NumAttemptsAdsGDPR,
                               .NumAttemptsIDFA = behaviour->NumAttemptsAdsIDFA,
                               .PreviousStateGDPR = initialState,
                               .PreviousStateIDFA = "AUTHORIZED",
                               .AcceptedVantrelPopup = tailoredAdsCheck->isOn});
    Close(true);
}

void TailoredAdPermissionPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("tailoredAdsCheck", tailoredAdsCheck).Required();
    fields("loading", loading).Required();
    fields("continueButton", continueButton).Required();
    fields.Operation("OnAcceptPressed", &TailoredAdPermissionPopup::OnAcceptPressed).Required();
}
