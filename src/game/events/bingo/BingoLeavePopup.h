#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// Asks whoever leaves the last chance of a bingo with tickets that would still pay for a batch.
class BingoLeavePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/BingoLeavePopup";
    Event<> OnLeave;
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override {
        AbstractPopupController::Describe(fields);
        fields.Operation("Leave", &BingoLeavePopup::Leave).Required();
    }

private:
    void Leave() {
        if (!IsClosing()) OnLeave.Raise();
        OnCloseButtonPressed();
    }
};
