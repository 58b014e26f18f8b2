#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// Asks whether the player really wants to leave the game.  Whoever opens it does the quitting.
class AreYouSureQuitPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/AreYouSureQuitPopup";
    Event<> OnAcceptButtonPressed;

    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override {
        AbstractPopupController::Describe(fields);
        fields.Operation("RaiseAcceptButtonPressed", &AreYouSureQuitPopup::RaiseAcceptButtonPressed).Required();
    }

private:
    void RaiseAcceptButtonPressed() { OnAcceptButtonPressed.Raise(); }
};
