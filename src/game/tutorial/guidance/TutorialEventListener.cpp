/*
 * Passes the beginning and the end of tutorials on to the two events that a screen can bind. The
 * listener hears beginnings while it is enabled, and signs up for the end only when a beginning
 * has been heard.
 */
#include "TutorialEventListener.h"

#include "game/level/LevelServices.h"
#include "game/tutorial/TutorialController.h"

static TutorialController& Tutorials() { return *LevelServices::Current().tutorials.As<TutorialController>(); }

void TutorialEventListener::Enabled() { Tutorials().onPlayTutorial.Add(this, &TutorialEventListener::RaiseOnPlaying); }

// It still hears the end of a tutorial whose beginning it has told.
void TutorialEventListener::Disabled() {
    Tutorials().onPlayTutorial.Remove(this, &TutorialEventListener::RaiseOnPlaying);
}

void TutorialEventListener::RaiseOnPlaying(const std::string& /*tutorialID*/) {
    // This must stay a reference, since a copy would take the subscription instead of the
    // controller's event.
    auto& ended = Tutorials().onTutorialComplete;
    ended.Remove(this, &TutorialEventListener::RaiseOnCompleted);  // not twice
    ended.Add(this, &TutorialEventListener::RaiseOnCompleted);
    OnPlaying.Raise();
}

void TutorialEventListener::Describe(Fields& fields) {
    fields("OnPlaying", OnPlaying);
    fields("OnCompleted", OnCompleted);
}
