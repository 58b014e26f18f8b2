#pragma once
// What the player feels: some sounds come with a short vibration, if he wants that and the device has a motor.
#include "packages/Haptics/HapticFeedbackService.h"

class Sounds;

class HapticServiceIntegrator {
public:
    static bool IsAllowedOnCurrentPlatform();
    static bool HasMotor();                                 // otherwise there is nothing to switch
    static void Integrate(HapticFeedbackService& service);  // on or off, as the player wants it
    static void SetWanted(HapticFeedbackService& service, bool isWanted);
    static void FollowSounds(HapticFeedbackService& service, Sounds& sounds);
};
