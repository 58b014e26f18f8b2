#pragma once
#include "engine/Scene.h"

// Keeps the launcher on the screen during the change to the first scene, and fades it out afterwards.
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
