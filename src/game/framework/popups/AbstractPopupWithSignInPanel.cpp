/*
 * Plays the sign-in panel's sounds when a clip asks for them, provided that the panel is there and
 * active, and declares its fields and operations on top of those of the base.
 */
#include "AbstractPopupWithSignInPanel.h"

void AbstractPopupWithSignInPanel::PlayWithPanel(const std::string& sound) {
    // An empty sound name may pass here, since PlaySoundEffect ignores it.
    if (signInPanel && signInPanel->IsActiveSelf()) PlaySoundEffect(sound);
}

void AbstractPopupWithSignInPanel::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("signInPanel", signInPanel);
    fields("soundEventSignInPanelAppear", soundEventSignInPanelAppear);
    fields("soundEventSignInPanelDisppear", soundEventSignInPanelDisppear);
    fields.Operation("TryPlaySoundEffectSignInPanelAppear",
                     &AbstractPopupWithSignInPanel::TryPlaySoundEffectSignInPanelAppear);
    fields.Operation("TryPlaySoundEffectSignInPanelDisappear",
                     &AbstractPopupWithSignInPanel::TryPlaySoundEffectSignInPanelDisappear);
}
