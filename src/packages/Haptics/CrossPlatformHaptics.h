#pragma once
#include "HapticFeedbackService.h"

struct _SDL_Haptic;

// The motor of a phone.  Other devices have none; the motor of a gamepad is not meant.
class CrossPlatformHaptics : public IHapticsPluginAdapter {
public:
    ~CrossPlatformHaptics() override;
    void Play(HapticEffectType effect) override;

private:
    static _SDL_Haptic* FindMotor();
    std::optional<_SDL_Haptic*> motor;  // looked for when it is first needed
};
