/*
 * Turns a button press or Escape into one event. Choose closes the popup before raising it, and
 * ignores presses once closing has begun.
 */
#include "TimeAttackLosePopup.h"

void TimeAttackLosePopup::Choose(Event<>& choice) {
    if (!IsAtRest() || IsClosing()) return;
    OnCloseButtonPressed();
    choice.Raise();
}

void TimeAttackLosePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields.Operation("OnRetryPressed", &TimeAttackLosePopup::OnRetryPressed).Required();
    fields.Operation("OnQuitPressed", &TimeAttackLosePopup::OnQuitPressed).Required();
}
