#pragma once
#include "game/framework/popups/AbstractPopupController.h"

// Asks whether a starter bundle, whose time is up, may go for good.
class LastChanceStarterBundlePopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LastChanceStarterBundlePopup";
    Event<> OnAcceptButtonPressed, OnRejectButtonPressed;

    void InitWithSpoofData() override {}
    void Describe(Fields& fields) override {
        AbstractPopupController::Describe(fields);
        fields.Operation("OnAcceptOfferClicked", &LastChanceStarterBundlePopup::OnAcceptOfferClicked).Required();
        fields.Operation("OnRejectOfferClicked", &LastChanceStarterBundlePopup::OnRejectOfferClicked).Required();
    }

private:
    void OnAcceptOfferClicked() { Answer(OnAcceptButtonPressed); }
    void OnRejectOfferClicked() { Answer(OnRejectButtonPressed); }
    void Answer(Event<>& answer) {
        if (!IsAtRest() || IsClosing()) return;  // the back key may still be meant for the offer
        answer.Raise();
        Close(false);
    }
};
