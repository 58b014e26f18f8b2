#pragma once
#include "engine/Template.h"
#include "game/economy/hampers/RewardHamperPopup.h"
#include "game/level/services/IMiniGames.h"

// The end of a mini-game: a cloche in the metal of its medal, with the prize under it.  Home pays the prize.  The popup
// stays until the loading screen has covered it, or the board would show once more.
class TimeAttackCompletePopup : public RewardHamperPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/TimeAttackCompletePopup";
    TimeAttackCompletePopup() : RewardHamperPopup({RewardType::eMiniGame, /*adPlacement=*/""}) {}

    Event<> ClaimButtonPressed;

    void Setup(const IMiniGames::Prize& prize);
    void OnCloseButtonPressed() override { ClaimButtonPressed.Raise(); }
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    Ref<Label> titleLabel;
    Ref<SceneObject> hamperRoot;
    std::vector<Template<Hamper>> availableHampers;  // without a medal, bronze, silver, gold
};
