/*
 * Asks the player to confirm leaving a level, with its current goals in view. Setup chooses the
 * words and hides the goals in time attack; SetQuitButtonAction stores what confirming does, and
 * QuitActionCallback runs it and closes the popup.
 */
#include "QuitLevelPopup.h"

#include "LevelPopups.h"
#include "engine/Widgets.h"
#include "game/level/LevelContent.h"
#include "game/level/hud/ObjectivesDisplay.h"

void QuitLevelPopup::Setup(const Level& level, bool costsLife) {
    quitButtonText->text = costsLife ? "Prompt[QuitLevel_LoseLife]" : "Prompt[QuitLevel]";
    if (level.IsTimeAttackMode()) {  // its goals have no end
        messageText->text = "Info[LeaveLevel_TimeAttack]";
        objectivesDisplay->Object().SetActive(false);
    } else {
        objectivesDisplay->SetUpObjectives(level.resolver->CurrentResolutionStage().objectives,
                                           LevelServices::Current().Content());
    }
}

QuitLevelPopup& QuitLevelPopup::SetQuitButtonAction(std::function<void()> action) {
    quitAction = std::move(action);
    return *this;
}

void QuitLevelPopup::QuitActionCallback() {
    if (IsClosing()) return;
    // The action runs while the popup is still open, so it must not count on its being gone.
    // Without an action the button merely closes, and a press during closing does not run it
    // again.
    if (quitAction) quitAction();
    OnCloseButtonPressed();
}

void QuitLevelPopup::InitWithSpoofData() {
    objectivesDisplay->SetUpObjectives(SampleObjectives(), LevelServices::Current().Content());
}

void QuitLevelPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("objectivesDisplay", objectivesDisplay).Required();
    fields("messageText", messageText).Required();
    fields("quitButtonText", quitButtonText).Required();
    fields.Operation("QuitActionCallback", &QuitLevelPopup::QuitActionCallback).Required();
}
