#pragma once
#include "AbstractPopupController.h"

// A page that fits itself into the area it is given, as the tabs of the home screen do.
class ResizableTab : public Component {
public:
    virtual void Resize(Vec2 position, Vec2 size) = 0;  // as those of an object that is anchored to fill the screen
};

// Base of a popup that shows a tab over the whole screen: between a top and a bottom bar, and clear of notches.  The
// popup lies in the safe area, its `unsafeArea` reaches beyond that to the edges of the screen.
class AbstractTabPopupController : public AbstractPopupController {
public:
    void Resize();  // a moment later, when the safe area has settled

    void Enabled() override;
    void LateUpdate(float) override;
    void Describe(Fields& fields) override;

protected:
    virtual void OnScreenShown() {}  // once each time it appears, at the end of its first frame

private:
    Routine ResizeSoon();
    void ResizeInternal();

    Ref<ResizableTab> tab;
    Ref<SceneObject> unsafeArea, topUIRoot, bottomUIRoot;
    std::optional<float> bottomUIHeight;  // as the screen's file has it
    bool enteredToStage = false;
};
