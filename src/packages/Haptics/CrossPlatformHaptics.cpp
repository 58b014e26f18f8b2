/*
 * Plays effects as short rumbles through SDL. The first Play looks for the motor, and later ones
 * reuse the result. The destructor closes it.
 */
#include "CrossPlatformHaptics.h"

#include <SDL.h>

CrossPlatformHaptics::~CrossPlatformHaptics() {
    // Empty means not looked for yet, null means none found; neither leaves anything to close.
    if (motor && *motor) SDL_HapticClose(*motor);
}

_SDL_Haptic* CrossPlatformHaptics::FindMotor() {
    if (SDL_InitSubSystem(SDL_INIT_HAPTIC) != 0) return nullptr;
    for (int i = 0; i < SDL_NumHaptics(); ++i) {
        const char* name = SDL_HapticName(i);
        if (!name || std::string_view(name) != "VIBRATOR_SERVICE") continue;
        SDL_Haptic* found = SDL_HapticOpen(i);
        if (found && SDL_HapticRumbleInit(found) == 0) return found;
    }
    return nullptr;
}

void CrossPlatformHaptics::Play(HapticEffectType effect) {
    // A null result fills the optional too, so a device without a motor is searched only once.
    if (!motor) motor = FindMotor();
    if (!*motor) return;
    struct Rumble {
        float strength;
        unsigned milliseconds;
    };
    static const std::map<HapticEffectType, Rumble> rumbles = {{HapticEffectType::Selection, {0.2f, 10}},
                                                               {HapticEffectType::ImpactLight, {0.35f, 20}},
                                                               {HapticEffectType::ImpactMedium, {0.6f, 30}},
                                                               {HapticEffectType::ImpactHard, {1, 40}}};
    // An effect without an entry stays silent.
    if (auto rumble = rumbles.find(effect); rumble != rumbles.end())
        SDL_HapticRumblePlay(*motor, rumble->second.strength, rumble->second.milliseconds);
}
