/*
 * Decides whether vibrations are on, from the platform, the store and the player's saved choice,
 * and ties them to the sounds that are played.
 */
#include "HapticFeedback.h"

#include "engine/Sounds.h"
#include "game/framework/LocalSaveData.h"
#include "packages/BuildManager/Build.h"

#include <SDL.h>

bool HapticServiceIntegrator::IsAllowedOnCurrentPlatform() {
    bool isIPad = SDL_IsTablet() && std::string_view(SDL_GetPlatform()) == "iOS";
    return Build::Data().StoreVendor != StoreVendor::Amazon && !isIPad;
}

// A desktop can pass the first check yet has no motor, hence the second.
bool HapticServiceIntegrator::HasMotor() {
    const std::string_view platform = SDL_GetPlatform();
    return IsAllowedOnCurrentPlatform() && (platform == "Android" || platform == "iOS");
}

void HapticServiceIntegrator::Integrate(HapticFeedbackService& service) {
    service.SetEnabled(IsAllowedOnCurrentPlatform() && !LocalSaveData::IsHapticsMuted());
}

void HapticServiceIntegrator::SetWanted(HapticFeedbackService& service, bool isWanted) {
    // Stored first, because Integrate reads it back.
    LocalSaveData::SetHapticsMuted(!isWanted);
    Integrate(service);
}

void HapticServiceIntegrator::FollowSounds(HapticFeedbackService& service, Sounds& sounds) {
    // Both are captured by reference and have to last as long as the callback. A sound without an
    // effect queues nothing.
    sounds.played.Add(&service, [&service, &sounds](const std::string& sound) {
        constexpr int priority = 128;
        if (auto effect = sounds.HapticOf(sound)) service.QueueHapticEffect(*effect, priority);
    });
}
