#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// Tells the player that newer progress has come from another device.  The only way on is its button, or the back key.
class ReloadProgressPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ReloadProgressPopup";
    Event<> Dismissed;  // once

    void Escape() override { Dismiss(); }
    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override {
        AbstractPopupController::Describe(fields);
        fields.Operation("Dismiss", &ReloadProgressPopup::Dismiss).Required();
    }

private:
    void Dismiss() {
        if (std::exchange(closing, true)) return;
        Dismissed.Raise();
        Close(false);
    }
    bool closing = false;
};
