/*
 * Arranges the win streak's boosts in one of three tiers, each with its own objects and images,
 * and opens them with the tier's clip. Tier() is worked out afresh at each call, so the objects
 * and images agree only while the streak stays the same.
 */
#include "WinStreakBoostRewardContainer.h"

#include "WinStreakEventController.h"
#include "game/framework/Refs.h"
#include "game/level/LevelServices.h"

// No feature, or a streak of 0, gives tier 1; a streak of 5 gives 3.
int WinStreakBoostRewardContainer::Tier() {
    auto streak = LevelServices::Current().metaGame->TryGetFeature<WinStreakEventController>();
    return std::clamp(streak ? streak->GetState() : 1, 1, highestTier);
}

const std::vector<Ref<SceneObject>>& WinStreakBoostRewardContainer::Transforms() const {
    const int tier = Tier();
    return tier == 3 ? BoostTransformsTierThree : tier == 2 ? BoostTransformsTierTwo : BoostTransforms;
}

void WinStreakBoostRewardContainer::SetBoostImage(int index, const std::string& boostType) {
    const int tier = Tier();
    SetImage(tier == 3 ? BoostImagesTierThree : tier == 2 ? BoostImagesTierTwo : BoostImages, index, boostType);
}

// The names start at tier 1, so tier 2 reads entry 1; a list too short for the tier gives an empty
// name.
std::string WinStreakBoostRewardContainer::GetOpenAnimationName() const {
    const std::size_t tier = std::size_t(Tier());
    return tier <= OpenAnimName.size() ? OpenAnimName[tier - 1] : "";
}

void WinStreakBoostRewardContainer::Describe(Fields& fields) {
    PreGameBoostRewardContainer::Describe(fields);
    fields("BoostTransformsTierTwo", BoostTransformsTierTwo);
    fields("BoostTransformsTierThree", BoostTransformsTierThree);
    fields("BoostImagesTierTwo", BoostImagesTierTwo);
    fields("BoostImagesTierThree", BoostImagesTierThree);
    fields("SkipPresentation", skipPresentation);
}
