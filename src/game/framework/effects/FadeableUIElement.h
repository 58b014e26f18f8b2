#pragma once
#include "engine/Scene.h"

// Fades its object in or out with all that is below it.  What fades out takes no touches from the first frame on.  A
// new fade goes on from where the last one has come to, and one whose object is switched off is at its end at once.
class FadeableUIElement : public Component {
public:
    float DelayedFade = 0, FadeDuration = 0.4f;  // in seconds
    void Fade(bool fadeIn);
    static void Fade(SceneObject& object, bool fadeIn);  // by its fader, which it is given if it has none

    void Disabled() override { End(); }
    void Describe(Fields& fields) override;

protected:
    void FadeTo(float alpha, float delay);
    virtual void OnFadeEnded(bool /*isIn*/) {}

private:
    Routine Run(float delay);
    void End();
    Routine running;
    std::optional<float> target;  // while it fades
};
