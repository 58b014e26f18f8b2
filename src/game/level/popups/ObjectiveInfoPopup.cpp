/*
 * Builds the popup that introduces a level and takes itself away after a while. CreateIntroPopup
 * picks the time attack kind or the one with goals, loads its prefab and fills it; Show then
 * starts the countdown, which ends in OnCloseButtonPressed. DismissPopupEarly and AllowEarlySkip
 * share two flags, so that a dismissal that comes too soon is kept until skipping is allowed.
 */
#include "ObjectiveInfoPopup.h"

#include "LevelPopups.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/level/LevelContent.h"
#include "game/level/hud/ObjectivesDisplay.h"

Ref<IntroPopup> CreateIntroPopup(const Level& level) {
    if (level.IsTimeAttackMode()) {
        auto popup = LoadScreen<TimeAttackObjectiveInfoPopup>(TimeAttackObjectiveInfoPopup::PopupPath);
        popup->Setup(level.setup.data.timeAttackObjectiveDescriptionLoc);
        return popup;
    }
    auto popup = LoadScreen<ObjectiveInfoPopup>(ObjectiveInfoPopup::PopupPath);
    popup->Setup(level.resolver->CurrentResolutionStage().objectives);
    return popup;
}

// ---- Going away ----

// Its time runs from here: waiting behind another popup would end the routine.
void IntroPopup::Show() {
    AbstractPopupController::Show();
    // Showing it again starts the time afresh. Without this the older countdown would run on and
    // close the popup too soon.
    StopAllRoutines();
    StartRoutine(Disappear());
}

Routine IntroPopup::Disappear() {
    co_await Seconds(duration);
    OnCloseButtonPressed();
}

// The order of this call and AllowEarlySkip does not matter: whichever comes second finds the
// other's flag set and closes the popup.
void IntroPopup::DismissPopupEarly() {
    scheduledSkip = true;
    if (allowEarlySkip) OnCloseButtonPressed();
}

void IntroPopup::AllowEarlySkip() {
    allowEarlySkip = true;
    if (scheduledSkip) OnCloseButtonPressed();
}

void IntroPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("duration", duration);
    fields.Operation("DismissPopupEarly", &IntroPopup::DismissPopupEarly).Required();
    fields.Operation("AllowEarlySkip", &IntroPopup::AllowEarlySkip).Required();
}

// ---- The goals ----

void ObjectiveInfoPopup::Setup(const GameObjectiveModel& objectives) {
    objectivesDisplay->SetUpObjectives(objectives, LevelServices::Current().Content());
    DressForLevel(Object(), *this);
    // An empty name, or no side map look at all, leaves the background picture as it is.
    if (auto* look = SideMapLook(); look && !look->LevelStartHeraldImageRel.empty())
        Background->picture = look->LevelStartHeraldImageRel;
}

void ObjectiveInfoPopup::InitWithSpoofData() {
    Setup(SampleObjectives());
    StopAllRoutines();  // it stays to be looked at
}

void ObjectiveInfoPopup::Describe(Fields& fields) {
    IntroPopup::Describe(fields);
    DescribeTheme(fields);
    fields("objectivesDisplay", objectivesDisplay).Required();
}

// ---- Against the clock ----

void TimeAttackObjectiveInfoPopup::Setup(const std::string& descriptionKey) { descriptionText->text = descriptionKey; }

void TimeAttackObjectiveInfoPopup::InitWithSpoofData() {
    Setup("Info[MiniGame_Description1]");
    StopAllRoutines();
}

void TimeAttackObjectiveInfoPopup::Describe(Fields& fields) {
    IntroPopup::Describe(fields);
    fields("descriptionText", descriptionText).Required();
}
