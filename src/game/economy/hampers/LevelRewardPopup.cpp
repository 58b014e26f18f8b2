/*
 * Fills in its text each time it is shown, from the level reward progress at that moment.
 */
#include "LevelRewardPopup.h"

#include "game/economy/rewards/RewardManager.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/framework/Refs.h"

void LevelRewardPopup::Show() {
    AbstractPopupController::Show();
    const RewardManager& rewards = *RewardServices::Current().rewards;
    const int nextRewardLevel = rewards.GetLevelRewardProgress(rewards.LevelRewardProgression()).nextRewardLevel;
    // The reward comes on reaching its level, so for level 20 the text names level 19 as the one
    // to win.
    unlockText->LocaliseWithKey(unlockTextLocKey, {nextRewardLevel - 1});
}

void LevelRewardPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("unlockText", unlockText).Required();
    fields("unlockTextLocKey", unlockTextLocKey).Required();
}
