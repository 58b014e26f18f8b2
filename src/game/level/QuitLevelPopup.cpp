/*
 * Fills the popup with the level's goals and reports the player's wish to quit through an event.
 */
#include "QuitLevelPopup.h"

#include "LevelServices.h"
#include "ObjectivesDisplay.h"

void QuitLevelPopup::Setup(const GameObjectiveModel& objectives) {
    objectivesDisplay->SetUpObjectives(objectives, Services().Content());
}

void QuitLevelPopup::QuitActionCallback() {
    // A press while the popup is closing is dropped, so listeners are not told to quit twice.
    if (IsClosing()) return;
    OnCloseButtonPressed();
    OnQuitButtonPressed.Raise();
}

void QuitLevelPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("objectivesDisplay", objectivesDisplay).Required();
    fields.Operation("QuitActionCallback", &QuitLevelPopup::QuitActionCallback);
}
