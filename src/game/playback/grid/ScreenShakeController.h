#pragma once
// Shakes the scene: the board one way, the interface the other.  Everything comes back to where it was.
#include "base/RandomNumberProvider.h"
#include "engine/Animator.h"

struct ScreenShakeSettings {
    float shakeDuration = 0, shakeMagnitude = 0;  // seconds, tenths of a cell
    Curve shakeMagnitudeCurve{{{0, 1}, {1, 0}}};  // over the time from 0 to 1
    void Describe(Fields& fields);
};

struct ScreenShakeConfiguration {
    std::string name;
    bool shakeUI = false, shakeNonUI = true;
    ScreenShakeSettings settings;
    void Describe(Fields& fields);
};

class ScreenShakeController : public Component {
public:
    std::vector<ScreenShakeConfiguration> configurations;  // of the match settings
    std::vector<Ref<SceneObject>> Objects, UIObjects;
    ScreenShakeSettings DefaultShakeSettings{0.25f, 0.7f};
    void DefaultShake() { Shake({"", true, true, DefaultShakeSettings}); }
    void Shake(const std::string& name);  // one that there is not changes nothing
    void Shake(const ScreenShakeConfiguration& shake);

    void LateUpdate(float seconds) override;
    void Describe(Fields& fields) override;

private:
    ScreenShakeConfiguration shake;
    float remainingDuration = 0;
    Vec2 objectsOffset, uiOffset;  // where they are now
    RandomNumberProvider random;
};
