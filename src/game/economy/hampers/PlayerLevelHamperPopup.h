#pragma once
#include "PlayerLevelLabel.h"
#include "RewardHamperPopup.h"

// The gift for a new player level.  The level's number counts up before the hamper drops.
class PlayerLevelHamperPopup : public RewardHamperPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/PlayerLevelHamperPopup";
    PlayerLevelHamperPopup();
    void Describe(Fields& fields) override;

private:
    void OnFirstShow() override;
    Routine PlayIntro() override;
    void OnOpened() override;

    Ref<SceneObject> introView, mainView;
    float introViewFadeOutDuration = 0.25f, mainViewFadeInTimeDuration = 0.25f;
    Ref<PlayerLevelLabel> playerLevelLabel;
    float playerLevelChangeDelay = 0.5f;
    std::string playerLevelChangeAudioEvent;
};
