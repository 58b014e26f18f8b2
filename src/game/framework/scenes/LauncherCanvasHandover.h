#pragma once
#include "engine/Scene.h"

// The launcher's cover.  It survives the change to the first scene and fades once that is shown.
class LauncherCanvasHandover : public Component {
public:
    void Disappear(bool animated = true);

    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override { fields("fadeDuration", fadeDuration); }

private:
    float fadeDuration = 0.2f, timer = 0;
    bool shouldDisappear = false;
};
