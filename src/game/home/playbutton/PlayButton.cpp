#include "PlayButton.h"

void PlayButton::TriggerButtonPressed() {
    playButtonRootPanelAnimator->ResetTrigger(playButtonSelectedTrigger);
    playButtonRootPanelAnimator->Play(playButtonPressedAnimation);
}

void PlayButton::Describe(Fields& fields) {
    fields("button", button).Required();
    fields("playButtonText", playButtonText).Required();
    fields("playButtonRootPanelAnimator", playButtonRootPanelAnimator).Required();
    fields("playButtonPressedAnimation", playButtonPressedAnimation);
    fields("playButtonSelectedTrigger", playButtonSelectedTrigger);
}
