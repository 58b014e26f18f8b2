/*
 * Passes the start and the end of a level's tutorials on to two events that a screen can bind.
 * Enabled and Disabled add and remove the same pair of callbacks, and do nothing without a
 * tutorial service.
 */
#include "TutorialEventListener.h"

#include "game/level/LevelServices.h"

void TutorialEventListener::Enabled() {
    Ref<ITutorials> tutorials = LevelServices::Current().tutorials;
    if (!tutorials) return;
    tutorials->onPlayTutorial.Add(this, &TutorialEventListener::RaiseOnPlaying);
    tutorials->onTutorialComplete.Add(this, &TutorialEventListener::RaiseOnComplete);
}

void TutorialEventListener::Disabled() {
    Ref<ITutorials> tutorials = LevelServices::Current().tutorials;
    if (!tutorials) return;
    tutorials->onPlayTutorial.Remove(this, &TutorialEventListener::RaiseOnPlaying);
    tutorials->onTutorialComplete.Remove(this, &TutorialEventListener::RaiseOnComplete);
}
