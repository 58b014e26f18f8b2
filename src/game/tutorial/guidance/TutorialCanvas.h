#pragma once
#include "ScreenMaskingSystem.h"
#include "TutorialPointerController.h"
#include "TutorialPromptController.h"

// All that tutorials put on the screen, above everything but the loading screens.  Behind a popup to which they point
// at nothing they are out of sight and out of the way: whatever a popup wants to know, the player can answer.
class TutorialCanvas : public Component {
public:
    Ref<ScreenMaskingSystem> mask;
    Ref<TutorialPointerController> pointer;
    Ref<TutorialPromptController> prompt;
    Ref<SceneObject> blocker;  // unseen, over the whole screen

    void Dismiss(bool skipAnimation);  // all of it

    void Update(float seconds) override;
    void Describe(Fields& fields) override;
};
