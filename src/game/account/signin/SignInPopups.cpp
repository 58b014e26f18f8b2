#include "SignInPopups.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"

Ref<SignInPopup> SignInPopup::Open(const char* path) {
    auto popup = LoadScreen<SignInPopup>(path);
    CurrentScene().PopupManager->OpenAbove(popup);
    return popup;
}

void SignInPopup::OnConfirmPressed() {
    if (IsClosing()) return;
    *answer = ConfirmResult::Confirmed;
    Close(true);
}

void SignInPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields.Operation("OnConfirmPressed", &SignInPopup::OnConfirmPressed);
}
