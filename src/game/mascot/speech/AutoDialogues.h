/*
 * Holds the settings and the state of a countdown that, once the boot flow is over, hands a
 * dialogue to the speech controller each time it runs out.
 */
#pragma once
#include "base/RandomNumberProvider.h"
#include "engine/Scene.h"

class DialogueController;

// Lets the mascot speak by himself, every now and then while he has nothing else to do.
class AutoDialogues : public Component {
public:
    void OnHomeScreenBootFlowComplete();
    void SetAutoDialogueTriggerPaused(bool isPaused) { isTriggeringPaused = isPaused; }

    void LateUpdate(float seconds) override;
    void Describe(Fields& fields) override;

private:
    Routine Begin();
    void ResetAutoDialogueTimer();
    void ShowAutoDialogueWithSmoothTransition();
    void ShowAutoDialogueNoSmoothTransition();

    Ref<DialogueController> speech;
    float initialDelay = 2;
    float minDelayToNextDialogue = 10, maxDelayToNextDialogue = 30;
    // Used in place of the pair above while the highest available priority is below 2.
    float minDelayToNextDialogueLowPriority = 10, maxDelayToNextDialogueLowPriority = 30;

    RandomNumberProvider random;
    // Seconds left; stands still while he is busy or triggering is paused.
    float timeUntilNextDialogue = 0;
    bool hasTriggeringStarted = false, isTriggeringPaused = false;
};
