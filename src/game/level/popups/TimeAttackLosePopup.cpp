#include "TimeAttackLosePopup.h"

void TimeAttackLosePopup::OnAwake() {
    OnIntroFinished.Add(this, [this] { canExit = true; });
}

void TimeAttackLosePopup::Choose(Event<>& choice) {
    if (!canExit || IsClosing()) return;
    OnCloseButtonPressed();
    choice.Raise();
}

void TimeAttackLosePopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields.Operation("OnRetryPressed", &TimeAttackLosePopup::OnRetryPressed).Required();
    fields.Operation("OnQuitPressed", &TimeAttackLosePopup::OnQuitPressed).Required();
}
