#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// Shown when the time is up: the player retries or leaves.
class TimeAttackLosePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/TimeAttackLosePopup";
    Event<> RetryPressed, QuitPressed;  // one of them, once

    void Escape() override { OnQuitPressed(); }
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override;

private:
    void OnRetryPressed() { Choose(RetryPressed); }
    void OnQuitPressed() { Choose(QuitPressed); }
    void Choose(Event<>& choice);
};
