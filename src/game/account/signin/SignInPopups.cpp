/*
 * Opens the sign-in popups and turns their buttons into answers, events and calls of SocialFlow. A
 * confirming popup leaves its answer in a shared value, so that it can still be read when the
 * popup has gone. The options popup keeps the context and the callback from Setup until the player
 * chooses to connect.
 */
#include "SignInPopups.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

Ref<SignInPopup> SignInPopup::Open(const char* path) {
    auto popup = LoadScreen<SignInPopup>(path);
    CurrentScene().PopupManager->OpenAbove(popup);
    return popup;
}

Ref<SignInPopup> SignInPopup::OpenInPlaceOfCurrent(const char* path) {
    auto popup = LoadScreen<SignInPopup>(path);
    CurrentScene().PopupManager->OpenInPlaceOfCurrent(popup);
    return popup;
}

void SignInPopup::OnConfirmPressed() {
    // A second press during the closing would otherwise raise confirmed again, and what listens
    // would start twice.
    if (IsClosing()) return;
    *answer = ConfirmResult::Confirmed;
    confirmed.Raise();
    Close(true);
}

void SignInPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields.Operation("OnConfirmPressed", &SignInPopup::OnConfirmPressed);
}

void SignInOptionsPopup::Open(const std::string& analyticsContext, SocialFlow::Completed completed) {
    CurrentScene().PopupManager->OpenAbove<SignInOptionsPopup>(analyticsContext, std::move(completed));
}

void SignInOptionsPopup::Setup(const std::string& analyticsContext, SocialFlow::Completed whenCompleted) {
    context = analyticsContext;
    completed = std::move(whenCompleted);
    // Without a flow the account counts as not linked, so exactly one of the two halves is shown
    // in either case.
    const bool isLinked = SocialFlow::Current() && SocialFlow::Current()->IsFacebookLinked();
    signedIn->SetActive(isLinked);
    signedOut->SetActive(!isLinked);
}

void SignInOptionsPopup::OnConnectPressed() {
    if (IsClosing()) return;
    Close(true);
    SocialFlow::Current()->LinkToFacebook(context, completed);
}

void SignInOptionsPopup::OnDisconnectPressed() {
    if (IsClosing()) return;
    Close(true);
    SocialFlow::Current()->UnlinkFromFacebook();
}

void SignInOptionsPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("signedIn", signedIn).Required();
    fields("signedOut", signedOut).Required();
    fields.Operation("OnConnectPressed", &SignInOptionsPopup::OnConnectPressed).Required();
    fields.Operation("OnDisconnectPressed", &SignInOptionsPopup::OnDisconnectPressed).Required();
}
