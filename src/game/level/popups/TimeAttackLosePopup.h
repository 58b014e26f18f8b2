#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// The time is up: try again, or leave.  It takes no press while it comes, as the player may still be tapping the board.
class TimeAttackLosePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/TimeAttackLosePopup";
    Event<> RetryPressed, QuitPressed;  // one of them, once

    void OnAwake() override;
    void Escape() override { OnQuitPressed(); }
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    void OnRetryPressed() { Choose(RetryPressed); }
    void OnQuitPressed() { Choose(QuitPressed); }
    void Choose(Event<>& choice);
    bool canExit = false;
};
