/*
 * Passes the home screen's requests on to the mascot's speech, animations, dialogues and
 * conditions. The speech and animation controllers are looked up through MainMenu() at each call
 * and may be absent: then ShowDialogue returns false, and the other requests to them do nothing.
 */
#include "HomeMascot.h"

#include "AutoDialogues.h"
#include "DialogueController.h"
#include "MainMenuZorbelAnimationController.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/menu/HomeServices.h"

// ---- Speaking ----

// The tap that ends a line may also be meant for a button.
bool HomeMascot::IsShowingDialogue() const {
    auto& speech = MainMenu().DialogueController;
    return speech && speech->IsShowingDialogue() && !speech->IsFadingOut();
}

bool HomeMascot::ShowDialogue(const std::string& id, bool withAnimations, float inTime) {
    // An empty id is turned away here, before a failed lookup would log an error.
    return !id.empty() && MainMenu().DialogueController
           && MainMenu().DialogueController->ShowDialogue(id, withAnimations, inTime);
}

bool HomeMascot::HasStyle(const std::string& id, DialogueStyleEnum style) const {
    const DialogueData* dialogue = dialogues.GetDialogueById(id);
    return dialogue && dialogue->StyleEnum == style;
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

// ---- Moving ----

void HomeMascot::PlayAnimations(const std::vector<std::string>& names) {
    auto& zorbel = MainMenu().MainMenuZorbelAnimationController;
    if (!zorbel || names.empty()) return;
    // The old queue goes first, and the new names are queued before the first one plays: of a, b
    // and c, a plays while b and c wait.
    zorbel->ClearZorbelAnimationQueue();
    for (const std::string& name : names | std::views::drop(1)) zorbel->QueueAnimation({name, false, false, 0});
    zorbel->PlayAnimation({names.front(), false, false, 0});
}

static Ref<AutoDialogues> OwnWords() {
    // AutoDialogues is found on the speech controller's own object, so without that controller
    // there is none.
    auto& speech = MainMenu().DialogueController;
    return speech ? speech->Object().Get<AutoDialogues>() : nullptr;
}

void HomeMascot::SetPaused(bool isPaused) {
    // While furnishing, even SetPaused(false) pauses him; it takes another call afterwards to let
    // him go on.
    isPaused |= HomeServices::Current().IsFurnishing();
    if (auto& zorbel = MainMenu().MainMenuZorbelAnimationController) zorbel->SetIdleAnticsPaused(isPaused);
    if (auto words = OwnWords()) words->SetAutoDialogueTriggerPaused(isPaused);
}

// ---- What he notices ----

void HomeMascot::OnMenuStarted() { conditions.OnMainMenuEntered(); }

void HomeMascot::OnBootFlowComplete() {
    dialogues.NewHomeScreenSession();
    conditions.OnHomeScreenBootFlowComplete();
    if (auto& zorbel = MainMenu().MainMenuZorbelAnimationController) zorbel->OnHomeScreenBootFlowComplete();
    // Last, as it starts the countdown to his own first line; session and conditions have been
    // told of the boot flow by then.
    if (auto words = OwnWords()) words->OnHomeScreenBootFlowComplete();
}

void HomeMascot::ResetTimeLoiteringOnHomeScreen() { conditions.ResetTimeLoiteringOnHomeScreen(); }

void HomeMascot::IncreaseTimeLoiteringOnHomeScreen() {
    // Adds the length of the present frame, so a second call in the same frame would count it
    // twice.
    conditions.IncreaseTimeLoiteringOnHomeScreen(Engine::Current().delta);
}
