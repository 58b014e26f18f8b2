/*
 * Titles the popup with the level's number, words its quit button by whether leaving costs a life,
 * and passes a press on to its listeners before closing.
 */
#include "InGameOptionsPopup.h"

#include "LevelServices.h"
#include "engine/Widgets.h"

void InGameOptionsPopup::Setup(int level) {
    title->LocaliseWithKey("Heading[LevelNumber]", {level});
    bool isInfinite = Services().lives->GetLivesState() == PlayerLivesMode::Infinite;
    QuitButtonText->text = isInfinite ? "Prompt[QuitLevel]" : "Prompt[QuitLevel_LoseLife]";
}

void InGameOptionsPopup::QuitButtonPressed() {
    if (IsClosing()) return;
    // A listener may destroy this popup, so the Ref is tested before Close.
    Ref<InGameOptionsPopup> self = this;
    OnQuitButtonPressed.Raise();
    if (self) Close(true);
}

void InGameOptionsPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("title", title).Required();
    fields("QuitButtonText", QuitButtonText).Required();
    fields.Operation("OnQuitButtonPressed", &InGameOptionsPopup::QuitButtonPressed);
}
