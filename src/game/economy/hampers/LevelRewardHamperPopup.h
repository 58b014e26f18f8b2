/*
 * Runs the shared hamper flow for level rewards, with its own ad placement, and adds only a call
 * to the mascot, if there is one, on first show.
 */
#pragma once
#include "RewardHamperPopup.h"

// Zorbel's gift, which comes every few levels.
class LevelRewardHamperPopup : public RewardHamperPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LevelRewardHamperPopup";
    LevelRewardHamperPopup()
        : RewardHamperPopup({RewardType::eLevelReward, AdPlacements::LevelReward, "progression", "ZorbelGiftTapOpen"}) {
    }

private:
    void OnFirstShow() override {
        if (auto& mascot = MenuServices::Current().dialogueConditions) mascot->OnZorbelsGiftClaimed();
    }
};
