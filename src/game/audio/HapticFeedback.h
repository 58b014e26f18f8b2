#pragma once
// What screens call to be felt, and the player's switch for it.
#include "engine/Scene.h"
#include "packages/Haptics/HapticFeedbackService.h"

class HapticServiceIntegrator {
public:
    static bool IsAllowedOnCurrentPlatform();
    static void Integrate(HapticFeedbackService& service);  // on or off, as the player wants it
};

// A file of several effects: [{"Delay": 40, "Effect": "ImpactLight"}, ...]
struct HapticClipFrame {
    int Delay = 0;  // in milliseconds, all from the beginning
    HapticEffectType Effect = HapticEffectType::Selection;
    void Describe(Fields& fields);
};

class HapticFeedbackPlayer : public Component {
public:
    void PlayHapticEffect(HapticEffectType effect);
    void PlayHapticClip(std::string file);  // without extension
    void Describe(Fields& fields) override;

private:
    int priority = 128;
};

class HapticFeedbackSwitcher : public Component {
public:
    void SwitchHapticsEnabled();
    void Created() override;
    void Enabled() override;
    void Describe(Fields& fields) override;

private:
    void OnEnabledChanged(bool isEnabled);
    Event<> onInitEnabled, onInitDisabled, onChangedEnabled, onChangedDisabled;
};
