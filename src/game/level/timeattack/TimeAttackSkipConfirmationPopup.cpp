/*
 * Passes a press of the accept button on to whoever listens, except while the popup is closing,
 * when a further press raises nothing.
 */
#include "TimeAttackSkipConfirmationPopup.h"

void TimeAttackSkipConfirmationPopup::OnAcceptButtonPressed() {
    if (!IsClosing()) AcceptButtonPressed.Raise();
}

void TimeAttackSkipConfirmationPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields.Operation("OnAcceptButtonPressed", &TimeAttackSkipConfirmationPopup::OnAcceptButtonPressed).Required();
}
