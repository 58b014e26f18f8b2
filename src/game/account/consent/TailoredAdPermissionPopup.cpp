#include "TailoredAdPermissionPopup.h"

#include "GdprService.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"

void TailoredAdPermissionPopup::Setup(std::string context) {
    this->context = std::move(context);
    (void)LoadAnswer();
}

Task<> TailoredAdPermissionPopup::LoadAnswer() {
    continueButton->SetActive(false);
    ConsentType answer = co_await Project().GdprService->GetTargetedAdsConsentType();
    if (answer == ConsentType::Given) initialState = "True";
    if (answer == ConsentType::Denied) initialState = "False";
    auto behaviour = Project().Player->Model<PlayerBehaviour>();
    ++behaviour->NumAdsConsentPopupShown;
    ++behaviour->NumAttemptsAdsGDPR;
    loading->SetActive(false);
    continueButton->SetActive(true);
}

void TailoredAdPermissionPopup::OnAcceptPressed() {
    if (IsClosing()) return;
    auto behaviour = Project().Player->Model<PlayerBehaviour>();
    agreedToWatchAd = true;
    OnTargetingAccepted.Raise(tailoredAdsCheck->isOn);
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
