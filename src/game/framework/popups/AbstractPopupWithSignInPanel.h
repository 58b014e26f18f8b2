#pragma once
#include "AbstractPopupController.h"

// Base of the popups before and after a level, below which a panel may ask the player to sign in.  Their clips call the
// two sound operations whether the panel is there or not.
class AbstractPopupWithSignInPanel : public AbstractPopupController {
public:
    void Describe(Fields& fields) override;

protected:
    Ref<SceneObject> signInPanel;  // may be empty

private:
    void TryPlaySoundEffectSignInPanelAppear() { PlayWithPanel(soundEventSignInPanelAppear); }
    void TryPlaySoundEffectSignInPanelDisappear() { PlayWithPanel(soundEventSignInPanelDisppear); }
    void PlayWithPanel(const std::string& sound);

    std::string soundEventSignInPanelAppear, soundEventSignInPanelDisppear;
};
