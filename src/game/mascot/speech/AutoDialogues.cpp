/*
 * Counts down to the mascot's next unprompted line and shows it through `speech`. The end of the
 * boot flow starts Begin, which opens the gate for LateUpdate after initialDelay. From then on the
 * countdown runs only in frames in which he is neither paused nor busy. When it ends, a new delay
 * is drawn and a line is requested.
 */
#include "AutoDialogues.h"

#include "DialogueController.h"
#include "MainMenuZorbelAnimationController.h"
#include "game/framework/Refs.h"
#include "game/mascot/dialogue/DialogueConditionsController.h"
#include "game/menu/MenuServices.h"

void AutoDialogues::OnHomeScreenBootFlowComplete() { StartRoutine(Begin()); }

Routine AutoDialogues::Begin() {
    co_await Seconds(initialDelay);
    hasTriggeringStarted = true;
    // Zero makes the first line due in the first frame in which he is free, without a random
    // delay.
    timeUntilNextDialogue = 0;
}

void AutoDialogues::LateUpdate(float seconds) {
    const auto& zorbel = MainMenu().MainMenuZorbelAnimationController;
    if (!hasTriggeringStarted || isTriggeringPaused || !zorbel || zorbel->IsBusy()) return;
    timeUntilNextDialogue -= seconds;
    if (timeUntilNextDialogue > 0) return;
    // Drawn before the request, whose callback may set the timer to 0; a later reset would
    // overwrite that.
    ResetAutoDialogueTimer();
    ShowAutoDialogueWithSmoothTransition();
}

void AutoDialogues::ResetAutoDialogueTimer() {
    const bool hasNews = Project().DialogueProvider->Model.HighestPriorityAvailableToShow() >= 2;
    timeUntilNextDialogue =
        hasNews ? random.NextSingle(minDelayToNextDialogue, maxDelayToNextDialogue)
                : random.NextSingle(minDelayToNextDialogueLowPriority, maxDelayToNextDialogueLowPriority);
}

// If something has begun to keep the menu busy meanwhile, he speaks as soon as that is over.
void AutoDialogues::ShowAutoDialogueWithSmoothTransition() {
    // The callback may come after this component is gone, so it holds a Ref and tests it first.
    MainMenu().MainMenuZorbelAnimationController->RequestDialogueSmoothTransitionFrame([self = Ref(this)] {
        if (self && self->isTriggeringPaused)
            self->timeUntilNextDialogue = 0;
        else if (self)
            self->ShowAutoDialogueNoSmoothTransition();
    });
}

void AutoDialogues::ShowAutoDialogueNoSmoothTransition() {
    // The conditions are updated before a dialogue is asked for. If there is none, he stays silent
    // until the next countdown ends.
    MenuServices::Current().dialogueConditions.As<DialogueConditionsController>()->UpdateAllConditions(
        /*updateValuesFirst=*/true);
    if (const DialogueData* dialogue = Project().DialogueProvider->GetAutoDialogue()) speech->ShowDialogue(*dialogue);
}

void AutoDialogues::Describe(Fields& fields) {
    fields("speech", speech).Required();
    fields("initialDelay", initialDelay);
    fields("minDelayToNextDialogue", minDelayToNextDialogue);
    fields("maxDelayToNextDialogue", maxDelayToNextDialogue);
    fields("minDelayToNextDialogueLowPriority", minDelayToNextDialogueLowPriority);
    fields("maxDelayToNextDialogueLowPriority", maxDelayToNextDialogueLowPriority);
}
