/*
 * Fills the popup with either goals or a text, then closes it after a set time or on a tap. Both
 * Setup variants start the same timer. A tap and the permission to skip may come in either order,
 * and whichever comes second closes the popup.
 */
#include "ObjectiveInfoPopup.h"

#include "LevelContent.h"
#include "ObjectivesDisplay.h"
#include "engine/Widgets.h"

void ObjectiveInfoPopup::Setup(const GameObjectiveModel& objectives, const LevelContent& content) {
    objectivesDisplay->SetUpObjectives(objectives, content);
    StartRoutine(Disappear());
}

void ObjectiveInfoPopup::Setup(const std::string& description) {
    descriptionText->text = description;
    StartRoutine(Disappear());
}

Routine ObjectiveInfoPopup::Disappear() {
    // With the default duration of 1 the popup stays for one second.
    co_await Seconds(duration);
    OnCloseButtonPressed();
}

void ObjectiveInfoPopup::DismissPopupEarly() {
    // Remembered even while skipping is not allowed yet, so that AllowEarlySkip can act on it.
    scheduledSkip = true;
    if (allowEarlySkip) OnCloseButtonPressed();
}

void ObjectiveInfoPopup::AllowEarlySkip() {
    allowEarlySkip = true;
    if (scheduledSkip) OnCloseButtonPressed();
}

void ObjectiveInfoPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    // Neither of these two is Required, since a popup has one or the other.
    fields("objectivesDisplay", objectivesDisplay);
    fields("descriptionText", descriptionText);
    fields("duration", duration);
    fields.Operation("DismissPopupEarly", &ObjectiveInfoPopup::DismissPopupEarly);
    fields.Operation("AllowEarlySkip", &ObjectiveInfoPopup::AllowEarlySkip);
}
