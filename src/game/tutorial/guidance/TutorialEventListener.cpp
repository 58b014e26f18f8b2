#include "TutorialEventListener.h"

#include "game/framework/Refs.h"
#include "game/tutorial/TutorialController.h"

void TutorialEventListener::Enabled() {
    Project().TutorialController->onPlayTutorial.Add(this, &TutorialEventListener::RaiseOnPlaying);
}

// It still hears the end of a tutorial whose beginning it has told.
void TutorialEventListener::Disabled() {
    Project().TutorialController->onPlayTutorial.Remove(this, &TutorialEventListener::RaiseOnPlaying);
}

void TutorialEventListener::RaiseOnPlaying(const std::string& /*tutorialID*/) {
    auto& ended = Project().TutorialController->onTutorialComplete;
    ended.Remove(this, &TutorialEventListener::RaiseOnCompleted);  // not twice
    ended.Add(this, &TutorialEventListener::RaiseOnCompleted);
    OnPlaying.Raise();
}

void TutorialEventListener::Describe(Fields& fields) {
    fields("OnPlaying", OnPlaying);
    fields("OnCompleted", OnCompleted);
}
