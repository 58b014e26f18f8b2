/*
 * Creates its hamper at run time, in the look the save asks for, before the base class first uses
 * it.
 */
#include "KitchenCustomisationRewardHamperPopup.h"

#include "game/save/models/kitchen/KitchenCustomizationModel.h"

KitchenCustomisationRewardHamperPopup::KitchenCustomisationRewardHamperPopup()
    : RewardHamperPopup({RewardType::eCustomizationTaskGroup, AdPlacements::TaskGroupCompletionReward,
                         "kitchen_group_complete", "ZorbelGiftTapOpen"}) {}

void KitchenCustomisationRewardHamperPopup::PrepareHamper() {
    auto kitchen = Project().Player->Model<KitchenCustomizationModel>();
    // Reading the look also resets it to -1, so it serves one hamper only.
    const int look = std::exchange(kitchen->RewardHamperVisualId, -1);
    // Clamped to the list: -1 gives the first look, and 5 out of 3 variants gives the last.
    hamper = hamperVariants.at(std::min(std::size_t(std::max(look, 0)), hamperVariants.size() - 1)).Create(*hamperRoot);
}

void KitchenCustomisationRewardHamperPopup::OnFirstShow() {
    if (auto& mascot = MenuServices::Current().dialogueConditions) mascot->OnZorbelsGiftClaimed();
}

void KitchenCustomisationRewardHamperPopup::Describe(Fields& fields) {
    RewardHamperPopup::Describe(fields);
    fields("hamperRoot", hamperRoot).Required();
    fields("hamperVariants", hamperVariants).Required();
}
