/*
 * Binds the three parts that the accessors dereference without a check.
 */
#include "PlayButton.h"

void PlayButton::Describe(Fields& fields) {
    fields("button", button).Required();
    fields("playButtonText", playButtonText).Required();
    fields("playButtonRootPanelAnimator", playButtonRootPanelAnimator).Required();
}
