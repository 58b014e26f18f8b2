#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// Asks whether the player will really do without a mini-game.  Whoever opens it skips the game, and closes it.
class TimeAttackSkipConfirmationPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/MiniGame_TimeAttack/TimeAttackSkipConfirmationPopup";
    Event<> AcceptButtonPressed;

    void OnAcceptButtonPressed();
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;
};
