#include "HomeMascot.h"

#include "DialogueController.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"

// ---- Speaking ----

bool HomeMascot::IsShowingDialogue() const {
    return MainMenu().DialogueController && MainMenu().DialogueController->IsShowingDialogue();
}

bool HomeMascot::ShowDialogue(const std::string& id, bool withAnimations, float inTime) {
    return MainMenu().DialogueController && MainMenu().DialogueController->ShowDialogue(id, withAnimations, inTime);
}

bool HomeMascot::IsFocusedDialogue(const std::string& id) const {
    const DialogueData* dialogue = dialogues.GetDialogueById(id);
    return dialogue && dialogue->StyleEnum == DialogueStyleEnum::Focused;
}

void HomeMascot::SpeechFadeOut() {
    if (auto& speech = MainMenu().DialogueController) speech->SpeechFadeOut();
}

void HomeMascot::ZoomIn() {
    if (auto& speech = MainMenu().DialogueController) speech->Stage->StartZoomIn();
}

void HomeMascot::ZoomOut() {
    if (auto& speech = MainMenu().DialogueController) speech->Stage->StartZoomOut();
}

// ---- What he notices ----

void HomeMascot::OnMenuStarted() { conditions.OnMainMenuEntered(); }

void HomeMascot::OnBootFlowComplete() {
    dialogues.NewHomeScreenSession();
    conditions.OnHomeScreenBootFlowComplete();
}

void HomeMascot::ResetTimeLoiteringOnHomeScreen() { conditions.ResetTimeLoiteringOnHomeScreen(); }

void HomeMascot::IncreaseTimeLoiteringOnHomeScreen() {
    conditions.IncreaseTimeLoiteringOnHomeScreen(Engine::Current().delta);
}
