/*
 * Gives the boosts on the screen their pictures and names the fields and the one operation that
 * data can reach.
 */
#include "PreGameBoostRewardContainer.h"

#include "game/framework/Refs.h"
#include "game/framework/widgets/RewardSpriteConfig.h"

void PreGameBoostRewardContainer::SetBoostImage(int index, const std::string& boostType) {
    SetImage(BoostImages, index, boostType);
}

void PreGameBoostRewardContainer::SetImage(const std::vector<Ref<Image>>& images, int index,
                                           const std::string& boostType) {
    // An index outside of the list, or an entry that refers to nothing, changes nothing.
    if (index < 0 || index >= (int)images.size() || !images[std::size_t(index)]) return;
    // Without this config the image keeps the picture that it has.
    if (auto sprites = Project().RewardSpriteConfig)
        images[std::size_t(index)]->picture = sprites->GetSpriteForItem(boostType);
}

void PreGameBoostRewardContainer::Describe(Fields& fields) {
    fields("BoostTransforms", BoostTransforms);
    fields("BoostImages", BoostImages);
    fields("MovementDuration", MovementDuration);
    fields("CurveData", CurveData);
    fields("ScaleDuringMovement", ScaleDuringMovement);
    fields("OpenAnimName", OpenAnimName);
    // Bound by name, as the opening clip knows no C++ method.
    fields.Operation("DetachBoosts", &PreGameBoostRewardContainer::DetachBoosts);
}
