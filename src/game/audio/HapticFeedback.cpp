#include "HapticFeedback.h"

#include "engine/Sounds.h"
#include "game/framework/LocalSaveData.h"
#include "packages/BuildManager/Build.h"

#include <SDL.h>

bool HapticServiceIntegrator::IsAllowedOnCurrentPlatform() {
    bool isIPad = SDL_IsTablet() && std::string_view(SDL_GetPlatform()) == "iOS";
    return Build::Data().StoreVendor != StoreVendor::Amazon && !isIPad;
}

bool HapticServiceIntegrator::HasMotor() {
    const std::string_view platform = SDL_GetPlatform();
    return IsAllowedOnCurrentPlatform() && (platform == "Android" || platform == "iOS");
}

void HapticServiceIntegrator::Integrate(HapticFeedbackService& service) {
    service.SetEnabled(IsAllowedOnCurrentPlatform() && !LocalSaveData::IsHapticsMuted());
}

void HapticServiceIntegrator::SetWanted(HapticFeedbackService& service, bool isWanted) {
    LocalSaveData::SetHapticsMuted(!isWanted);
    Integrate(service);
}

// ---- Effects ----

void HapticServiceIntegrator::FollowSounds(HapticFeedbackService& service, Sounds& sounds) {
    using enum HapticEffectType;
    static const std::map<std::string, HapticEffectType> felt = {{"ui/select", Selection},
                                                                 {"ui/playButton", ImpactLight},
                                                                 {"ui/levelup_giftOpen", ImpactMedium},
                                                                 {"ui/piggyBank_smash", ImpactHard},
                                                                 {"gameplay/boost_hammer", ImpactMedium},
                                                                 {"gameplay/boost_knife", ImpactMedium},
                                                                 {"gameplay/boost_peeler", ImpactMedium},
                                                                 {"gameplay/special_rocket", ImpactLight},
                                                                 {"gameplay/special_bomb", ImpactMedium},
                                                                 {"gameplay/special_chili", ImpactMedium},
                                                                 {"gameplay/special_bomb_and_rocket", ImpactHard},
                                                                 {"gameplay/special_chili_and_bomb", ImpactHard},
                                                                 {"gameplay/special_chili_and_rocket", ImpactHard},
                                                                 {"gameplay/special_double_bomb", ImpactHard},
                                                                 {"gameplay/special_double_chili", ImpactHard},
                                                                 {"gameplay/special_double_rocket", ImpactHard},
                                                                 {"gameplay/levelLost", ImpactMedium},
                                                                 {"gameplay/sfx_levelCompleteLogo", ImpactMedium}};
    sounds.played.Add(&service, [&service](const std::string& sound) {
        constexpr int priority = 128;
        if (auto effect = felt.find(sound); effect != felt.end()) service.QueueHapticEffect(effect->second, priority);
    });
}
